#pragma once
#include "data/meta/FGCommonUtil.h"
#include "data/schema/ResourceAmounts.h"
#include "engine/objects/Node.h"
#include "play/construction/GuideGridMesh.h"
#include "play/construction/placement/PlacementCheck.h"

namespace fg {

/// What a player wants to have somewhere.
struct BuildPlan {
    PlacementSpot spot;
    int createType = 0;  ///< of OSOFacade
};

/// A plan that the player is moving over the land, and what is known of it there.
struct BuildDragContext {
    BuildPlan plan;  ///< who changes it asks for a new check
    bool needsRefresh = false;

    Ref<Node> root;  ///< of what is shown; it stands where the building would
    Vec3 top{0};     ///< over its roof, as seen from there

    // Of the latest check. Hints add what they object to.
    bool isPlaceable = false;
    uint32_t errorBits = 0;  ///< see PlacementCheck::Errors
    ResourceAmounts daily;   ///< what it would get out of the land each day, in whole numbers

    GuideGridMesh footprintGrid{0};
    GuideGridMesh hintGrid{0.11f};  ///< for hints

    IVec2 GetCell() const { return FGCommonUtil::CellKey(plan.spot.position); }
    void AddError(PlacementError error) { errorBits |= BitOf(error); }
};

}  // namespace fg
