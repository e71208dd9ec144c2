/*
 * Sends units over a flat 40 by 40 ground and checks where they stand, how fast they go and which
 * way they face after a stretch of simulated time. Every test starts from a new world that already
 * has its graph, makes movers, gives them goals and lets frames run. Nothing walks between two
 * calls of Run, so positions read there are stable.
 */
#include "engine/nav/NavMover.h"

#include "engine/nav/NavWorld.h"

namespace engine {
namespace {

struct NavMoverTest : testing::Test {
    NavWorld world;
    NavMoverTest() { world.navigation.AddGraph("NavGround", MakeGround({{0, 0}, {40, 40}})); }
};

TEST_F(NavMoverTest, WalksToItsGoalAndFacesIt) {
    NavMover& mover = world.MakeMover({5, 0, 5}, 4);
    mover.MoveTo({25, 0, 5});
    // At speed 4, 2.5 seconds cover 10 units, from x 5 to 15. The other 10 take as long again, so
    // the 3 seconds below leave half a second to spare.
    world.Run(2.5f);
    EXPECT_NEAR(mover.GetNode().Position().x, 15, 0.5f);
    EXPECT_NEAR(mover.Speed(), 4, 0.01f);
    EXPECT_NEAR(mover.GetNode().Yaw(), 90, 1);
    EXPECT_NEAR(mover.SteeringTarget().x, 25, 0.01f);
    EXPECT_FALSE(mover.HasArrived());
    world.Run(3);
    EXPECT_TRUE(mover.HasArrived());
    EXPECT_NEAR(mover.GetNode().Position().x, 25, 0.06f);
    EXPECT_LT(mover.Speed(), 0.01f);
}

TEST_F(NavMoverTest, TheSameDestinationCountsAgainAfterStop) {
    NavMover& mover = world.MakeMover({5, 0, 5});
    mover.MoveTo({25, 0, 5});
    world.Run(1);
    // Locked like this it must hold its place exactly. A later MoveTo unlocks it, and must do so
    // even for the goal it already had.
    mover.Stop(true);
    EXPECT_TRUE(mover.IsLocked());
    Vec3 held = mover.GetNode().Position();
    world.Run(1);
    EXPECT_EQ(mover.GetNode().Position(), held);
    mover.MoveTo({25, 0, 5});
    EXPECT_FALSE(mover.IsLocked());
    world.Run(1);
    EXPECT_GT(mover.GetNode().Position().x, held.x + 2);
}

TEST_F(NavMoverTest, ANewWallIsWalkedRoundUnlessReplanningIsOff) {
    NavMover& soldier = world.MakeMover({5, 0, 14});
    NavMover& hero = world.MakeMover({5, 0, 25});
    hero.SetReplanning(false);
    hero.SetSearchingAtOnce(true);
    for (NavMover* mover : {&soldier, &hero}) mover->MoveTo({35, 0, mover->GetNode().Position().z});
    // No frame has run since MoveTo, so the distance is known only because this mover searches at
    // once: 35 - 5 = 30.
    EXPECT_NEAR(hero.RemainingDistance(), 30, 0.01f);
    world.Run(1);
    // The wall covers x 19 to 21 and z 10 to 30 and so lies across both lanes, z 14 and z 25.
    // After one second at speed 3 neither mover is near it yet.
    world.MakeWall({20, 0, 20}, {2, 20});
    world.Run(14);
    EXPECT_TRUE(soldier.HasArrived());
    // Without replanning it walks up to the wall and stays a radius before it: 20 - 1 - 0.8 =
    // 18.2. Only the new MoveTo below makes it search again.
    EXPECT_NEAR(hero.GetNode().Position().x, 18.2f, 0.3f);

    hero.Stop();
    hero.MoveTo({35, 0, 25});
    world.Run(14);
    EXPECT_TRUE(hero.HasArrived());
}

TEST_F(NavMoverTest, NobodyIsHeldByAWallThatEndsOnASeamOfTheGround) {
    constexpr float kSeam = 6.4f, kRadius = 0.8f;
    // The wall's near edge lies at z 7.2. Widened by the radius, the cut ends at 6.4, exactly on
    // the seam.
    world.MakeWall({24.3f, 0, kSeam + kRadius + 1}, {2, 2});
    world.Run(0.5f);
    std::vector<NavMover*> movers;
    for (int i = 0; i < 12; ++i) {
        // The twelve pairs of i % 4 and i % 3 are all different, so no two movers start at the
        // same place.
        const float aside = kSeam + kRadius + static_cast<float>(i % 4) * 0.3f;
        movers.push_back(&world.MakeMover({26.8f + static_cast<float>(i % 3), 0, aside}));
        movers.back()->SetLayers(1u << 30, 0);
        movers.back()->MoveTo({21.3f, 0, aside + 0.1f});
    }
    world.Run(6);
    for (const NavMover* mover : movers) EXPECT_TRUE(mover->HasArrived()) << mover->GetNode().Position().x;
}

TEST_F(NavMoverTest, WhoWasHeldUpRightBeforeACornerGetsRoundItAtOnce) {
    const Vec3 goal{18, 0, 20};
    world.MakeWall({15, 0, 15}, {10, 2});
    world.Run(0.5f);
    // Point 0 is the start, so point 1 is the first corner.
    const Vec3 corner = world.navigation.FindPath({18, 0, 10}, goal, "NavGround").points[1];
    NavMover& mover = world.MakeMover(corner - Vec3(0.08f, 0, 0));
    mover.MoveTo(goal);
    world.Run(1);
    EXPECT_GT(glm::distance(mover.GetNode().Position(), corner), 1.5f);
}

TEST_F(NavMoverTest, WhoWasMovedByOthersGoesOnFromThere) {
    NavMover& mover = world.MakeMover({5, 0, 5});
    mover.MoveTo({25, 0, 5});
    world.Run(1);
    // From here on something else moves the object, even off the ground, and neither frames nor
    // pushes may change that.
    mover.SetWalking(false);
    mover.GetNode().SetPosition({5, 2, 30});
    world.Run(1);
    mover.Push({1, 0, 0});
    EXPECT_EQ(mover.GetNode().Position(), Vec3(5, 2, 30)) << "the other one has it now";
    mover.SetWalking(true);
    world.Run(1);
    EXPECT_LT(mover.GetNode().Position().z, 28);
    EXPECT_EQ(mover.GetNode().Position().y, 0);
}

TEST_F(NavMoverTest, ANewGroundKeepsTheGoalAndAMissingOneOnlyStopsIt) {
    NavMover& mover = world.MakeMover({5, 0, 5});
    mover.MoveTo({25, 0, 5});
    world.Run(1);
    // This world has no such graph. The mover waits, and goes on to its old goal without another
    // MoveTo once it has ground again.
    mover.SetGraph("NavFly");
    Vec3 left = mover.GetNode().Position();
    world.Run(1);
    EXPECT_EQ(mover.GetNode().Position(), left);
    mover.SetGraph("NavGround");
    world.Run(1);
    EXPECT_GT(mover.GetNode().Position().x, left.x + 2);
    world.navigation.AddGraph("NavGround", MakeGround({{0, 0}, {50, 50}}));
    world.Run(8);
    EXPECT_TRUE(mover.HasArrived());
}

TEST_F(NavMoverTest, UnitsAndWallsComeFromTemplates) {
    world.texts["runner"] = "Runner position=(5, 0, 5)\n    + NavMover speed=5 radius=0.6 turnSpeed=0\n";
    // The fence reaches from z -10 to z 20 while the ground begins at 0, so there is only one way
    // round.
    world.texts["fence"] = "Fence position=(20, 0, 5)\n    + NavCut size=(1, 30) graphs=(NavGround, NavFly)\n";
    NavMover& runner = *Instantiate("runner")->Get<NavMover>();
    Instantiate("fence");
    runner.MoveTo({35, 0, 5});
    world.Run(2);
    EXPECT_NEAR(runner.Speed(), 5, 0.01f);
    EXPECT_EQ(runner.GetNode().Yaw(), 0);
    EXPECT_GT(runner.GetNode().Position().z, 8) << "the fence is in its way";
}

}  // namespace
}  // namespace engine
