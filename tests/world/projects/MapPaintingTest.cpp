/*
 * Marks one thing at a time on a fresh painting of bare land and reads one pixel to see whether it
 * took on the given colour. Homebases and the portal must be marked, an ordinary house must not.
 */
#include "world/projects/MapPainting.h"

#include "data/meta/tables/ActorConfigTable.h"
#include "ui/DialogWorld.h"

namespace fg {
namespace {

TEST(MapPainting, MarksInTheColourOfItsSideWhatIsDefendedAndWhereGoblinsComeFrom) {
    const ActorConfigTable tables;
    const DialogWorld ui;
    MapTileGrid grid;
    grid.FillWithLand({50, 50});
    constexpr int kAboveSymbol = 21;  // pixels, still inside the mark
    for (const auto& [thing, isMarked] : {std::pair{"Homebase_Defence_Lv2", true},
                                          {"Homebase_TD_Lv1", true},
                                          {"Goblin_Portal", true},
                                          {"House_Lv1", false}}) {
        MapPainting painting(grid, MapMode::Defence);
        painting.Mark(thing, {30, 10}, Color(0, 1, 0, 1));
        // A tile is 10 pixels wide here, so tile (30, 10) lies at pixel (300, 100).
        const uint8_t* pixel = painting.Picture().At(300, 100 + kAboveSymbol);
        EXPECT_EQ(pixel[1] > 200 && pixel[0] == 0, isMarked) << thing;
    }
}

}  // namespace
}  // namespace fg
