#include "world/map/GridRegionSearch.h"

namespace fg {

std::vector<GridRect> GridRegionSearch::Merge(const GridRect& area, std::vector<uint8_t> isWanted) {
    std::vector<GridRect> found;
    for (int y = 0; y < area.height; ++y) {
        for (int x = 0; x < area.width; ++x) {
            auto row = isWanted.begin() + static_cast<ptrdiff_t>(y) * area.width;
            auto rowEnd = row + area.width;
            auto end = std::find(row + x, rowEnd, 0);
            auto width = static_cast<int>(end - (row + x));
            if (width == 0) continue;

            int height = 1;
            auto isRowFree = [&](int below) {
                auto first = row + x + static_cast<ptrdiff_t>(below) * area.width;
                return std::find(first, first + width, 0) == first + width;
            };
            while (y + height < area.height && isRowFree(height)) ++height;
            for (int below = 0; below < height; ++below) {
                std::fill_n(row + x + static_cast<ptrdiff_t>(below) * area.width, width, uint8_t(0));
            }
            found.push_back({area.x + x, area.y + y, width, height});
        }
    }
    return found;
}

MeshData GridRegionSearch::MakeGround(const std::vector<GridRect>& rects) {
    MeshData ground;
    for (const GridRect& rect : rects) {
        auto base = static_cast<uint32_t>(ground.vertices.size());
        for (IVec2 corner :
             {IVec2(0, 0), IVec2(rect.width, 0), IVec2(0, rect.height), IVec2(rect.width, rect.height)}) {
            Vec2 at(rect.Min() + corner);
            ground.vertices.push_back({.position = {at.x, 0, at.y}, .uv = at});
        }
        for (uint32_t index : {0, 2, 3, 0, 3, 1}) ground.indices.push_back(base + index);
    }
    return ground;
}

}  // namespace fg
