/*
 * Checks the tile grid and what is built on it: whole blocks, merging of marked tiles into
 * rectangles, the tiles a turned building covers, and the search for free land. Expected lists are
 * compared with their order, so a change in the order of visits fails here even when the same
 * tiles are found.
 */
#include "world/map/BuildFootprint.h"
#include "world/map/GridRegionSearch.h"
#include "world/map/MapTileGrid.h"
#include "world/map/NearestFreeTileFinder.h"

namespace fg {
namespace {

using Cells = std::vector<IVec2>;

TEST(MapTileGrid, KnowsItsTilesAndNoOthers) {
    MapTileGrid grid;
    grid.FillWithLand({2, 3});
    for (IVec2 outside : Cells{{-1, 0}, {0, -1}, {2, 0}, {0, 3}}) EXPECT_EQ(grid.TryGetTile(outside), nullptr);
    ASSERT_NE(grid.TryGetTile(1, 2), nullptr);

    Cells order;
    grid.ForEachTile([&](const TileInfo& tile) { order.push_back(tile.index); });
    // x is the outer loop and y the inner one.
    EXPECT_EQ(order, (Cells{{0, 0}, {0, 1}, {0, 2}, {1, 0}, {1, 1}, {1, 2}}));

    // Reset gives the grid its size but no tiles. A tile exists once it is added, so a lookup
    // inside the bounds can give null too.
    grid.Reset({4, 4});
    grid.Add({1, 1});
    EXPECT_EQ(grid.TryGetTile(2, 2), nullptr) << "no file supplied it";
    EXPECT_EQ(grid.Add({4, 0}), nullptr);
}

TEST(MapBlockGrid, PaintsWholeBlocks) {
    MapTileGrid grid;
    grid.FillWithLand({61, 61});
    MapBlockGrid blocks(grid);
    int count = 0;
    blocks.ForEachBlock([&](IVec2, const TileInfo&) { ++count; });
    // 61 / 3 leaves 20 whole blocks a side, hence 20 * 20.
    EXPECT_EQ(count, 400) << "what is left beyond the last whole block belongs to none";

    blocks.CopyBottomToBlock({2, 3}, {.logicType = BottomLogic::kWater});
    // Block (2, 3) begins at tile (6, 9), three tiles for each step.
    GridRect water{6, 9, 3, 3};
    grid.ForEachTile([&](const TileInfo& tile) { EXPECT_EQ(tile.IsWater(), water.Contains(tile.index)); });
}

TEST(GridRegionSearch, GrowsToTheRightFirst) {
    auto search = [](const std::vector<std::string>& rows) {
        // The last corner belongs to the searched area, hence the -1.
        IVec2 last(static_cast<int>(rows[0].size()) - 1, static_cast<int>(rows.size()) - 1);
        return GridRegionSearch::Search(IVec2(0), last, [&](IVec2 at) { return rows[at.y][at.x] == '#'; });
    };
    using Rects = std::vector<GridRect>;
    EXPECT_EQ(search({"###", "###"}), (Rects{{0, 0, 3, 2}}));
    EXPECT_EQ(search({"##", "#."}), (Rects{{0, 0, 2, 1}, {0, 1, 1, 1}}));
    // From (0, 0) the gap stops growth to the right, so the rectangle grows to the next row. (2,
    // 0) does the same, and (1, 1) is left over.
    EXPECT_EQ(search({"#.#", "###"}), (Rects{{0, 0, 1, 2}, {2, 0, 1, 2}, {1, 1, 1, 1}}));
    EXPECT_EQ(search({"..."}), Rects());
}

TEST(BuildFootprint, TurnsAroundItsTile) {
    MapTileGrid grid;
    grid.FillWithLand({20, 20});
    auto covered = [&](IVec2 size, Vec3 position, float yaw) {
        Cells cells;
        BuildFootprint::ForEachMapTile(grid, size, position, yaw,
                                       [&](IVec2, IVec2 index, TileInfo&) { cells.push_back(index); });
        return cells;
    };
    // Lies within tile (10, 10); where in the tile doesn't matter.
    Vec3 tile(10.9f, 0, 10.1f);
    EXPECT_EQ(covered({1, 1}, {4.9f, 0, 7.2f}, 33), (Cells{{4, 7}}));
    EXPECT_EQ(covered({3, 1}, tile, 0), (Cells{{9, 10}, {10, 10}, {11, 10}}));
    // A quarter turn takes the offset (-1, 0) to (0, 1), so the row now runs from y 11 down to 9.
    EXPECT_EQ(covered({3, 1}, tile, 90), (Cells{{10, 11}, {10, 10}, {10, 9}}));
    EXPECT_EQ(covered({2, 2}, tile, 90), (Cells{{10, 10}, {11, 10}, {10, 9}, {11, 9}}));
    EXPECT_EQ(covered({2, 2}, {0.5f, 0, 0.5f}, 180), (Cells{{0, 0}})) << "the rest lies outside the map";
    // The largest size there is must be cut to the map's 20 * 20 tiles without overflowing on the
    // way.
    EXPECT_EQ(covered(IVec2(std::numeric_limits<int>::max()), {0.5f, 0, 19.5f}, 90).size(), 400u);
}

TEST(NearestFreeTileFinder, FindsFreeLandNearestFirst) {
    MapTileGrid grid;
    grid.FillWithLand({9, 9});
    auto find = [&](int count) { return NearestFreeTileFinder::FindNearestFreeTiles(grid, {4, 4}, count); };
    EXPECT_EQ(find(5), (Cells{{4, 4}, {3, 4}, {5, 4}, {4, 3}, {4, 5}}));
    // The start is given even when nothing is asked for.
    EXPECT_EQ(find(0), (Cells{{4, 4}}));
    for (IVec2 side : Cells{{3, 4}, {5, 4}, {4, 3}}) grid.TryGetTile(side)->bottom.logicType = BottomLogic::kWater;
    // The search spreads from tile to tile and water stops it: (3, 3) is as near in a straight
    // line, but (3, 5) is reached first, through (4, 5).
    EXPECT_EQ(find(3), (Cells{{4, 4}, {4, 5}, {3, 5}}));
    // 81 tiles less the three of water; asking for more than there is ends with what there is.
    EXPECT_EQ(find(1000).size(), 78u);
}

}  // namespace
}  // namespace fg
