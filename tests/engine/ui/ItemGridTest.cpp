/*
 * Scrolls and shrinks a grid of a thousand items and records which ones the provider is asked for,
 * to show that cells exist for the visible part and serve other items later.
 */
#include "engine/ui/layout/ItemGrid.h"

#include "engine/ui/UiWorld.h"

namespace engine {
namespace {

TEST(UiItemGrid, OnlyCellsInSightExistAndAreUsedAgain) {
    UiWorld ui;
    ui.world.texts["item"] = "Item\n    + Picture";
    // Four cells and three gaps fill the width: 4 * 100 + 3 * 10 = 430. Rows start at 0, 110 and
    // 220, so the height of 300 cuts the third.
    Node& node = ui.Show("Grid use=ui/ItemGrid size=(430, 300) item=item cell=(100, 100) gap=(10, 10)");
    ItemGrid& grid = *node.Get<ItemGrid>();
    std::map<int, int> asked;
    grid.SetProvider(Callback<int, Node&>::Unowned([&](int index, Node&) { ++asked[index]; }));
    grid.SetCount(1000);
    const std::vector<Node*>& cells = node.Find("Viewport/Content")->Children();
    EXPECT_EQ(asked.size(), 12u) << "three rows of four";
    EXPECT_EQ(UiWorld::RectOf(*grid.Shown(5)).ScreenRect().x, 960 - 215 + 110);

    node.Get<ScrollView>()->SetPosition({0, 0});
    ui.Frame();
    EXPECT_TRUE(grid.Shown(999));
    EXPECT_FALSE(grid.Shown(5));
    // A view of 300 can touch four rows at most, and 4 * 4 = 16.
    EXPECT_LE(cells.size(), 16u);

    asked.clear();
    grid.SetCount(2, true);
    ui.Frame();
    EXPECT_EQ(asked, (std::map<int, int>{{0, 1}, {1, 1}}));
    int shown = 0;
    for (const Node* cell : cells) shown += cell->IsActive();
    EXPECT_EQ(shown, 2);
}

}  // namespace
}  // namespace engine
