/*
 * Lays out the same row of obstacles for two users of the map, navigation and physics, and checks
 * what each makes of them. Both are set up by routines that go on from frame to frame, so the
 * tests run a few frames before they ask. Points are given in the world, while obstacles are
 * placed in blocks of 3 x 3 tiles.
 */
#include "world/terrain/PathfindingSetup.h"

#include "core/CoreWorld.h"
#include "world/terrain/MapPhysicsBlocks.h"

namespace fg {
namespace {

/// Land with water, a hill, a tree and a rock on one line.
void MakeObstacles(MapTileGrid& grid) {
    grid.FillWithLand({30, 30});
    MapBlockGrid blocks(grid);
    // Block (1, 5) covers x from 3 to 6 and z from 15 to 18, so its middle is (4.5, 16.5), where
    // the tests look.
    blocks.CopyBottomToBlock({1, 5}, {BottomLogic::kWater});
    blocks.CopyTopToBlock({4, 5}, {TopLogic::kHill});
    blocks.CopyTopToBlock({6, 5}, {TopLogic::kTree});
    blocks.CopyTopToBlock({8, 5}, {TopLogic::kRock});
}

TEST(PathfindingSetup, WalkersAndFliersSeeOtherObstacles) {
    CoreWorld world;
    Navigation navigation(Navigation::Answers::NextUpdate);
    MapTileGrid grid;
    MakeObstacles(grid);
    StartRoutine(&Node::Make("Scene"), PathfindingSetup::Run(grid));
    for (int i = 0; i < 5; ++i) world.Frame();
    struct Case {
        float x;
        bool canWalk, canFly;
    };
    // Water stops walkers only, the hill and the tree stop fliers as well, and the rock leaves the
    // way open to both.
    for (const Case& each :
         {Case{4.5f, false, true}, {13.5f, false, false}, {19.5f, false, false}, {25.5f, true, true}}) {
        Vec3 point(each.x, 0, 16.5f);
        EXPECT_EQ(navigation.IsWalkable(point, PathfindingSetup::kGround), each.canWalk) << each.x;
        EXPECT_EQ(navigation.IsWalkable(point, PathfindingSetup::kGroundDuringBuild), each.canWalk) << each.x;
        EXPECT_EQ(navigation.IsWalkable(point, PathfindingSetup::kFly), each.canFly) << each.x;
    }
}

TEST(MapPhysicsBlocks, GroundCarriesAndHillsStop) {
    CoreWorld world;
    MapTileGrid grid;
    MakeObstacles(grid);
    Node& root = Node::Make("Scene");
    StartRoutine(&root, MapPhysicsBlocks::Build(grid, root));
    for (int i = 0; i < 3; ++i) world.Frame();
    uint32_t layer = Layers::Mask({MapPhysicsBlocks::kLayer});
    auto heightAt = [&](float x) {
        std::optional<Hit> hit = world.physics.Raycast({{x, 50, 16.5f}, {0, -1, 0}}, 100, layer);
        // The ray starts at a height of 50, so a hit after 40 means a surface at 10. A miss gives
        // -100, which no surface within the ray's reach of 100 can give.
        return hit ? 50 - hit->distance : -100;
    };
    EXPECT_FLOAT_EQ(heightAt(1.5f), 0);
    EXPECT_FLOAT_EQ(heightAt(4.5f), -100) << "water carries nobody";
    EXPECT_FLOAT_EQ(heightAt(13.5f), 10);
    EXPECT_FLOAT_EQ(heightAt(19.5f), 10);
    EXPECT_FLOAT_EQ(heightAt(25.5f), 0);
}

}  // namespace
}  // namespace fg
