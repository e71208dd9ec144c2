/*
 * Tries out single widgets on small screens: buttons, tabs, a scroll list, a sprite switch, a
 * sliding bar and canvases that fit the screen. Most tests build nodes from a template text, call
 * the widget or the click handler of its button, and compare the outcome with a short string or a
 * size. Such strings record events in their order, so one comparison shows what happened, how
 * often and in which sequence. Where time matters, the test moves the clock itself.
 */
#include "core/pool/FGObjectPool.h"
#include "engine/ui/Picture.h"
#include "engine/ui/widget/Button.h"
#include "ui/DialogWorld.h"
#include "ui/screen/GameCanvasAdjust.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGScrollList.h"
#include "ui/widget/FGToggleGroup.h"
#include "ui/widget/FG_GUI_Img_SwitchSource.h"

namespace fg {
namespace {

/// Which taps a button takes as clicks (c) and as double clicks (d), for pauses between them.
std::string TapsOf(const std::vector<float>& pauses, bool wantsDoubleClicks, const std::string& fields = "") {
    DialogWorld ui;
    Node& node = ui.Show("Button use=ui/Button\n    + FGButton " + fields + "\n");
    auto& button = node.GetOrAdd<FGButton>();
    std::string heard;
    button.AddListener(&node, [&] { heard += 'c'; });
    if (wantsDoubleClicks) button.AddListener_DoubleClick({&node, [&] { heard += 'd'; }});
    for (float pause : pauses) {
        // The pause passes before the press, so the first number is the time before the first tap.
        ui.world.clock.Advance(pause);
        size_t before = heard.size();
        node.Get<Button>()->onClick();
        // A press that no listener heard leaves a dash, so the result has a sign for each press.
        if (heard.size() == before) heard += '-';
    }
    return heard;
}

TEST(FGButtonTest, TellsClicksFromDoubleClicksAndTrembling) {
    struct Case {
        std::vector<float> pauses;
        const char* withDouble;
        const char* without;
    };
    // A tap 0.2 seconds after a click makes a double click, and the one after that starts afresh:
    // "cdc". A pause of 0.05 is trembling for a button without double clicks, but a valid double
    // click for one with them. A pause of 0.01 is trembling for both, and the tap 0.15 later still
    // pairs with the first click.
    const Case cases[] = {
        {{0}, "c", "c"},
        {{5, 0.2f, 0.2f}, "cdc", "ccc"},
        {{5, 0.05f}, "cd", "c-"},
        {{5, 0.01f, 0.15f}, "c-d", "c-c"},
        {{5, 0.5f, 0.2f}, "ccd", "ccc"},
        {{5, 0.2f, 0.5f, 0.2f}, "cdcd", "cccc"},
    };
    for (const Case& one : cases) {
        EXPECT_EQ(TapsOf(one.pauses, true), one.withDouble) << testing::PrintToString(one.pauses);
        EXPECT_EQ(TapsOf(one.pauses, false), one.without) << testing::PrintToString(one.pauses);
    }
    const std::vector<float> doubleTapAndSeries{5, 0.2f, 0.5f, 0.2f, 0.2f, 0.2f, 0.2f};
    // In a series the second quick tap is swallowed, but from the third on each counts: the last
    // four taps give "-ccc".
    EXPECT_EQ(TapsOf(doubleTapAndSeries, false, "doubleTap=series"), "c-c-ccc");
}

TEST(Mono_ClickOpenURL, AButtonOpensAPage) {
    UiWorld ui;
    LogCapture log;
    // The url is no address, so the click leaves a line in the log instead of opening a browser.
    Node& button = ui.Show("Link\n    + Button\n    + FGButton sound=\"\"\n    + Mono_ClickOpenURL url=\"no page\"\n");
    ui.Frame();
    button.Get<Button>()->onClick();
    EXPECT_TRUE(log.Has("\"no page\" is no address for the browser"));
}

TEST(FGToggleGroupTest, OneOfSeveralIsChosen) {
    DialogWorld ui;
    Node& row = ui.Show(
        "Tabs size=(600, 90)\n    + RowLayout\n    + FGToggleGroup\n    A use=dialog/Tab\n    B use=dialog/Tab\n");
    auto& group = *row.Get<FGToggleGroup>();
    std::string changes;
    group.AddOnChangeListener(
        Callback<FGToggleButton&>(&row, [&](FGToggleButton& chosen) { changes += chosen.GetNode().Name(); }));
    const auto shown = [&](const char* name) { return row.Find(name)->Get<FGToggleButton>()->IsSelected(); };

    group.SetSelectBtn("A");
    EXPECT_TRUE(shown("A") && !shown("B"));
    // Choosing by code tells no listener, in contrast to the taps below.
    EXPECT_EQ(changes, "");
    for (const char* tapped : {"B", "B", "A"}) row.Find(tapped)->Get<Button>()->onClick();
    EXPECT_TRUE(shown("A") && !shown("B"));
    // The second tap on B changes nothing and isn't reported.
    EXPECT_EQ(changes, "BA");
}

// A list entry that writes to a log when it is refreshed (r) or disposed of (d), followed by its
// order. It takes its node from the pool when it is made, so the template must be known by then.
// The log must outlive it.
struct Cell : ICellRender {
    Cell(int order, std::string& log) : order_(order), log_(log), root_(FGObjectPool::Request("test/Cell")) {
        root_->SetName("Cell" + std::to_string(order));
        // A click makes the list remove the very cell whose listener is running. The list pointer
        // must be set before that.
        ButtonAt(*root_, "").AddListener(this, [this] { list->RemoveCellRender(*this); });
    }
    void Refresh() override { log_ += "r" + std::to_string(order_); }
    int SortOrder() const override { return order_; }
    Node& Root() override { return *root_; }
    void Dispose() override { log_ += "d" + std::to_string(order_); }

