#pragma once
#include <vector>

#include "engine/graphics/MeshData.h"
#include "world/map/MapTileGrid.h"

namespace fg {

/// Merges tiles into rectangles: they grow to the right first, then row by row, and never overlap.
class GridRegionSearch {
  public:
    /// All tiles between `min` and `max`, both included, for which `include(IVec2)` holds.
    template <class Include>
    static std::vector<GridRect> Search(IVec2 min, IVec2 max, Include include);

    /// The rectangles as flat ground, seen from above, in the order in which they came.
    static engine::MeshData MakeGround(const std::vector<GridRect>& rects);

  private:
    static std::vector<GridRect> Merge(const GridRect& area, std::vector<uint8_t> isWanted);
};

// ---------------------------------------------------------------------------------------------------------------------

template <class Include>
std::vector<GridRect> GridRegionSearch::Search(IVec2 min, IVec2 max, Include include) {
    if (max.x < min.x || max.y < min.y) return {};
    GridRect area = GridRect::Between(min, max);
    std::vector<uint8_t> isWanted;
    isWanted.reserve(static_cast<size_t>(area.width) * area.height);
    for (int y = min.y; y <= max.y; ++y) {
        for (int x = min.x; x <= max.x; ++x) isWanted.push_back(include(IVec2(x, y)) ? 1 : 0);
    }
    return Merge(area, std::move(isWanted));
}

}  // namespace fg
