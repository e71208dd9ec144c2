/*
 * Asks the navigation directly, without units, about walkable places, paths and cuts on small
 * grounds whose answers can be worked out by hand. Most expected numbers come from the edge of a
 * rectangle or wall, moved by the radius of 0.8. One test uses a navigation of its own to check
 * how answers from other threads are delivered.
 */
#include "engine/nav/Navigation.h"

#include <thread>

#include "engine/nav/NavWorld.h"

namespace engine {
namespace {

struct NavigationTest : testing::Test {
    NavWorld world;
    // Initialised from the world, so it has to be declared after it.
    Navigation& navigation = world.navigation;
};

TEST_F(NavigationTest, GroundEndsARadiusBeforeItsEdges) {
    // An L: the lower part is 20 by 10, the upper one covers x 12 to 20. Less the radius of 0.8,
    // walkable ground ends at x 0.8 and 19.2, at z 9.2 below the missing corner and at x 12.8
    // beside it.
    navigation.AddGraph("Ground", MakeGround({{0, 0}, {20, 10}, {12, 10}, {8, 10}}));
    struct {
        Vec3 point;
        bool isWalkable;
    } cases[] = {{{10, 0, 5}, true},      {{0.9f, 0, 5}, true},  {{0.7f, 0, 5}, false},  {{19.1f, 0, 15}, true},
                 {{19.3f, 0, 15}, false}, {{10, 0, 9.1f}, true}, {{10, 0, 9.3f}, false}, {{12.9f, 0, 15}, true},
                 {{12.7f, 0, 15}, false}, {{5, 0, 15}, false},   {{-50, 0, 5}, false}};
    for (auto& each : cases) {
        EXPECT_EQ(navigation.IsWalkable(each.point, "Ground"), each.isWalkable) << each.point.x << ", " << each.point.z;
    }
    EXPECT_TRUE(navigation.IsLineWalkable({2, 0, 2}, {18, 0, 8}, "Ground"));
    // This line leaves the ground at about x 5 and crosses the missing corner.
    EXPECT_FALSE(navigation.IsLineWalkable({2, 0, 8}, {18, 0, 18}, "Ground"));
    Vec3 nearest = navigation.FindNearest({10, 0, 14}, "Ground").value();
    EXPECT_NEAR(nearest.x, 12.8f, 0.25f);
    EXPECT_NEAR(nearest.z, 14, 0.25f);
    // The nearest ground is 2.8 away, which is out of reach for 1.
    EXPECT_FALSE(navigation.FindNearest({10, 0, 14}, "Ground", 1));

    std::vector<Vec3> outline = navigation.OutlineOf("Ground");
    EXPECT_EQ(outline.size() % 2, 0u);
    EXPECT_GT(navigation.OutlineOf("Ground", true).size(), outline.size());
    // Every point of the outline must have unwalkable ground close to it on at least one of four
    // sides.
    for (Vec3 point : outline) {
        EXPECT_FALSE(navigation.IsWalkable(point + Vec3(0.3f, 0, 0), "Ground") &&
                     navigation.IsWalkable(point - Vec3(0.3f, 0, 0), "Ground") &&
                     navigation.IsWalkable(point + Vec3(0, 0, 0.3f), "Ground") &&
                     navigation.IsWalkable(point - Vec3(0, 0, 0.3f), "Ground"));
    }
}

TEST_F(NavigationTest, PathsLeadRoundCornersAndAsNearAsTheyCan) {
    // A U of ground, and an island.
    navigation.AddGraph("Ground",
                        MakeGround({{0, 0}, {10, 40}, {10, 0}, {20, 10}, {30, 0}, {10, 40}, {50, 0}, {9, 9}}));
    NavPath path = navigation.FindPath({5, 0, 35}, {35, 0, 35}, "Ground");
    EXPECT_EQ(path.result, NavPath::Result::Complete);
    EXPECT_GE(path.points.size(), 4u);
    // The way bends at (9.2, 9.2) and (30.8, 9.2), the inner corners moved by the radius. Each leg
    // is 4.2 by 25.8 and the piece between them 21.6 long, about 74 in all.
    EXPECT_NEAR(path.length, 2 * std::hypot(4.2f, 25.8f) + 21.6f, 1);
    EXPECT_EQ(path.end, Vec3(35, 0, 35));
    EXPECT_EQ(navigation.FindWayEnd({5, 0, 35}, {35, 0, 35}, "Ground"), path.end);

    path = navigation.FindPath({5, 0, 35}, {54, 0, 5}, "Ground");
    EXPECT_EQ(path.result, NavPath::Result::Partial);
    // The island can't be reached, so the path ends at the edge nearest to it: 40 - 0.8 = 39.2.
    EXPECT_NEAR(path.end.x, 39.2f, 0.25f);
    EXPECT_NEAR(path.end.z, 5, 0.25f);
    EXPECT_EQ(path.requestedEnd, Vec3(54, 0, 5));
    EXPECT_EQ(path.points.back(), path.end);
    EXPECT_EQ(navigation.FindWayEnd({5, 0, 35}, {54, 0, 5}, "Ground"), path.end);

    // A goal far from any ground fails altogether, unlike one on the island, which still gets a
    // partial path.
    EXPECT_EQ(navigation.FindPath({5, 0, 5}, {500, 0, 5}, "Ground").result, NavPath::Result::Failed);
    EXPECT_EQ(navigation.FindPath({5, 0, 5}, {8, 0, 5}, "Nowhere").result, NavPath::Result::Failed);
    navigation.AddGraph("Void", MeshData());
    EXPECT_EQ(navigation.FindPath({5, 0, 5}, {8, 0, 5}, "Void").result, NavPath::Result::Failed);
}

TEST_F(NavigationTest, TheSameGroundIsTheSameHoweverFastEachWorkerWas) {
    const auto build = [&] {
        navigation.AddGraph("Ground", MakeGround({{0, 0}, {60, 60}}));
        return navigation.OutlineOf("Ground", true);
    };
    const std::vector<Vec3> first = build();
    // Compared exactly and in order, so even the same lines in another sequence would fail.
    for (int i = 0; i < 20; ++i) ASSERT_EQ(build(), first);
}

TEST(NavigationThreadsTest, AnswersComeToTheMainThreadUnlessTheirOwnerIsGone) {
    World world;
    Navigation navigation;
    navigation.AddGraph("Ground", MakeGround({{0, 0}, {100, 100}}));
    // Game time stands still, yet the answers have to come.
    world.clock.SetTimeScale(0);
    Trackable owner;
    auto gone = std::make_unique<Trackable>();
    int answers = 0, complete = 0;
    for (int i = 0; i < 200; ++i) {
        Vec3 end(99.0f - i % 7, 0, 3 + i % 50);
        navigation.RequestPath({5, 0, 5}, end, "Ground", {&owner, [&, end](const NavPath& path) {
                                                              ++answers;
                                                              complete += path.IsComplete() && path.requestedEnd == end;
                                                          }});
        // Its owner is gone before the first Update, so this callback must never run.
        navigation.RequestPath({5, 0, 5}, end, "Ground", {gone.get(), [&](const NavPath&) { ADD_FAILURE(); }}, true);
    }
    // However fast the workers were, nothing is delivered before Update is called on this thread.
    EXPECT_EQ(answers, 0);
    gone.reset();
    // A slow machine gets at least 50 seconds, a fast one leaves as soon as all answers are there.
    for (int i = 0; i < 50'000 && answers < 200; ++i) {
        world.clock.Advance(0.01f);
        navigation.Update(world.clock.Delta(), world.clock.RealDelta());
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(answers, 200);
    EXPECT_EQ(complete, 200);
}

TEST_F(NavigationTest, CutsMoveAndTurnWithTheirObjectsAndTouchOnlyTheirGraphs) {
    MeshData ground = MakeGround({{0, 0}, {40, 10}});
    // Made before there is any graph, to show that a graph added later is cut by it too.
    NavCut& early = world.MakeWall({5, 0, 5}, {1, 1});
    navigation.AddGraph("Ground", ground);
    navigation.AddGraph("Plan", ground);
    Vec3 west(10, 0, 5), east(30, 0, 5);
    auto isOpen = [&](const char* graph) { return navigation.FindPath(west, east, graph).IsComplete(); };

    NavCut& wall = world.MakeWall({20, 0, 5}, {2, 10});
    // The wall spans the whole width of the ground, so it closes one graph and must leave the
    // other open.
    wall.SetGraphs({"Plan"});
    world.Run(0.1f);
    EXPECT_FALSE(navigation.IsWalkable({5, 0, 5}, "Ground"));
    EXPECT_TRUE(isOpen("Ground"));
    EXPECT_FALSE(isOpen("Plan"));
    EXPECT_NEAR(navigation.FindPath(west, east, "Plan").end.x, 18.2f, 0.25f);

    // Turned, it covers x 15 to 25 and z 4 to 6, or z 3.2 to 6.8 with the radius. That leaves a
    // strip up to z 9.2 to walk through.
    wall.GetNode().SetYaw(90);  // now it lies along the way
    world.Run(0.1f);
    EXPECT_TRUE(isOpen("Plan"));
    EXPECT_FALSE(navigation.IsWalkable({15.5f, 0, 5}, "Plan"));
    EXPECT_TRUE(navigation.IsWalkable({15.5f, 0, 8}, "Plan"));

    // Widened, the cut would begin at x 14.2. Without that it begins at 15, so 14.8 becomes free.
    wall.SetWidened(false);
    world.Run(0.1f);
    EXPECT_TRUE(navigation.IsWalkable({14.8f, 0, 5}, "Plan"));

    // The old place must open again and the new one close, and a destroyed wall must give back its
    // ground.
    wall.GetNode().SetPosition({30, 0, 5});
    early.GetNode().Destroy();
    world.Run(0.1f);
    EXPECT_TRUE(navigation.IsWalkable({20, 0, 5}, "Plan"));
    EXPECT_FALSE(navigation.IsWalkable({30, 0, 5}, "Plan"));
    EXPECT_TRUE(navigation.IsWalkable({5, 0, 5}, "Ground"));

    wall.SetEnabled(false);
    world.Run(0.1f);
    EXPECT_TRUE(navigation.IsWalkable({30, 0, 5}, "Plan"));
}

}  // namespace
}  // namespace engine