    FGScrollList* list = nullptr;

  private:
    int order_;
    std::string& log_;
    Node* root_;
};

TEST(FGScrollListTest, CellsComeFromThePoolAndGoBackThere) {
    DialogWorld ui;
    ui.world.texts["test/Cell"] = "Cell use=ui/Button\n";
    Node& node = ui.Show("List use=ui/ScrollView\n    + FGScrollList\n");
    auto& list = *node.Get<FGScrollList>();
    std::string log;
    for (int order : {5, 1, 3}) {
        auto cell = std::make_unique<Cell>(order, log);
        cell->list = &list;
        list.AddCellRender(std::move(cell));
    }
    list.SortAllCell();
    // Each cell is refreshed once, in the order of adding, and sorting moves the nodes without
    // another refresh.
    EXPECT_EQ(log, "r5r1r3");
    std::string shown;
    for (Node* cell : node.Find("Viewport/Content")->Children()) shown += cell->Name();
    EXPECT_EQ(shown, "Cell1Cell3Cell5");

    Node* middle = node.Find("Viewport/Content/Cell3");
    middle->Get<Button>()->onClick();
    EXPECT_EQ(log, "r5r1r3d3") << "a cell may remove itself";
    ui.Frame();
    // The pool gives out the same node again, which shows that it came back.
    EXPECT_EQ(FGObjectPool::Request("test/Cell"), middle);
    // The listener belonged to the removed cell. Had it stayed on the node, this click would reach
    // a cell that no longer exists.
    middle->Get<Button>()->onClick();
    EXPECT_EQ(log, "r5r1r3d3") << "who had the node before is silent";

    // The list has to go while the log is still there. At the end of the test the log is destroyed
    // before the world, and the remaining cells write to it when they are disposed of.
    node.Destroy();
    ui.Frame();
    EXPECT_EQ(log, "r5r1r3d3d1d5");
}

TEST(SwitchSourceTest, ShowsOneOfItsSprites) {
    DialogWorld ui;
    Node& node = ui.Show("Image\n    + Picture\n    + FG_GUI_Img_SwitchSource sources=(icon/play, icon/pause)\n");
    auto& source = *node.Get<FG_GUI_Img_SwitchSource>();
    const auto shown = [&] { return node.Get<Picture>()->GetSprite()->name; };
    source.SwitchSource_ByIndex(1);
    EXPECT_EQ(shown(), "icon/pause");
    source.SwitchSource_ByName("icon/play");
    EXPECT_EQ(shown(), "icon/play");
    // An index past the end, a negative one and an unknown name leave the sprite as it is.
    source.SwitchSource_ByIndex(2);
    source.SwitchSource_ByIndex(-1);
    source.SwitchSource_ByName("icon/stop");
    EXPECT_EQ(shown(), "icon/play");
}

TEST(MoveShowHideTest, SlidesBetweenItsPlaceAndTheHiddenCoordinate) {
    DialogWorld ui;
    ui.world.clock.SetTimeScale(0);
    Node& panel = ui.Show("Bar anchor=top at=(120, -80)\n    + TweenEffect_MoveShowHide axis=y hidden=200\n");
    auto& effect = *panel.Get<TweenEffect_MoveShowHide>();
    auto& rect = *panel.Get<UiRect>();
    std::string done;
    const auto note = [&](char what) { return Callback<>(&panel, [&done, what] { done += what; }); };

    effect.Initialize();
    // Initialize puts the bar at its hidden place at once. The axis is y, so -80 becomes 200 and
    // the 120 stays.
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(120, 200));
    effect.Show(note('s'));
    ui.Run(0.8f);
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(120, -80));
    effect.Hide(note('h'));
    ui.Run(0.1f);
    effect.Show(note('S'));
    effect.Show(note('!'));
    ui.Run(0.8f);
    // The first Show calls back on arrival. The second finds the bar already on its way in and
    // calls back at once, so "!" comes before "S". The interrupted hide never reports.
    EXPECT_EQ(done, "s!S") << "the hide was overtaken";
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(120, -80));

    effect.Hide();
    ui.Run(0.1f);
    // Ends the running slide as well, or the bar would still be moving after this jump.
    effect.HideWithoutAnimation();
    ui.Run(0.5f);
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(120, 200));
    EXPECT_FALSE(effect.IsShow());
}

