#include "world/terrain/HillMeshes.h"

#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/model/Models.h"
#include "engine/render/Mesh.h"
#include "world/map/TileRuleGroup.h"

namespace fg {
namespace {

constexpr float kTop = 1.5f, kBend = 0.5f;  // heights of a block, and of the model that has an inner corner

/// The highest surface above a point of the block, after it was turned as the map says.
float HeightAt(const MeshData& mesh, Vec2 point, float yaw) {
    const Vec3 at = glm::inverse(FromEuler({0, yaw, 0})) * Vec3(point.x, 0, point.y);
    float height = 0;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        Vec3 corners[3];
        for (size_t corner = 0; corner < 3; ++corner)
            corners[corner] = mesh.vertices[mesh.indices[i + corner]].position - at;
        bool isAbove = true;
        float area = 0;  // cuts leave triangles without any
        for (int side = 0; side < 3; ++side) {
            const Vec3 &a = corners[side], &b = corners[(side + 1) % 3];
            const float part = a.z * b.x - a.x * b.z;
            isAbove &= part >= 0;
            area += part;
        }
        if (isAbove && area > 0.0001f) height = std::max(height, corners[0].y);
    }
    return height;
}

TEST(HillMeshes, AHillBendsInwardsWhereverItTurns) {
    Random random{1};
    Models models{[](const std::string& name) -> std::optional<std::string> {
        const float height = name == "Terrain_Block_24_0" ? kBend : kTop;
        return name == "palette" ? "" : fmt::format("Box size=(3, {}, 3) color=#ffffff", height);
    }};
    // All shapes that a hill of nine blocks can have: each corner of the block in the middle is as its neighbours say.
    for (int shape = 0; shape < 256; ++shape) {
        MapTileGrid grid;
        grid.FillWithLand(IVec2(9));
        MapBlockGrid blocks(grid);
        const auto isHill = [&](int x, int y) { return blocks.TryGetBlockTile({x, y})->IsHill(); };
        for (int i = 0, place = 0; i < 9; ++i) {
            if (i == 4 || shape >> place++ & 1)
                blocks.CopyTopToBlock({i % 3, i / 3}, {TopLogic::kHill, TopDisplay::kUndecided});
        }
        TileRuleGroup(grid, {[](const GridRect&) {}, [](const GridRect&) {}}).RunAll();

        HillMeshes hills("");
        const TileLayer& top = blocks.TryGetBlockTile({1, 1})->top;
        const std::shared_ptr<Mesh>& mesh = hills.Get(blocks, {1, 1}, top);
        ASSERT_TRUE(mesh);
        if (top.displayType == TopDisplay::kHillInnerCorner) continue;  // its model has the bend already
        for (IVec2 corner : {IVec2(-1, -1), IVec2(-1, 1), IVec2(1, -1), IVec2(1, 1)}) {
            const bool isBend =
                isHill(1 + corner.x, 1) && isHill(1, 1 + corner.y) && !isHill(1 + corner.x, 1 + corner.y);
            EXPECT_NEAR(HeightAt(mesh->Data(), Vec2(corner) * 1.3f, static_cast<float>(top.displayRotation)),
                        isBend ? kBend : kTop, 0.01f)
                << "shape " << shape << " at " << corner.x << " " << corner.y;
        }
    }
}

}  // namespace
}  // namespace fg
