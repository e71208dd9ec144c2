#pragma once
#include "core/Kinds.h"
#include "play/construction/placement/PlacementCheck.h"
#include "world/map/MapTileGrid.h"

namespace fg {

/// Where things of one kind may stand, each in a file of this folder, registered by the record or the build tag that it
/// is for. What has none stands on free flat land.
class PlacementRule {
  public:
    virtual ~PlacementRule() = default;

    /// What is wrong with one tile under it; `local` is its place in the footprint of `size`.
    virtual PlacementError CheckTile(const PlacementSpot& spot, IVec2 size, IVec2 local,
                                     const TileInfo& tile) const = 0;
    /// The bits of what is wrong with the place as a whole.
    virtual uint32_t CheckPlace(const PlacementSpot&, IVec2 /*size*/, MapTileGrid&) const { return 0; }
    /// Nobody builds on the bare ground around portals; foundations that stand there count nevertheless.
    virtual bool IsBarredFromNoBuildZones() const { return true; }

  protected:
    /// Nobody else stands there.
    static bool IsFree(const PlacementSpot& spot, const TileInfo& tile) {
        return (!tile.buildingOccupant || tile.buildingOccupant == spot.moved) &&
               (!tile.foundationOccupant || tile.foundationOccupant == spot.moved);
    }
    /// What is moved takes its own track along.
    static bool IsOwn(const PlacementSpot& spot, const TileInfo& tile) {
        return spot.moved && tile.buildingOccupant == spot.moved;
    }
    static bool IsFreeLand(const PlacementSpot& spot, const TileInfo& tile) {
        return tile.IsOpenLand() && IsFree(spot, tile) && (!tile.HasTrainTrack() || IsOwn(spot, tile));
    }
};

}  // namespace fg
