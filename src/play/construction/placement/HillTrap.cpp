#include "play/construction/placement/PlacementRule.h"

namespace fg {
namespace {

/// Its first two rows on a hill, the others on the land below, which may have a track.
class HillTrap : public PlacementRule {
    PlacementError CheckTile(const PlacementSpot& spot, IVec2, IVec2 local, const TileInfo& tile) const override {
        constexpr int kRowsOnHill = 2;
        const bool isFlat = tile.IsOpenLand();
        if (local.y >= kRowsOnHill)
            return isFlat && IsFree(spot, tile) ? PlacementError::None : PlacementError::InTheWay;
        const bool isRight = (tile.IsLand() && tile.IsHill()) || (spot.isEdited && isFlat);
        return isRight && IsFree(spot, tile) ? PlacementError::None : PlacementError::OffHillEdge;
    }
};
REGISTER_KIND(PlacementRule, HillTrap, "Env_HillTrap_Push");

class RockTrap final : public HillTrap {};
REGISTER_KIND(PlacementRule, RockTrap, "Env_HillTrap_BigRock");

}  // namespace
}  // namespace fg
