/*
 * Compares the screen rectangles of small trees, described as text, with numbers worked out by
 * hand. The screen is 1920 x 1080 unless a test sets another one, with the origin at the bottom
 * left and y growing upwards. Rectangles are read right after a change, without a frame in
 * between, so the layout has to be up to date whenever it is asked.
 */
#include "engine/ui/layout/LayoutGroup.h"

#include "engine/ui/UiWorld.h"

namespace engine {
namespace {

struct Placed {
    const char* path;
    Rect rect;  ///< on the screen
};

void ExpectPlaces(Node& root, std::initializer_list<Placed> places) {
    for (const Placed& place : places) {
        Rect rect = UiWorld::RectOf(root, place.path).ScreenRect();
        SCOPED_TRACE(place.path);
        EXPECT_NEAR(rect.x, place.rect.x, 0.01f);
        EXPECT_NEAR(rect.y, place.rect.y, 0.01f);
        EXPECT_NEAR(rect.width, place.rect.width, 0.01f);
        EXPECT_NEAR(rect.height, place.rect.height, 0.01f);
    }
}

TEST(UiLayout, RectanglesHangOnTheirAnchors) {
    UiWorld ui;
    Node& root = ui.Show(R"(Root anchor=fill
    Center size=(200, 100) at=(10, 20)
    Corner anchor=top-right size=(200, 100) at=(-30, -40)
    Strip anchor=fill-top size=(-100, 80)
        Plain
            Inner anchor=bottom-left size=(10, 10)
    Inset anchor=fill inset=(1, 2, 3, 4)
    Share anchor=(0.25, 0, 0.5, 1) size=(0, 0)
    Turned size=(200, 100) rotation=(0, 0, 90) scale=(2, 1, 1)
)");
    // Center is at 960 + 10 - 100 = 870 and 540 + 20 - 50 = 510. The -100 of Strip is added to its
    // parent's width, which leaves 1820. Turned is 400 x 100 after scaling and 100 x 400 after the
    // quarter turn, still around the middle.
    ExpectPlaces(root, {{"Center", {870, 510, 200, 100}},
                        {"Corner", {1690, 940, 200, 100}},
                        {"Strip", {50, 1000, 1820, 80}},
                        {"Strip/Plain/Inner", {50, 1000, 10, 10}},
                        {"Inset", {1, 2, 1916, 1074}},
                        {"Share", {480, 0, 480, 1080}},
                        {"Turned", {910, 340, 100, 400}}});

    // SetSize takes the real size, while size in the text above is a difference to the parent
    // where the anchors stretch.
    UiWorld::RectOf(root, "Strip").SetSize({600, 50});
    EXPECT_EQ(UiWorld::RectOf(root, "Strip").Size(), Vec2(600, 50));
    UiWorld::RectOf(root, "Center").SetAnchoredX(0);
    ExpectPlaces(root, {{"Center", {860, 510, 200, 100}}});
}

TEST(UiLayout, TheCanvasKeepsItsUnitsOnEveryScreen) {
    UiWorld ui;
    Node& root = ui.Show("Root anchor=fill");
    struct Case {
        IVec2 screen;
        Vec2 units;
    };
    // The smaller of width / 1920 and height / 1080 gives the scale: 1 for the first two, which
    // gain room on one side, and 0.5 for the last, where 960 pixels are 1920 units.
    for (const Case& c : std::initializer_list<Case>{
             {{2400, 1080}, {2400, 1080}}, {{1920, 1440}, {1920, 1440}}, {{960, 540}, {1920, 1080}}}) {
        ui.ui.SetScreen(c.screen);
        EXPECT_EQ(UiWorld::RectOf(root).Size(), c.units);
    }
}

TEST(UiLayout, RowsColumnsAndGridsPlaceTheirChildren) {
    UiWorld ui;
    Node& root = ui.Show(R"(Root anchor=fill
    Row anchor=bottom-left size=(500, 100)
        + RowLayout gap=10 padding=20 align=left
        A size=(50, 30)
        Gone size=(50, 30) active=false
        B size=(50, 60) grow=1
        Free anchor=top-left size=(5, 5) free=true
        C size=(50, 30)
    Column anchor=bottom-left at=(1000, 0) size=(300, auto)
        + ColumnLayout gap=10 stretch=true
        A size=(50, 30)
        B size=(50, 60)
    Grid anchor=bottom-left at=(0, 500) size=(330, auto)
        + GridLayout cell=(100, 50) gap=(10, 5)
        A
        B
        C
        D
)");
    // The row has 500 - 2 * 20 = 460 for three children of 50 and two gaps of 10; the 290 left
    // over go to B, which grows to 340. The grid fits three cells, 3 * 100 + 2 * 10 = 320, so D
    // starts a second row and the height is 2 * 50 + 5.
    ExpectPlaces(root, {{"Row/A", {20, 35, 50, 30}},
                        {"Row/B", {80, 20, 340, 60}},
                        {"Row/C", {430, 35, 50, 30}},
                        {"Row/Free", {0, 95, 5, 5}},
                        {"Column", {1000, 0, 300, 100}},
                        {"Column/A", {1000, 70, 300, 30}},
                        {"Column/B", {1000, 0, 300, 60}},
                        {"Grid", {0, 500, 330, 105}},
                        {"Grid/C", {220, 555, 100, 50}},
                        {"Grid/D", {0, 500, 100, 50}}});

    root.Find("Row/Gone")->SetActive(true);
    root.Find("Column/A")->SetSiblingIndex(1);
    root.Find("Grid/A")->DestroyNow();
    // A fourth child and a third gap take 60 from B, so C stays where it was. The grid has three
    // cells left, which fill one row.
    ExpectPlaces(root, {{"Row/C", {430, 35, 50, 30}},
                        {"Row/B", {140, 20, 280, 60}},
                        {"Column/A", {1000, 0, 300, 30}},
                        {"Grid", {0, 500, 330, 50}},
                        {"Grid/B", {0, 500, 100, 50}}});
}

TEST(UiLayout, TextsSetTheSizeOfWhatHoldsThem) {
    UiWorld ui;
    ui.world.texts["text"] = "Text size=auto\n    + Text fontSize=20";
    Node& list = ui.Show(R"(List anchor=top-left size=(300, auto)
    + ColumnLayout stretch=true
    A use=text text="short"
    B use=text text="short"
)");
    float line = UiWorld::RectOf(list, "A").Size().y;
    EXPECT_GT(line, 20);
    list.Find("A")->Get<Text>()->SetText("a text that is much too long for one line of such a narrow list");
    // The text needs three lines now; the list grows with it, and B moves down to the new lower
    // end.
    EXPECT_EQ(UiWorld::RectOf(list, "A").Size().y, 3 * line);
    EXPECT_EQ(UiWorld::RectOf(list).Size().y, 4 * line);
    EXPECT_EQ(UiWorld::RectOf(list, "B").Corner().y, 0);
}

}  // namespace
}  // namespace engine
