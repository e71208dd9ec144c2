#include "data/meta/FGCommonUtil.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "play/construction/placement/PlacementRule.h"
#include "play/construction/placement/WallGap.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

constexpr IVec2 kWallSides[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

class Wall final : public PlacementRule {
    PlacementError CheckTile(const PlacementSpot& spot, IVec2, IVec2, const TileInfo& tile) const override {
        return IsFreeLand(spot, tile) ? PlacementError::None : PlacementError::InTheWay;
    }
    uint32_t CheckPlace(const PlacementSpot& spot, IVec2, MapTileGrid& grid) const override {
        const bool isTooThick = !spot.isEdited && WallGap::IsInGap(grid, FGCommonUtil::CellKey(spot.position));
        return isTooThick ? BitOf(PlacementError::WallTooThick) : 0;
    }
};
REGISTER_KIND(PlacementRule, Wall, "Wall");

}  // namespace

bool WallGap::IsWall(const MapTileGrid& grid, IVec2 tile) {
    const TileInfo* found = grid.TryGetTile(tile);
    return found && found->buildingOccupant &&
           ActorConfigTable::Get().BuildTagOf(found->buildingOccupant->Container().MetaID()) == "Wall";
}

bool WallGap::IsInGap(const MapTileGrid& grid, IVec2 tile) {
    for (IVec2 open : kWallSides) {
        for (int distance = 1; distance <= kLength; ++distance) {
            const IVec2 wall = tile - open * distance;
            const auto isClosed = [&](IVec2 side) { return IsWall(grid, wall + side) == (side != open); };
            if (IsWall(grid, wall) && std::ranges::all_of(kWallSides, isClosed)) return true;
        }
    }
    return false;
}

}  // namespace fg