TEST(ScreenFitTest, CanvasesAndSafeAreasFollowTheScreen) {
    DialogWorld ui;
    Node& screen = ui.Show(
        "Screen\n    + Canvas\n    + GameCanvasAdjust\n"
        "    Row anchor=fill\n        + RowLayout align=right\n"
        "        Spacer\n            + Mono_GUI_SafeArea_PlaceHolder place=right width=20\n"
        "    Safe anchor=fill\n        + FitRectTransformToSafeArea\n"
        "    Back\n        + FGScaleImgToFitScreen designSize=(1920, 1080)\n");
    auto& canvas = *screen.Get<Canvas>();
    auto& spacer = UiWorld::RectOf(screen, "Row/Spacer");
    // At 3840 pixels the factor is 2, so the 60 pixels kept free are 30 units, and 1920 - 30
    // leaves 1890 for the safe area.
    ui.ui.SetScreen({3840, 2160}, {{0, 0}, {60, 0}});
    EXPECT_EQ(canvas.ScaleFactor(), 2);
    EXPECT_EQ(spacer.Size().x, 40);
    EXPECT_EQ(UiWorld::RectOf(screen, "Safe").Size(), Vec2(1890, 1080));
    ui.ui.SetScreen({2400, 1080});
    EXPECT_EQ(canvas.ScaleFactor(), 1) << "a wide screen shows more at the sides";
    EXPECT_EQ(spacer.Size().x, 20);
    // The width needs 2400 / 1920 = 1.25, and the same factor makes the height 1080 * 1.25 = 1350,
    // more than the screen shows.
    EXPECT_EQ(UiWorld::RectOf(screen, "Back").Size(), Vec2(2400, 1350)) << "it covers the screen and keeps its shape";

    // The progress ends at 1, so 7 counts as 1 and makes the canvas smaller than normal. At 0.84
    // the factor is back at 1.
    GameCanvasAdjust::SetUIScaleProgress(7);
    EXPECT_EQ(GameCanvasAdjust::GetUIScaleProgress(), 1);
    EXPECT_LT(canvas.ScaleFactor(), 1);
    GameCanvasAdjust::SetUIScaleProgress(0.84f);
    EXPECT_NEAR(canvas.ScaleFactor(), 1, 1e-5f);
}

}  // namespace
}  // namespace fg
