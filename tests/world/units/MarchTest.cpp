#include <gtest/gtest.h>

#include "core/CoreWorld.h"
#include "world/map/MapGenerator.h"
#include "world/terrain/PathfindingSetup.h"

namespace fg {
namespace {

/// Of 100 walkers who begin somewhere round a portal, how many get to the home base.
int CountArrivals(Navigation& navigation, Vec2 portal, Vec2 home, float seconds) {
    constexpr float kStep = 0.05f, kCrowd = 9;
    const NavMesh* land = navigation.FindMesh(PathfindingSetup::kGround);
    NavCrowd& crowd = navigation.Crowd();
    Random& random = Random::Get();
    std::vector<int> walkers;
    for (int i = 0; i < 100; ++i) {
        const Vec2 start = portal + Vec2(random.Range(-2.0f, 2.0f), random.Range(-2.0f, 2.0f));
        walkers.push_back(crowd.Add({.maxSpeed = random.Range(3.0f, 4.0f), .radius = 0.55f}, land, start));
        crowd.Go(walkers.back(), home);
    }
    for (float past = 0; past < seconds; past += kStep) navigation.Update(kStep, kStep);
    const auto arrived = std::count_if(walkers.begin(), walkers.end(), [&](int walker) {
        return glm::distance(crowd.At(walker).position, home) < kCrowd;
    });
    for (int walker : walkers) crowd.Remove(walker);
    return static_cast<int>(arrived);
}

TEST(March, NearlyEverybodyArrives) {
    const struct {
        MapPlan plan;
        float seconds;
    } maps[] = {{{.size = 60, .seed = 9}, 25},
                {{.size = 90, .seed = 4, .lakes = 0.8f, .hills = 0.8f, .woods = 0.8f}, 35},
                {{.mode = MapMode::TD, .size = 60, .seed = 3}, 75}};
    CoreWorld world;
    Navigation navigation(Navigation::Answers::NextUpdate);
    for (const auto& [plan, seconds] : maps) {
        MapTileGrid grid;
        const MapPlaces places = MapGenerator::Generate(plan, grid);
        StartRoutine(&Node::Make("Scene"), PathfindingSetup::Run(grid));
        for (int i = 0; i < 6; ++i) world.Frame();
        for (size_t start = 1; start <= 9; ++start)
            EXPECT_GE(CountArrivals(navigation, places.portals[start % places.portals.size()], places.home, seconds),
                      95)
                << "map " << plan.seed << ", start " << start;
    }
}

}  // namespace
}  // namespace fg
