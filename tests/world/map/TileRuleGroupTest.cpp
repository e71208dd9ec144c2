/*
 * Checks how the rules turn what a tile is into the shape and rotation it shows. A PaintedMap lays
 * ground block by block from rows of letters and runs the rules once; tests then read a block, or
 * repaint it and run the rules again. Both callbacks of the rules count into one number, which
 * shows how much a run decided.
 */
#include "world/map/TileRuleGroup.h"

#include "engine/base/Random.h"

namespace fg {
namespace {

/// Ground where each letter is a block: '.' land, '~' water, '^' hill; the first row has the highest y.
struct PaintedMap {
    Random random{3};
    MapTileGrid grid;
    MapBlockGrid blocks{grid};
    int changes = 0;
    // The callbacks hold this and the rules use the grid, so both must be declared above, and a
    // PaintedMap mustn't be copied or moved.
    TileRuleGroup rules{grid, {[this](const GridRect&) { ++changes; }, [this](const GridRect&) { ++changes; }}};

    explicit PaintedMap(const std::vector<std::string>& rows) {
        IVec2 size(static_cast<int>(rows[0].size()), static_cast<int>(rows.size()));
        grid.FillWithLand(size * MapBlockGrid::kBlock);
        for (int y = 0; y < size.y; ++y) {
            // Turns the rows upside down: of three rows, row 0 is painted at y 2.
            for (int x = 0; x < size.x; ++x) Paint({x, size.y - 1 - y}, rows[y][x]);
        }
        rules.RunAll();
    }
    void Paint(IVec2 block, char kind) {
        // The -1 wipes the shape chosen earlier, so a repainted block is decided afresh. Both
        // layers are written, so painting '.' over a hill removes it.
        blocks.CopyBottomToBlock(block, {kind == '~' ? BottomLogic::kWater : BottomLogic::kLand, -1});
        blocks.CopyTopToBlock(block, {kind == '^' ? TopLogic::kHill : TopLogic::kNothing, -1});
    }
    const TileInfo& At(int x, int y) { return *blocks.TryGetBlockTile({x, y}); }
};

TEST(TileRuleGroup, HillsFitTogether) {
    struct Case {
        std::vector<std::string> map;
        IVec2 block;
        int shape, turn;
    };
    using namespace TopDisplay;
    // A hill of 3 x 3 blocks from (1, 1) to (3, 3). As y grows upwards, (1, 1) is its lower left
    // corner, (2, 1) its lower side and (1, 2) its left side.
    const std::vector<std::string> square = {".....", ".^^^.", ".^^^.", ".^^^.", "....."};
    for (const Case& each : std::vector<Case>{{{"...", ".^^", "..."}, {1, 1}, kHillEnd, 0},
                                              {{"...", "^^.", "..."}, {1, 1}, kHillEnd, 180},
                                              {{".^.", ".^.", ".^."}, {1, 1}, kHillStraight, 90},
                                              {square, {1, 1}, kHillCorner, -90},
                                              {square, {2, 1}, kHillSide, 180},
                                              {square, {1, 2}, kHillSide, -90},
                                              {{"^^.", "^^^", "^^^"}, {1, 1}, kHillInnerCorner, 0}}) {
        PaintedMap map(each.map);
        const TileLayer& top = map.At(each.block.x, each.block.y).top;
        EXPECT_EQ(top.displayType, each.shape) << each.map[0] << "/" << each.map[1];
        EXPECT_EQ(top.displayRotation, each.turn) << each.map[0] << "/" << each.map[1];
    }
    EXPECT_EQ(PaintedMap(square).At(2, 2).top.displayType, kHillInside);
}

TEST(TileRuleGroup, AHillTurnsWhenItsNeighbourMoves) {
    // The middle hill first joins the one on its left, which gives it a turn of 180.
    PaintedMap map({"...", "^^.", "..."});
    map.Paint({0, 1}, '.');
    map.Paint({2, 1}, '^');
    map.rules.RunAll();
    // This block wasn't painted again; its turn goes from 180 to 0 because its neighbours changed.
    EXPECT_EQ(map.At(1, 1).top.displayType, TopDisplay::kHillEnd);
    EXPECT_EQ(map.At(1, 1).top.displayRotation, 0);
    EXPECT_EQ(map.At(0, 1).top, TileLayer());
}

TEST(TileRuleGroup, DecidesOnlyWhatChanged) {
    PaintedMap map({".....", ".....", "..~..", ".....", "..^.."});
    EXPECT_EQ(map.At(2, 2).bottom.displayType, BottomDisplay::kWater);
    EXPECT_EQ(map.At(1, 2).bottom.displayType, BottomDisplay::kShore);
    // Block (1, 1) touches the water at (2, 2) by a corner and nothing else.
    EXPECT_EQ(map.At(1, 1).bottom.displayType, BottomDisplay::kMeadow) << "diagonal neighbours are no shore";
    EXPECT_EQ(map.At(0, 1).bottom.displayType, BottomDisplay::kShore) << "the map's edge is one";

    // The constructor's run has counted already, so the count starts anew; a run over decided
    // ground must report nothing.
    map.changes = 0;
    map.rules.RunAll();
    EXPECT_EQ(map.changes, 0);
    TileInfo& tile = *map.grid.TryGetTile(4, 4);
    // Marking the layer as undecided is what makes the rules look at this tile again. One tile
    // gives one call.
    tile.top = {TopLogic::kTree, TopDisplay::kUndecided};
    map.rules.RunAll();
    EXPECT_EQ(map.changes, 1);
    EXPECT_EQ(tile.top.displayType, TopDisplay::kTree);
}

}  // namespace
}  // namespace fg
