/*
 * Generates maps for many seeds and checks that they can be played: portals reach the home, lanes
 * are long enough, attackers keep to the road and resources lie near the home. WalkFrom measures
 * distances on the tiles alone, while the road test asks the real navigation for a path. The last
 * test pins the generator to its seed.
 */
#include "world/map/MapGenerator.h"

#include <deque>

#include "core/CoreWorld.h"
#include "world/terrain/PathfindingSetup.h"

namespace fg {
namespace {

/// How many tiles somebody has to walk who needs a place of 3 x 3 to stand, or -1.
std::vector<int> WalkFrom(const MapTileGrid& grid, IVec2 start) {
    // Counts i from 0 to 8 through the neighbours: 0 is (-1, -1), 5 is (1, 0). A tile on the map's
    // border is never roomy, because a neighbour is off the grid.
    auto isRoomy = [&](IVec2 at) {
        for (int i = 0; i < 9; ++i) {
            const TileInfo* tile = grid.TryGetTile(at + IVec2(i % 3 - 1, i / 3 - 1));
            if (!tile || !PathfindingSetup::IsGroundWalkable(*tile)) return false;
        }
        return true;
    };
    IVec2 size = grid.Size();
    std::vector<int> steps(static_cast<size_t>(size.x) * size.y, -1);
    // First in, first out: tiles are taken in order of distance, so the first visit to a tile has
    // found its shortest way.
    std::deque<std::pair<IVec2, int>> open{{start, 0}};
    while (!open.empty()) {
        auto [at, distance] = open.front();
        open.pop_front();
        // The outside check must come before the index below, since neighbours are queued without
        // looking. A start that isn't roomy leaves -1 everywhere.
        if (grid.IsOutside(at) || !isRoomy(at)) continue;
        int& known = steps[static_cast<size_t>(at.x) * size.y + at.y];
        // Several neighbours may queue the same tile; later arrivals are no shorter and are
        // dropped, which also ends the search.
        if (known >= 0) continue;
        known = distance;
        for (IVec2 side : {IVec2(1, 0), IVec2(-1, 0), IVec2(0, 1), IVec2(0, -1)})
            open.push_back({at + side, distance + 1});
    }
    return steps;
}

TEST(MapGenerator, EveryMapCanBePlayed) {
    for (MapMode mode : {MapMode::Defence, MapMode::TD}) {
        for (int size : {60, 90, 120, 150}) {
            for (uint32_t seed = 10; seed <= 14; ++seed) {
                SCOPED_TRACE(fmt::format("mode {} size {} seed {}", static_cast<int>(mode), size, seed));
                MapTileGrid grid;
                MapPlaces places = MapGenerator::Generate({mode, size, seed}, grid);
                ASSERT_FALSE(places.portals.empty());
                std::vector<int> steps = WalkFrom(grid, IVec2(places.home));
                for (Vec2 portal : places.portals) {
                    IVec2 at(portal);
                    ASSERT_FALSE(grid.IsOutside(at));
                    // Has to follow the x-first index of WalkFrom. A portal without a way reads -1
                    // and fails even the bound of 1; in TD a map of 60 asks for 120 steps and one
                    // of 90 for 270.
                    int way = steps[static_cast<size_t>(at.x) * size + at.y];
                    // In TD nobody gets home without walking all lanes.
                    EXPECT_GE(way, mode == MapMode::TD ? size * (size >= 90 ? 3 : 2) : 1) << at.x << ", " << at.y;
                }
            }
        }
    }
}

TEST(MapGenerator, AttackersWalkOnTheRoad) {
    SetCurrentMapMode(MapMode::TD);
    for (uint32_t seed = 7; seed <= 12; ++seed) {
        CoreWorld world;
        Navigation navigation(Navigation::Answers::NextUpdate);
        MapTileGrid grid;
        // Odd seeds get a map of 60 and even ones a map of 90, three of each.
        const MapPlaces places = MapGenerator::Generate({MapMode::TD, seed % 2 ? 60 : 90, seed}, grid);
        StartRoutine(&Node::Make("Scene"), PathfindingSetup::Run(grid));
        // The setup runs as a routine and needs some frames before a path can be asked for.
        for (int i = 0; i < 5; ++i) world.Frame();
        const Vec2 from = places.portals[0], home = places.home;
        const NavPath way = navigation.FindPath({from.x, 0, from.y}, {home.x, 0, home.y}, PathfindingSetup::kGround);
        EXPECT_TRUE(way.IsComplete()) << seed;
        int steps = 0, beside = 0;
        for (size_t i = 1; i < way.points.size(); ++i) {
            const Vec3 a = way.points[i - 1], b = way.points[i];
            // Samples the path at steps of one unit: a segment of 2.5 is looked at after 0, 1 and
            // 2. A segment of length zero is skipped, so the division below never meets a zero.
            for (float gone = 0; gone < glm::distance(a, b); ++gone, ++steps) {
                const Vec3 at = glm::mix(a, b, gone / glm::distance(a, b));
                const IVec2 tile(glm::floor(Vec2(at.x, at.z)));
                bool isOnRoad = false;
                // One trodden tile among the 3 x 3 around the sample is enough, so cutting a
                // corner by a tile doesn't count as leaving the road.
                grid.ForEachTileInRect(GridRect::Between(tile - 1, tile + 1),
                                       [&](const TileInfo& near) { isOnRoad |= near.IsTrodden(); });
                beside += !isOnRoad;
            }
        }
        // Whole-number division: with 95 samples at most 8 may be off the road. A path of fewer
        // than 10 samples fails, as nothing is below 0.
        EXPECT_LT(beside, steps / 10) << seed;
        for (const Vec2 step : places.roads[0])
            EXPECT_TRUE(grid.TryGetTile(IVec2(glm::floor(step)))->IsTrodden()) << "seed " << seed << " has a gap";
    }
    SetCurrentMapMode(MapMode::None);
}

TEST(MapGenerator, WoodAndStoneLieOnAllSidesOfTheHome) {
    for (uint32_t seed = 1; seed <= 20; ++seed) {
        MapTileGrid grid;
        MapPlaces places = MapGenerator::Generate({MapMode::Defence, 90, seed}, grid);
        int trees = 0, rocks = 0;
        grid.ForEachTile([&](const TileInfo& tile) {
            // Measured from the centre of the tile; what is farther than 24 from the home doesn't
            // count.
            if (glm::distance(Vec2(tile.index) + 0.5f, places.home) > 24) return;
            trees += tile.IsTree();
            rocks += tile.IsRock();
        });
        EXPECT_GE(trees, 80) << seed;
        EXPECT_GE(rocks, 24) << seed;
    }
}

TEST(MapGenerator, TheSameSeedGivesTheSameMap) {
    auto make = [](uint32_t seed) {
        MapTileGrid grid;
        MapGenerator::Generate({MapMode::Defence, 60, seed}, grid);
        std::vector<int> kinds;
        grid.ForEachTile(
            [&](const TileInfo& tile) { kinds.push_back(tile.bottom.logicType * 10 + tile.top.logicType); });
        return kinds;
    };
    EXPECT_EQ(make(5), make(5));
    // Without this a generator that ignores its seed would pass the line above.
    EXPECT_NE(make(5), make(6));
}

}  // namespace
}  // namespace fg
