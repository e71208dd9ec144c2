/*
 * Adds a placement error when an edited object and a hostile portal would be too close together.
 * It looks from both sides: a portal in hand is checked against the buildings around it, anything
 * else against the hostile portals already there. Distances are measured on the ground.
 */
#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "play/construction/PlacementHint.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// Warns the makers of maps: what stands in the mouth of an enemy's portal is gone as soon as a game begins.
class PortalMouthHint final : public PlacementHint {
    bool IsRelevant(const BuildDragContext& context) const override { return context.plan.spot.isEdited; }

    void Refresh(BuildDragContext& context) override {
        const PlacementSpot& spot = context.plan.spot;
        const Vec3 place = context.root->Position();
        // A portal in hand is only tested for what it would eat, not for standing in another
        // portal's mouth.
        const bool isEaten = spot.metaID == "Goblin_Portal" ? EatsAnybody(spot.influenceID, place)
                                                            : IsInAMouth(spot.influenceID, spot.metaID, place);
        if (isEaten) context.AddError(PlacementError::InPortalMouth);
    }

    // Leaves out the height, so a slope between the two makes no difference.
    static float Distance(Vec3 a, Vec3 b) { return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z)); }

    static bool IsInAMouth(const std::string& influenceID, const std::string& metaID, Vec3 place) {
        const IVec2 size = ActorConfigTable::Get().Get<IBuildSizeMeta>(metaID)->BuildSize();
        // Half of the longer side is added because the distance is taken from the object's middle:
        // a size of 3 by 2 adds 1.5.
        const float reach = GoblinPortalRegistry::kMouth + static_cast<float>(std::max(size.x, size.y)) / 2;
        return std::ranges::any_of(
            GameFacade::Find<OSOServices>()->portals.GetHostilePortals(influenceID),
            [&](const OSOHost* portal) { return Distance(portal->Root().Position(), place) < reach; });
    }

    static bool EatsAnybody(const std::string& influenceID, Vec3 mouth) {
        bool isAnybody = false;
        GameFacade::Find<TerrainService>()->Grid().ForEachTile([&](const TileInfo& tile) {
            const OSOHost* building = tile.buildingOccupant.Get();
            // Each tile counts by its own centre, so a large building is caught as soon as one of
            // its tiles lies within the mouth. The return only skips this tile; the walk goes on.
            if (!building || Distance(FGCommonUtil::CellCentre(tile.index), mouth) >= GoblinPortalRegistry::kMouth)
                return;
            // A building without the property counts as one that can be destroyed.
            isAnybody |=
                !building->Property(Properties::kIsInvincible).value_or(false) &&
                GameFacade::Find<InfluenceManager>()->IsHostile(influenceID, building->Container().ShiLi_String());
        });
        return isAnybody;
    }
};
REGISTER_KIND(PlacementHint, PortalMouthHint, "PortalMouth");

}  // namespace
}  // namespace fg
