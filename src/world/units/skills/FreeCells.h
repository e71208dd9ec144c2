#pragma once
#include <vector>

#include "engine/base/Math.h"

namespace fg {

/// Bare land without hills, trees, rocks and buildings, from one corner to the other.
std::vector<engine::IVec2> FreeCellsIn(engine::IVec2 first, engine::IVec2 last);
/// Less than `radius` tiles from the point.
std::vector<engine::IVec2> FreeCellsAround(engine::Vec3 center, float radius);

}  // namespace fg
