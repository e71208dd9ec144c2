#pragma once
#include <vector>

#include "engine/base/Math.h"

namespace fg {

/// Bare land without hills, trees, rocks and buildings, less than `radius` tiles from the point.
std::vector<engine::IVec2> FreeCellsAround(engine::Vec3 center, float radius);

}  // namespace fg
