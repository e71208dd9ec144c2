#pragma once
#include "core/FGCommonUtil.h"
#include "engine/objects/Ref.h"
#include "play/build/GuideGridMesh.h"
#include "play/build/placement/PlacementCheck.h"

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

    // Of the latest check. Hints add what they object to.
    bool isPlaceable = false;
    uint32_t errorBits = 0;  ///< see PlacementCheck::Errors

    GuideGridMesh footprintGrid{0};
    GuideGridMesh hintGrid{0.11f};  ///< for hints

    IVec2 GetCell() const { return FGCommonUtil::CellKey(plan.spot.position); }
    void AddError(PlacementError error) { errorBits |= 1u << static_cast<uint32_t>(error); }
};

}  // namespace fg
