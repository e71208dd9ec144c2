#include "editor/brushes/TerrainBrush.h"

#include "editor/brushes/EditHistory.h"
#include "engine/net/NetSession.h"
#include "world/map/MapWorld.h"

namespace fg {
namespace {

constexpr BrushKey kSea{BrushSize::Small, BrushLayer::Floor, BrushOp::Delete};
constexpr BrushKey kHill{BrushSize::Small, BrushLayer::Hill, BrushOp::Add};
constexpr BrushKey kTrees{BrushSize::Middle, BrushLayer::Tree, BrushOp::Add};

class TerrainBrushTest : public testing::Test {
  protected:
    TerrainBrushTest() {
        terrain.Grid().FillWithLand({30, 30});
        terrain.Show();
    }
    /// In the middle of a tile.
    void Paint(const BrushKey& key, IVec2 tile) {
        const Vec3 place(tile.x + 0.5f, 0, tile.y + 0.5f);
        brush.BeginStroke();
        brush.Paint(key, place, place);
    }
    static BrushKey Without(BrushKey key) {
        key.op = key.op == BrushOp::Add ? BrushOp::Delete : BrushOp::Add;
        return key;
    }
    int Count(bool (TileInfo::*test)() const) {
        int count = 0;
        terrain.Grid().ForEachTile([&](const TileInfo& tile) { count += (tile.*test)(); });
        return count;
    }
    std::vector<std::pair<TileLayer, TileLayer>> Tiles() {
        std::vector<std::pair<TileLayer, TileLayer>> tiles;
        terrain.Grid().ForEachTile([&](const TileInfo& tile) { tiles.emplace_back(tile.bottom, tile.top); });
        return tiles;
    }

    MapWorld map;
    NetSession net;
    TerrainService terrain{{.size = {30, 30}}, Node::Make("Terrain"), net};
    EditHistory history;
    TerrainBrush brush{terrain, history};
};

TEST_F(TerrainBrushTest, OnlyBareGroundIsPaintedOver) {
    Paint(kHill, {4, 4});
    EXPECT_EQ(Count(&TileInfo::IsHill), 9) << "a whole block";
    Paint(kTrees, {6, 4});
    EXPECT_EQ(Count(&TileInfo::IsTree), 6) << "not where the hill stands";
    Paint(kHill, {7, 4});
    Paint(kSea, {4, 4});
    Paint(kSea, {7, 4});
    EXPECT_EQ(Count(&TileInfo::IsHill), 9) << "not on trees";
    EXPECT_EQ(Count(&TileInfo::IsWater), 0) << "what stands there protects the ground";

    Paint(Without(kTrees), {4, 4});
    EXPECT_EQ(Count(&TileInfo::IsHill), 9) << "that takes trees away and nothing else";
    Paint(Without(kHill), {3, 5});
    EXPECT_EQ(Count(&TileInfo::IsHill), 0);
    Paint(kSea, {4, 4});
    Paint(kTrees, {4, 4});
    EXPECT_EQ(Count(&TileInfo::IsWater), 9);
    EXPECT_EQ(Count(&TileInfo::IsTree), 6) << "none in the water";
}

TEST_F(TerrainBrushTest, TheEdgeOfTheMapIsNoObstacle) {
    BrushKey large = kSea;
    large.size = BrushSize::Big;
    Paint(large, {0, 0});
    EXPECT_EQ(Count(&TileInfo::IsWater), 81);
    Paint(large, {-400, 7});
    EXPECT_EQ(Count(&TileInfo::IsWater), 81);
}

TEST_F(TerrainBrushTest, AQuickHandLeavesNoGapsAndTakesAllBackAtOnce) {
    Paint(kTrees, {20, 20});
    const auto before = Tiles();
    BrushKey rocks{BrushSize::Small, BrushLayer::Rock, BrushOp::Add};
    brush.BeginStroke();
    brush.Paint(rocks, {2.5f, 0, 2.5f}, {12.5f, 0, 2.5f});
    brush.Paint(rocks, {12.5f, 0, 2.5f}, {12.5f, 0, 9.5f});
    EXPECT_EQ(Count(&TileInfo::IsRock), 18) << "also where it began";
    Paint(kSea, {16, 16});
    EXPECT_NE(Tiles(), before);
    history.Undo();
    history.Undo();
    EXPECT_EQ(Tiles(), before) << "the neighbours look as they did too";
    history.Undo();
    history.Undo();
    EXPECT_EQ(Count(&TileInfo::IsTree), 0);
}

TEST_F(TerrainBrushTest, OneFingerPaintsOnWhileAnotherTakesBack) {
    const BrushKey rocks{BrushSize::Small, BrushLayer::Rock, BrushOp::Add};
    Paint(kTrees, {20, 20});
    Paint(rocks, {2, 2});
    history.Undo();
    brush.Paint(rocks, {2.5f, 0, 2.5f}, {5.5f, 0, 2.5f});
    EXPECT_EQ(Count(&TileInfo::IsRock), 4);
    history.Undo();
    EXPECT_EQ(Count(&TileInfo::IsRock), 0);
    EXPECT_EQ(Count(&TileInfo::IsTree), 9);
}

}  // namespace
}  // namespace fg
