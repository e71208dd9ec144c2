#pragma once
#include "engine/base/Math.h"

namespace fg {

class MapTileGrid;

/// How far one gets from a place in a straight line: to the last half tile before hills and trees, and before water
/// without a bridge unless it is flown over. At most `length` tiles.
engine::Vec3 StraightWayEnd(const MapTileGrid& grid, engine::Vec3 from, engine::Vec3 towards, float length,
                            bool isFlown);

}  // namespace fg
