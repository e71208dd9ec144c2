#include "world/terrain/FloorPlaneBuilder.h"

#include "world/map/GridRegionSearch.h"

namespace fg {
namespace {

constexpr float kBeachWidth = 1.5f;  // tiles from the land's edge to its foot
constexpr float kBeachDepth = 0.75f;
constexpr int kSteps = 3;          // squares along the side of a beach tile
constexpr float kSeaAround = 130;  // tiles that can be seen beyond the map

// Fine and coarse squares never meet without gaps of a pixel; a little more land lies below them.
constexpr float kUnderlap = 0.06f, kUnderlay = -0.03f;

constexpr float kAllGround = 1;  // Vertex::team: how much of the colour the ground's shader paints

void AddRectangle(const GridRect& rect, float height, float margin, MeshData& mesh) {
    auto base = static_cast<uint32_t>(mesh.vertices.size());
    Vec2 min = Vec2(rect.Min()) - margin, max = Vec2(rect.Max() + 1) + margin;
    for (Vec2 corner : {min, Vec2(max.x, min.y), Vec2(min.x, max.y), max}) {
        mesh.vertices.push_back({.position = {corner.x, height, corner.y}, .team = kAllGround});
    }
    for (uint32_t index : {0, 2, 3, 0, 3, 1}) mesh.indices.push_back(base + index);
}

}  // namespace

MeshData FloorPlaneBuilder::Build(const GridRect& tiles) const {
    GridRect around = WithSurroundings(tiles);
    auto isLand = [&](IVec2 at) {
        const TileInfo* tile = grid_.TryGetTile(at);
        return tile && tile->IsLand();
    };
    MeshData mesh;
    for (const GridRect& rect : GridRegionSearch::Search(around.Min(), around.Max(), isLand)) {
        AddRectangle(rect, 0, 0, mesh);
        AddRectangle(rect, kUnderlay, kUnderlap, mesh);
    }
    for (int y = around.y; y < around.y + around.height; ++y) {
        for (int x = around.x; x < around.x + around.width; ++x) {
            if (!isLand({x, y})) AddBeach({x, y}, mesh);
        }
    }
    return mesh;
}

GridRect FloorPlaneBuilder::WithSurroundings(const GridRect& tiles) const {
    IVec2 min = tiles.Min(), max = tiles.Max(), last = grid_.Size() - 1;
    for (int axis = 0; axis < 2; ++axis) {
        if (min[axis] <= 0) min[axis] = -kBeachTiles;
        if (max[axis] >= last[axis]) max[axis] = last[axis] + kBeachTiles;
    }
    return GridRect::Between(min, max);
}

Vec3 FloorPlaneBuilder::BeachPoint(Vec2 point) const {
    float depth = glm::smoothstep(0.0f, kBeachWidth, ground_.ShoreDistance(point));
    return {point.x, -kBeachDepth * depth, point.y};
}

void FloorPlaneBuilder::AddBeach(IVec2 tile, MeshData& mesh) const {
    if (ground_.ShoreDistance(Vec2(tile) + 0.5f) > kBeachWidth + 0.8f) return;
    constexpr float kStep = 1.0f / kSteps;
    auto base = static_cast<uint32_t>(mesh.vertices.size());
    float highest = -kBeachDepth;
    for (int y = 0; y <= kSteps; ++y) {
        for (int x = 0; x <= kSteps; ++x) {
            Vec2 at = Vec2(tile) + Vec2(x, y) * kStep;
            Vec3 place = BeachPoint(at), east = BeachPoint(at + Vec2(kStep, 0)),
                 north = BeachPoint(at + Vec2(0, kStep));
            Vec3 normal = glm::normalize(Vec3(place.y - east.y, kStep, place.y - north.y));
            mesh.vertices.push_back({.position = place, .normal = normal, .team = kAllGround});
            highest = std::max(highest, place.y);
        }
    }
    if (highest < kWaterHeight) {
        mesh.vertices.resize(base);
        return;
    }
    for (int y = 0; y < kSteps; ++y) {
        for (int x = 0; x < kSteps; ++x) {
            auto first = base + static_cast<uint32_t>(y * (kSteps + 1) + x);
            for (uint32_t index : {0, kSteps + 1, kSteps + 2, 0, kSteps + 2, 1}) mesh.indices.push_back(first + index);
        }
    }
}

MeshData FloorPlaneBuilder::BuildWater() const {
    MeshData mesh;
    AddRectangle({0, 0, grid_.Size().x, grid_.Size().y}, kWaterHeight, kSeaAround, mesh);
    return mesh;
}

}  // namespace fg
