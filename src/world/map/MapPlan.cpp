#include "world/map/MapPlan.h"

#include <algorithm>
#include <array>

namespace fg {
namespace {

enum Ground { kSea, kMeadow, kPath, kHill, kRock, kTree, kRails, kChannel, kGroundCount };
using Colors = std::array<Vec3, kGroundCount>;

constexpr Vec3 kSeaColor{kPlanSea.r, kPlanSea.g, kPlanSea.b};
constexpr Vec3 kRockColor(0.62f, 0.64f, 0.66f), kTreeColor(0.24f, 0.50f, 0.24f);
constexpr Vec3 kRailsColor(0.36f, 0.25f, 0.18f), kChannelColor(0.52f, 0.9f, 0.88f);
constexpr Colors kGreen{kSeaColor,
                        Vec3(0.50f, 0.73f, 0.30f),
                        Vec3(0.78f, 0.67f, 0.43f),
                        Vec3(0.68f, 0.83f, 0.43f),
                        kRockColor,
                        kTreeColor,
                        kRailsColor,
                        kChannelColor};
constexpr Colors kDesert{kSeaColor,
                         Vec3(0.86f, 0.71f, 0.44f),
                         Vec3(0.73f, 0.53f, 0.33f),
                         Vec3(0.96f, 0.86f, 0.62f),
                         kRockColor,
                         kTreeColor,
                         kRailsColor,
                         kChannelColor};

Ground GroundOf(const TileInfo* tile, bool hasTracks) {
    if (hasTracks && tile && tile->HasTrainTrack()) return kRails;
    if (hasTracks && tile && tile->IsHaveWaterTrap()) return kChannel;
    if (!tile || tile->IsWater()) return kSea;
    if (tile->IsHill()) return kHill;
    if (tile->IsRock()) return kRock;
    if (tile->IsTree()) return kTree;
    return tile->IsTrodden() ? kPath : kMeadow;
}

/// What most of the four nearest tiles are, by how near they are: so corners become round.
Ground GroundAt(const MapTileGrid& grid, Vec2 point, bool hasTracks) {
    const Vec2 low = glm::floor(point - 0.5f), share = point - 0.5f - low;
    std::array<float, kGroundCount> found{};
    for (int i = 0; i < 4; ++i) {
        const IVec2 step(i % 2, i / 2);
        const Vec2 near(step.x ? share.x : 1 - share.x, step.y ? share.y : 1 - share.y);
        const TileInfo* tile = grid.TryGetTile(glm::clamp(IVec2(low) + step, IVec2(0), grid.Size() - 1));
        found[GroundOf(tile, hasTracks)] += near.x * near.y;
    }
    return static_cast<Ground>(std::ranges::max_element(found) - found.begin());
}

}  // namespace

Image PaintMapPlan(const MapTileGrid& grid, MapMode mode, float pixelsPerTile, bool hasTracks) {
    const Colors& colors = mode == MapMode::TD ? kDesert : kGreen;
    Image image(IVec2(glm::round(Vec2(grid.Size()) * pixelsPerTile)), Color(1));
    for (int y = 0; y < image.size.y; ++y) {
        for (int x = 0; x < image.size.x; ++x) {
            const Vec3 color = colors[GroundAt(grid, (Vec2(x, y) + 0.5f) / pixelsPerTile, hasTracks)];
            for (int part = 0; part < 3; ++part) image.At(x, y)[part] = static_cast<uint8_t>(color[part] * 255);
        }
    }
    return image;
}

void PaintDot(Image& image, Vec2 middle, float radius, Vec3 color) {
    const IVec2 from = glm::max(IVec2(middle - radius), 0), to = glm::min(IVec2(middle + radius) + 1, image.size - 1);
    for (int x = from.x; x <= to.x; ++x) {
        for (int y = from.y; y <= to.y; ++y) {
            const float share = std::clamp(radius - glm::distance(Vec2(x, y) + 0.5f, middle) + 0.5f, 0.0f, 1.0f);
            uint8_t* pixel = image.At(x, y);
            for (int i = 0; i < 3; ++i)
                pixel[i] = static_cast<uint8_t>(glm::mix(static_cast<float>(pixel[i]), color[i] * 255, share));
        }
    }
}

}  // namespace fg
