#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"

namespace fg {

class MapTileGrid;

/// Walls may close a way, but not fill it up: in front of a wall that has others on its three other sides, four tiles
/// stay free of walls.
struct WallGap {
    static constexpr int kLength = 4;
    static bool IsWall(const MapTileGrid& grid, IVec2 tile);
    static bool IsInGap(const MapTileGrid& grid, IVec2 tile);
};

}  // namespace fg
