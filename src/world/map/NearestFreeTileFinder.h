#pragma once
#include <vector>

#include "world/map/MapTileGrid.h"

namespace fg {

class NearestFreeTileFinder {
  public:
    /// Land without a building that can be reached from the cell over such land, nearest first. The cell itself comes
    /// first, whatever is there.
    static std::vector<IVec2> FindNearestFreeTiles(const MapTileGrid& grid, IVec2 cell, int count);
};

}  // namespace fg
