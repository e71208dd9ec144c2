#include "engine/nav/NavCrowd.h"

#include "engine/nav/NavWorld.h"

namespace engine {
namespace {

Vec3 PlaceOf(const NavMover& mover) {
    return mover.GetNode().Position();
}

/// Runs until all are past the line z = 22 or the time is over; watches that nobody leaves the ground or trembles.
int CountPassed(NavWorld& world, const std::vector<NavMover*>& movers, float seconds) {
    constexpr float kStep = 0.05f;
    std::vector<Vec3> places, moves(movers.size(), Vec3(0));
    for (NavMover* mover : movers) places.push_back(PlaceOf(*mover));
    int passed = 0, steps = 0, reversals = 0;
    for (float time = 0; time < seconds && passed < static_cast<int>(movers.size()); time += kStep) {
        world.RunFrame(kStep);
        passed = 0;
        for (size_t i = 0; i < movers.size(); ++i) {
            Vec3 place = PlaceOf(*movers[i]), move = place - places[i];
            EXPECT_TRUE(world.navigation.IsWalkable(place, "NavGround")) << place.x << ", " << place.z;
            passed += place.z > 22;
            steps += glm::length(move) > 0.01f;
            reversals += glm::length(move) > 0.01f && glm::dot(move, moves[i]) < 0;
            moves[i] = move;
            places[i] = place;
        }
    }
    EXPECT_LT(reversals, steps / 50);
    return passed;
}

TEST(NavCrowdTest, ACrowdFlowsThroughAGateBesideSomebodyWhoStandsThere) {
    std::vector<Vec3> ends[2];
    for (auto& end : ends) {
        NavWorld world;
        world.navigation.AddGraph("NavGround", MakeGround({{0, 0}, {30, 20}, {14, 20}, {3, 2}, {0, 22}, {30, 30}}));
        std::vector<NavMover*> movers;
        for (int i = 0; i < 120; ++i) {
            movers.push_back(&world.MakeMover({2 + i % 20 * 1.3f, 0, 2 + i / 20 * 1.3f}));
            movers.back()->SetRadius(0.6f);
            movers.back()->MoveTo({15, 0, 45});
        }
        NavMover& guard = world.MakeMover({16, 0, 18.5f});
        guard.Stop(true);
        EXPECT_EQ(CountPassed(world, movers, 60), 120);
        EXPECT_EQ(PlaceOf(guard), Vec3(16, 0, 18.5f));
        for (NavMover* mover : movers) end.push_back(PlaceOf(*mover));
    }
    EXPECT_EQ(ends[0], ends[1]) << "the same frames must give the same game";
}

TEST(NavCrowdTest, NobodyIsStuckForEverInANarrowGate) {
    NavWorld world;
    world.navigation.AddGraph("NavGround", MakeGround({{0, 0}, {30, 20}, {14, 20}, {2, 2}, {0, 22}, {30, 20}}));
    std::vector<NavMover*> up;
    for (int i = 0; i < 10; ++i) {
        up.push_back(&world.MakeMover({10 + i, 0, 10}));
        up.back()->MoveTo({15, 0, 38});
        world.MakeMover({10 + i, 0, 32}).MoveTo({15, 0, 4});
    }
    world.MakeMover({15, 0, 21}).Stop(true);
    EXPECT_EQ(CountPassed(world, up, 60), 10);
}

TEST(NavCrowdTest, WhoGoOppositeWaysToTheSameGoalPassEachOther) {
    NavWorld world;
    world.navigation.AddGraph("NavGround",
                              MakeGround({{0, 0}, {30, 2}, {0, 28}, {30, 2}, {0, 2}, {2, 26}, {28, 2}, {2, 26}}));
    const NavMesh& mesh = *world.navigation.FindMesh("NavGround");
    const Vec2 goal{15, 29};
    NavCrowd& crowd = world.navigation.Crowd();
    NavSearch search;
    constexpr int kCount = 8;
    for (int i = 0; i < kCount; ++i) {
        const bool isLeft = i % 2 == 0;
        const float place = (isLeft ? 12.0f : 18.0f) + static_cast<float>(isLeft ? -i : i);
        const int id = crowd.Add({.maxSpeed = 3, .radius = 0.8f}, &mesh, {place, 1});
        crowd.Go(id, goal);
        std::vector<int> asking;
        crowd.CollectWishes(asking);
        NavRoute route;
        search.FindPath(mesh, {isLeft ? 27 : 3, 0, 1}, {goal.x, 0, goal.y}, &route);
        crowd.SetRoute(id, crowd.At(id).ticket, std::move(route));
    }
    for (float time = 0; time < 60; time += NavWorld::kFrame) crowd.Step(NavWorld::kFrame);
    for (int id = 0; id < kCount; ++id) EXPECT_GT(crowd.At(id).position.y, 15) << "they queue at the goal";
}

TEST(NavCrowdTest, LayersPrioritiesAndLocksTellWhoMakesWay) {
    struct {
        const char* what;
        uint32_t avoidedByA, avoidedByB;
        int priorityOfA;
        bool isBHeld;
        bool makesAWay, makesBWay;
    } cases[] = {
        {"equals share", 1, 1, 0, false, true, true},
        {"unseen ones are walked through", 2, 2, 0, false, false, false},
        {"one who doesn't look is walked round", 1, 2, 0, false, true, false},
        {"the important one goes straight on", 1, 1, 1, false, false, true},
        {"a locked one is walked round", 1, 1, 0, true, true, false},
        {"even by important ones", 1, 1, 1, true, true, false},
    };
    for (const auto& each : cases) {
        NavWorld world;
        world.navigation.AddGraph("NavGround", MakeGround({{0, 0}, {30, 20}}));
        NavMover &a = world.MakeMover({5, 0, 10}), &b = world.MakeMover({20, 0, 10});
        a.SetLayers(1, each.avoidedByA);
        b.SetLayers(1, each.avoidedByB);
        a.SetPriority(each.priorityOfA);
        a.MoveTo({25, 0, 10});
        each.isBHeld ? b.Stop(true) : b.MoveTo({3, 0, 10});
        float swerveOfA = 0, swerveOfB = 0, nearest = FLT_MAX;
        for (int i = 0; i < 480; ++i) {
            world.RunFrame();
            swerveOfA = std::max(swerveOfA, std::abs(PlaceOf(a).z - 10));
            swerveOfB = std::max(swerveOfB, std::abs(PlaceOf(b).z - 10));
            nearest = std::min(nearest, glm::distance(PlaceOf(a), PlaceOf(b)));
        }
        EXPECT_TRUE(a.HasArrived()) << each.what;
        EXPECT_EQ(swerveOfA > 0.2f, each.makesAWay) << each.what << swerveOfA;
        EXPECT_EQ(swerveOfB > 0.2f, each.makesBWay) << each.what << swerveOfB;
        if (each.makesAWay || each.makesBWay) {
            EXPECT_GT(nearest, 0.9f) << each.what;
        }
    }
}

TEST(NavCrowdTest, ACrowdComesToRestRoundItsGoal) {
    for (float reach : {0.0f, 3.0f}) {  // who comes so near holds its place, as if to fight
        NavWorld world;
        world.navigation.AddGraph("NavGround", MakeGround({{0, 0}, {30, 30}}));
        Vec3 goal(20, 0, 20);
        std::vector<NavMover*> movers;
        for (int i = 0; i < 40; ++i) {
            movers.push_back(&world.MakeMover({2 + i % 10 * 1.2f, 0, 2 + i / 10 * 1.2f}));
            movers.back()->MoveTo(goal);
        }
        for (int i = 0; i < 60; ++i) {
            world.Run(0.5f);
            for (NavMover* mover : movers) {
                if (glm::distance(PlaceOf(*mover), goal) < reach) mover->Stop(true);
            }
        }
        for (NavMover* mover : movers) {
            EXPECT_LT(mover->Speed(), 0.1f);
            EXPECT_LT(glm::distance(PlaceOf(*mover), goal), 8);
            for (NavMover* other : movers) {
                EXPECT_TRUE(other == mover || glm::distance(PlaceOf(*mover), PlaceOf(*other)) > 0.7f);
            }
        }
    }
}

TEST(NavCrowdTest, ACrowdMovesAlikeAtEveryFrameRate) {
    std::vector<Vec3> smooth;
    for (int framesInOne : {1, 3}) {
        NavWorld world;
        world.navigation.AddGraph("NavGround", MakeGround({{0, 0}, {30, 30}}));
        std::vector<NavMover*> movers;
        for (int i = 0; i < 40; ++i) {
            movers.push_back(&world.MakeMover({2 + i % 10 * 1.2f, 0, 2 + i / 10 * 1.2f}));
            movers.back()->MoveTo({15, 0, 15});
        }
        world.RunFrame();  // in which they get their routes
        for (int i = 0; i < 300; i += framesInOne) world.RunFrame(NavWorld::kFrame * static_cast<float>(framesInOne));
        for (size_t i = 0; i < movers.size(); ++i) {
            if (framesInOne == 1) smooth.push_back(PlaceOf(*movers[i]));
            EXPECT_LT(glm::distance(PlaceOf(*movers[i]), smooth[i]), 0.1f) << i;
        }
    }
}

TEST(NavCrowdTest, ARouteOverGroundThatHasChangedSinceIsLookedForAgain) {
    NavMesh mesh(MakeGround({{0, 0}, {30, 30}}), {});
    auto build = [&] {
        for (int i = 0; i < mesh.TileCount().x * mesh.TileCount().y; ++i) {
            mesh.Place(mesh.BuildTile({i % mesh.TileCount().x, i / mesh.TileCount().x}, {}));
        }
        mesh.NumberIslands();
    };
    for (int i = 0; i < mesh.TileCount().x * mesh.TileCount().y; ++i) {
        mesh.BuildFloor({i % mesh.TileCount().x, i / mesh.TileCount().x});
    }
    build();
    NavCrowd crowd;
    int id = crowd.Add({}, &mesh, {5, 5});
    crowd.Go(id, {25, 25});
    std::vector<int> wishes;
    crowd.CollectWishes(wishes);
    NavSearch search;
    NavRoute route;
    search.FindPath(mesh, {5, 0, 5}, {25, 0, 25}, &route);

    build();
    crowd.OnGroundChanged(mesh);
    crowd.SetRoute(id, crowd.At(id).ticket, std::move(route));
    crowd.Step(0.001f);
    wishes.clear();
    crowd.CollectWishes(wishes);
    EXPECT_EQ(wishes, std::vector<int>{id});
}

TEST(NavSearch, WhoIsPushedOntoALaterPartOfItsRouteLeavesOutWhatLiesBetween) {
    NavMesh mesh(MakeGround({{0, 0}, {40, 5}}), {});
    for (int x = 0; x < mesh.TileCount().x; ++x) {
        mesh.BuildFloor({x, 0});
        mesh.Place(mesh.BuildTile({x, 0}, {}));
    }
    mesh.NumberIslands();
    NavSearch search;
    NavRoute route;
    search.FindPath(mesh, {2, 0, 2}, {38, 0, 2}, &route);
    const size_t length = route.steps.size();
    ASSERT_GT(length, 2u);
    const NavRoute::Step start = route.steps.back(), next = route.steps[length - 2];
    const NavRoute::Step elsewhere{.polygon = 1, .left = start.left, .right = start.right};
    NavRoute roundTheCorner = route;
    roundTheCorner.steps.insert(roundTheCorner.steps.end() - 1, 9, elsewhere);
    route.steps.insert(route.steps.end() - 1, 20, elsewhere);
    const NavSearch::Spot from = search.FindNearest(mesh, {2, 2});
    const NavSearch::Spot there = search.Move(mesh, from, start.left + Vec2(1, -1), route);
    EXPECT_EQ(there.polygon, next.polygon);
    EXPECT_EQ(route.steps.size(), length - 1);

    NavSearch::Spot onTheEdge{start.polygon, (start.left + start.right) / 2.0f};
    search.Straighten(mesh, onTheEdge, roundTheCorner);
    EXPECT_EQ(onTheEdge.polygon, next.polygon) << "who touches it is there";
    EXPECT_EQ(roundTheCorner.steps.size(), length - 1);
}

}  // namespace
}  // namespace engine
