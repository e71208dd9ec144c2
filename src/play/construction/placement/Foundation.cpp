/*
 * Lets a foundation stand only on free hill land, and only where at least one of its tiles borders
 * on a tile with nothing on top.
 */
#include "play/construction/placement/PlacementRule.h"
#include "world/map/BuildFootprint.h"

namespace fg {
namespace {

/// On a hill, with flat land right beside it.
class Foundation final : public PlacementRule {
    PlacementError CheckTile(const PlacementSpot& spot, IVec2, IVec2, const TileInfo& tile) const override {
        const bool isRight = tile.IsLand() && tile.IsHill() && IsFree(spot, tile);
        return isRight ? PlacementError::None : PlacementError::FoundationOffHill;
    }

    // CheckTile sees one tile at a time, but a single neighbour along the whole footprint is
    // enough here, so the answer needs all of them. Neighbours at a corner don't count, and those
    // outside the map are null and passed over.
    uint32_t CheckPlace(const PlacementSpot& spot, IVec2 size, MapTileGrid& grid) const override {
        bool isAtEdge = false;
        BuildFootprint::ForEachMapTile(grid, size, spot.position, spot.yaw, [&](IVec2, IVec2 index, const TileInfo&) {
            for (IVec2 side : {IVec2(1, 0), IVec2(-1, 0), IVec2(0, 1), IVec2(0, -1)}) {
                const TileInfo* beside = grid.TryGetTile(index + side);
                isAtEdge |= beside && beside->top.logicType == TopLogic::kNothing;
            }
        });
        return isAtEdge ? 0 : BitOf(PlacementError::NoWayUpHill);
    }
};
REGISTER_KIND(PlacementRule, Foundation, "TD_TowerFoundation");

}  // namespace
}  // namespace fg
