#pragma once
#include <vector>

#include "engine/base/Math.h"

namespace engine {

/// What models are put together from: every three points are a triangle, clockwise from outside. Solids stand on the
/// ground, their middle above the origin.
using Solid = std::vector<Vec3>;

/// `bevel` cuts all edges off at 45 degrees.
Solid MakeBox(Vec3 size, float bevel = 0);

/// Turns a profile of (radius, height) points, from the bottom to the top, around the y axis. Open ends are closed; a
/// flat side looks to +z.
Solid MakeLathe(const std::vector<Vec2>& profile, int sides);

/// A round thing with 20 faces, and four times as many with each further `detail`; 8 faces below 0.
Solid MakeBall(Vec3 size, int detail = 1);

/// An outline in the x-y plane, clockwise or not, made `depth` thick along z. `bevel` slopes the rim of both faces.
Solid MakeExtrusion(std::vector<Vec2> outline, float depth, float bevel = 0);

/// Joins rings of equally many points, from the bottom up, and closes the last one. Each ring lies level, in any form.
Solid MakeLoft(const std::vector<std::vector<Vec3>>& rings);

/// Follows a path; the radius goes evenly from `start` to `end`.
Solid MakeTube(const std::vector<Vec3>& path, float start, float end, int sides);

}  // namespace engine
