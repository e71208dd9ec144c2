#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "play/construction/placement/PlacementRule.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

/// A raft: in the middle of a piece of channel that no other one has.
class WaterTrap final : public PlacementRule {
    PlacementError CheckTile(const PlacementSpot&, IVec2, IVec2, const TileInfo& tile) const override {
        return tile.IsWater() ? PlacementError::None : PlacementError::OffWater;
    }
    uint32_t CheckPlace(const PlacementSpot& spot, IVec2, MapTileGrid& grid) const override {
        const IVec2 middle = FGCommonUtil::CellKey(spot.position);
        const TrackLayer::Piece* piece = GameFacade::Find<OSOServices>()->channels.WithMiddle(middle);
        if (!piece) return BitOf(PlacementError::OffTrack);
        const OSOHost* drifting = piece->taken.Get();
        const OSOHost* edited = grid.TryGetTile(middle)->waterOccupant.Get();
        const bool isTaken = (drifting && spot.moved != drifting) || (edited && spot.moved != edited);
        return isTaken ? BitOf(PlacementError::InTheWay) : 0;
    }
};
REGISTER_KIND(PlacementRule, WaterTrap, "WaterPanelTrap");

}  // namespace
}  // namespace fg
