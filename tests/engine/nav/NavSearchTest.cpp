/*
 * Leads a walker along its route over ground full of holes while random pushes throw it off, and
 * checks that it gets to the end. Each step moves the spot, then straightens the route from there,
 * so errors of either would add up over a walk.
 */
#include "engine/nav/NavSearch.h"

#include <set>

#include "engine/base/Random.h"
#include "engine/nav/NavWorld.h"

namespace engine {
namespace {

constexpr int kSize = 32;

float AnyOf(float low, float high) {
    return Random::Get().Range(low, high);
}

MeshData MakeGroundWithHoles() {
    std::vector<IVec2> tiles;
    for (int i = 0; i < kSize * kSize; ++i) {
        if (Random::Get().Index(12) > 0) tiles.insert(tiles.end(), {{i % kSize, i / kSize}, {1, 1}});
    }
    return MakeGround(tiles);
}

TEST(NavSearchTest, WhoIsPushedAboutIsNotLedInCircles) {
    NavWorld world;
    NavSearch search;
    int steps = 0;
    for (int i = 0; i < 150; ++i) {
        if (i % 5 == 0) world.navigation.AddGraph(std::to_string(i / 5), MakeGroundWithHoles());
        const NavMesh& mesh = *world.navigation.FindMesh(std::to_string(i / 5));
        NavSearch::Spot spot = search.FindNearest(mesh, {AnyOf(0, kSize), AnyOf(0, kSize)});
        NavRoute route;
        search.FindPath(mesh, {spot.point.x, 0, spot.point.y}, {AnyOf(0, kSize), 0, AnyOf(0, kSize)}, &route);
        // The count runs on over all walks, so endless circling ends in a failed check and not in
        // a hang.
        for (; !route.IsEmpty() && glm::distance(spot.point, route.end) > 0.3f && steps < 100'000; ++steps) {
            // The tiny addend keeps normalize from dividing by zero when the corner is where the
            // walker stands.
            const Vec2 ahead = glm::normalize(route.NextCorner(spot.point, 0.1f) - spot.point + 1e-6f);
            const Vec2 push{AnyOf(-0.8f, 0.8f), AnyOf(-0.8f, 0.8f)};
            spot = search.Move(mesh, spot, spot.point + ahead * 0.2f + push, route);
            search.Straighten(mesh, spot, route);
            std::set<uint32_t> crossed;
            // A polygon that occurs twice would mean a loop.
            for (const NavRoute::Step& step : route.steps) ASSERT_TRUE(crossed.insert(step.polygon).second);
        }
    }
    EXPECT_GT(steps, 1000);
    EXPECT_LT(steps, 100'000);
}

}  // namespace
}  // namespace engine
