#pragma once
#include "data/meta/objects/Properties.h"
#include "play/construction/placement/PlacementCheck.h"
#include "world/map/MapTileGrid.h"

namespace fg {

/// What a gatherer lives on: the trees or rocks around it that no other of its side has taken.
struct GatheredLand {
    ResourceKind kind;
    const PropertyKey<ShareBB_Int>& range;
    const PropertyKey<ShareBB_Float>& perTile;
    bool (*isOnTile)(const TileInfo& tile);
    TileSubRecord::Claim TileSubRecord::* claim;

    static const GatheredLand kTrees, kRocks;
    /// Null for what gathers nothing.
    static const GatheredLand* Of(const std::string& metaID);

    /// In tiles; 0 for whoever lives on something else.
    int RangeOf(const std::string& metaID) const;
    bool IsTaken(const MapTileGrid& grid, Side side, IVec2 tile) const;
    /// What would be left for it there.
    std::vector<IVec2> FreeTilesAround(const PlacementSpot& spot, MapTileGrid& grid) const;
};

}  // namespace fg
