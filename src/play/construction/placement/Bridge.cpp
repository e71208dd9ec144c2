#include "play/construction/placement/PlacementRule.h"

namespace fg {
namespace {

/// From shore to shore: its first and last row on land, all between over water.
class Bridge final : public PlacementRule {
    PlacementError CheckTile(const PlacementSpot& spot, IVec2 size, IVec2 local, const TileInfo& tile) const override {
        const bool isEnd = local.y == 0 || local.y == size.y - 1;
        const bool isRight = isEnd ? IsFreeLand(spot, tile) : tile.IsWater() && IsFree(spot, tile);
        return isRight ? PlacementError::None : PlacementError::BridgeEnds;
    }
};
REGISTER_KIND(PlacementRule, Bridge, "Bridge_Wood");

}  // namespace
}  // namespace fg
