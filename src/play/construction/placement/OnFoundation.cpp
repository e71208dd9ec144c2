/*
 * Judges a footprint twice: CheckTile by single tiles, which gives them their colours, and
 * CheckPlace as a whole.
 */
#include "play/construction/placement/FoundationDropCheck.h"
#include "play/construction/placement/PlacementRule.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// Towers and barracks of tower-defence maps: on one free foundation of their own side.
class OnFoundation final : public PlacementRule {
    PlacementError CheckTile(const PlacementSpot& spot, IVec2, IVec2, const TileInfo& tile) const override {
        return tile.foundationOccupant && (!tile.buildingOccupant || tile.buildingOccupant == spot.moved)
                   ? PlacementError::None
                   : PlacementError::NeedsFoundation;
    }
    // Two foundations side by side pass CheckTile on each tile and are refused only here, as is,
    // under two tiles or more, a foundation whose ShiLi_String differs from the spot's
    // influenceID.
    uint32_t CheckPlace(const PlacementSpot& spot, IVec2 size, MapTileGrid& grid) const override {
        return FoundationDropCheck::Check(
            grid, size, spot.position, spot.yaw, spot.moved.Get(),
            [&](const OSOHost& foundation) { return foundation.Container().ShiLi_String() == spot.influenceID; });
    }
    bool IsBarredFromNoBuildZones() const override { return false; }
};
// RuleOf asks for this rule by this very name, which is no metaID, so the two strings have to stay
// the same.
REGISTER_KIND(PlacementRule, OnFoundation, "OnFoundation");

}  // namespace
}  // namespace fg
