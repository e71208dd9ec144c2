#include "core/scene/GameFacade.h"
#include "play/construction/placement/PlacementRule.h"
#include "world/objects/OSOServices.h"
#include "world/units/trains/TrainStation.h"

namespace fg {
namespace {

/// Makers of maps needn't clear the way: trees and rocks go when it is placed.
class OnRailwayLand : public PlacementRule {
  protected:
    static bool HasRoom(const PlacementSpot& spot, const TileInfo& tile) {
        const bool isGrown = spot.isEdited && (tile.IsTree() || tile.IsRock());
        return isGrown ? tile.IsLand() && IsFree(spot, tile) : IsFreeLand(spot, tile);
    }
    PlacementError CheckTile(const PlacementSpot& spot, IVec2, IVec2, const TileInfo& tile) const override {
        return HasRoom(spot, tile) ? PlacementError::None : PlacementError::InTheWay;
    }
};

class Rails final : public OnRailwayLand {};
REGISTER_KIND(PlacementRule, Rails, "TrainTrack");

/// Its last two rows may reach into a hill, its rails lie on flat land before it.
class Cave final : public OnRailwayLand {
    PlacementError CheckTile(const PlacementSpot& spot, IVec2 size, IVec2 local, const TileInfo& tile) const override {
        constexpr int kRowsInHill = 2;
        const bool isInHill = local.y >= size.y - kRowsInHill && tile.IsLand() && tile.IsHill() && IsFree(spot, tile);
        return isInHill || HasRoom(spot, tile) ? PlacementError::None : PlacementError::InTheWay;
    }
};
REGISTER_KIND(PlacementRule, Cave, "TrainCave");

/// It looks at rails that no other station has.
class Station final : public OnRailwayLand {
    uint32_t CheckPlace(const PlacementSpot& spot, IVec2, MapTileGrid& grid) const override {
        const IVec2 stop = TrainStation::StopOf(spot.position, spot.yaw);
        const TileInfo* tile = grid.TryGetTile(stop);
        const OSOHost* other = GameFacade::Find<OSOServices>()->rails.StopAt(stop);
        const bool isTaken = other && spot.moved != other;
        return (tile && tile->HasTrainTrack() ? 0 : BitOf(PlacementError::StationOffRails)) |
               (isTaken ? BitOf(PlacementError::StationTaken) : 0);
    }
};
REGISTER_KIND(PlacementRule, Station, "TrainStation");

/// Channels lie in open water.
class WaterWay final : public PlacementRule {
    PlacementError CheckTile(const PlacementSpot& spot, IVec2, IVec2, const TileInfo& tile) const override {
        const bool isOpen = tile.IsWater() && IsFree(spot, tile) && (!tile.IsHaveWaterTrap() || IsOwn(spot, tile));
        return isOpen ? PlacementError::None : PlacementError::OffWater;
    }
};
REGISTER_KIND(PlacementRule, WaterWay, "WaterPanelTrack");

}  // namespace
}  // namespace fg
