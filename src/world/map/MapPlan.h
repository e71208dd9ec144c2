#pragma once
#include "core/scene/MapMode.h"
#include "engine/graphics/Image.h"
#include "world/map/MapTileGrid.h"

namespace fg {

/// The colour of the sea in a plan.
inline constexpr Color kPlanSea{0.22f, 0.52f, 0.72f, 1};

/// The land from above in a few flat colours, north at the top.
Image PaintMapPlan(const MapTileGrid& grid, MapMode mode, float pixelsPerTile, bool hasTracks = true);
/// On any picture; all in pixels.
void PaintDot(Image& image, Vec2 middle, float radius, Vec3 color);

}  // namespace fg
