/*
 * Tests how windows and popups open, cover each other, close and vanish. Each test dialog writes
 * what happens to it into one shared list, and the tests compare that list, the canvas orders and
 * what is shown after letting time run.
 */
#include "ui/DialogWorld.h"
#include "ui/dialog/DropInTransitions.h"

namespace fg {
namespace {

// Outside the fixture because dialogs still add to it while they are destroyed, even after a
// test's last check.
std::vector<std::string> events;

class TestDialog : public FGDialog {
  public:
    explicit TestDialog(const std::string& name, const std::string& templateName = "test/Dialog")
        : FGDialog(templateName), name_(name) {
        // There is no root when the template is missing. The name is what paths such as
        // "A/Core/CloseBtn" start with.
        if (GoRoot()) GoRoot()->SetName(name);
        OnClick("Core/CloseBtn", &TestDialog::Close);
    }
    ~TestDialog() override { Note("gone"); }
    void OnOpen() override {
        Note("open");
        if (closesInOnOpen) Close();
    }
    // The wording tells whether the dialog was still active when it was told to close.
    void OnClose() override { Note(GoRoot()->IsActive() ? "close" : "close, hidden"); }

    using FGDialog::Close;
    bool closesInOnOpen = false;

  private:
    void Note(const std::string& what) { events.push_back(name_ + " " + what); }
    std::string name_;
};

class DialogTest : public testing::Test {
  protected:
    DialogTest() {
        // Drops what the dialogs of the test before have noted in their destructors.
        events.clear();
        ui.world.texts["test/Dialog"] = "Dialog use=dialog/Window\n";
    }

    Ref<TestDialog> Open(const std::string& name, DialogStyle style = {}) {
        auto dialog = std::make_unique<TestDialog>(name);
        // Taken before the move, after which the pointer here is empty.
        Ref<TestDialog> opened = dialog.get();
        ui.dialogs.OpenWindow(std::move(dialog), std::move(style));
        return opened;
    }
    Ref<TestDialog> OpenPopup(const std::string& name) {
        auto dialog = std::make_unique<TestDialog>(name);
        Ref<TestDialog> opened = dialog.get();
        ui.dialogs.OpenPopup(std::move(dialog));
        return opened;
    }
    int OrderOf(const std::string& name) { return ui.scenes.Find(name)->Get<Canvas>()->Order(); }
    static std::vector<std::string> TakeEvents() { return std::exchange(events, {}); }

    using Events = std::vector<std::string>;
    DialogWorld ui;
};

// Being covered brings no "close", but coming back brings a second "open". Orders start at 31 and
// do so again once no window is left.
TEST_F(DialogTest, WindowsCoverEachOtherAndComeBack) {
    Open("A");
    ui.Run(0.16f);
    Open("B");
    EXPECT_EQ(OrderOf("A"), 31);
    EXPECT_EQ(OrderOf("B"), 32);
    EXPECT_TRUE(ui.IsShown("A")) << "while it shrinks away";
    ui.Run(0.16f);
    EXPECT_FALSE(ui.IsShown("A"));
    EXPECT_EQ(TakeEvents(), (Events{"A open", "B open"}));

    ui.TapNode("B/Core/CloseBtn");
    EXPECT_EQ(TakeEvents(), (Events{"B close", "A open", "B gone"}));
    EXPECT_TRUE(ui.IsShown("A"));
    EXPECT_FALSE(ui.scenes.Find("B"));

    EXPECT_TRUE(ui.dialogs.HasOpenDialog());
    ui.TapNode("A/Core/CloseBtn");
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
    Open("C");
    EXPECT_EQ(OrderOf("C"), 31);
}

// The third popup gets 53 although the first is gone, for the second still holds 52. A window
// opened after popups stays below them at 31.
TEST_F(DialogTest, PopupsLieAboveAllWindowsAndCloseEachForItself) {
    Ref<TestDialog> first = OpenPopup("First");
    OpenPopup("Second");
    Open("Window");
    EXPECT_EQ(OrderOf("First"), 51);
    EXPECT_EQ(OrderOf("Second"), 52);
    EXPECT_EQ(OrderOf("Window"), 31);
    first->Close();
    ui.Run(0.16f);
    OpenPopup("Third");
    EXPECT_EQ(OrderOf("Third"), 53);
    EXPECT_TRUE(ui.IsShown("Window"));
}

// Closes B a second time and taps its button while it is still shrinking; one "B close" must be
// all that comes of it.
TEST_F(DialogTest, AClosingDialogTakesNoMoreTouchesAndClosesOnce) {
    Open("A");
    ui.Run(0.16f);
    Ref<TestDialog> b = Open("B");
    ui.Run(0.16f);
    TakeEvents();
    b->Close();
    ui.Frame();
    b->Close();
    ui.TapNode("B/Core/CloseBtn");
    ui.Run(0.3f);
    EXPECT_EQ(TakeEvents(), (Events{"B close", "A open", "B gone"}));
}

// B goes without a transition while A has only begun to shrink, so A must return to its full scale
// of 1.
TEST_F(DialogTest, AWindowThatIsShownAgainAtOnceStays) {
    Open("A");
    Ref<TestDialog> b = Open("B", {.useTransition = false});
    b->Close();
    ui.Run(0.5f);
    EXPECT_TRUE(ui.IsShown("A"));
    EXPECT_EQ(ui.scenes.Find("A/Core")->LocalScale(), Vec3(1));
    ui.TapNode("A/Core/CloseBtn");
    EXPECT_FALSE(ui.dialogs.HasOpenDialog()) << "and it can be used";
}

TEST_F(DialogTest, AMissingTemplateChangesNothing) {
    Open("A");
    LogCapture log;
    ui.dialogs.OpenWindow(std::make_unique<TestDialog>("B", "no/Such"));
    ui.dialogs.OpenPopup(std::make_unique<TestDialog>("C", "no/Such"));
    ui.Run(0.2f);
    EXPECT_TRUE(log.Has("no/Such"));
    EXPECT_TRUE(ui.IsShown("A"));
    ui.TapNode("A/Core/CloseBtn");
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
    // The name is read only when the check fails; with an empty list there would be no first root
    // to read.
    EXPECT_TRUE(ui.scenes.Roots().empty()) << ui.scenes.Roots()[0]->Name();
}

// B closes beneath C, so closing C leads straight to A. A hears "open" although it was never
// hidden.
TEST_F(DialogTest, WhatClosesUnderAnotherWindowIsSkipped) {
    Open("A", {.hideWhenCovered = false});
    Ref<TestDialog> b = Open("B", {.hideWhenCovered = false});
    Ref<TestDialog> c = Open("C");
    ui.Run(0.16f);
    EXPECT_TRUE(ui.IsShown("A"));
    b->Close();
    ui.Run(0.16f);
    TakeEvents();
    c->Close();
    ui.Run(0.16f);
    EXPECT_EQ(TakeEvents(), (Events{"C close", "A open", "C gone"}));
}

// While it is set aside, the window doesn't count as open.
TEST_F(DialogTest, AWindowStepsAsideWhileThePlayerPicksSomething) {
    Open("A");
    ui.Run(0.16f);
    ui.dialogs.HideCurrentToStack();
    ui.Run(0.16f);
    EXPECT_FALSE(ui.IsShown("A"));
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
    ui.dialogs.PopAndShow();
    EXPECT_TRUE(ui.IsShown("A"));
    EXPECT_TRUE(ui.dialogs.HasOpenDialog());
}

// With a time scale of 0 the transitions must still run: Core starts more than 900 above its place
// and has arrived after 0.7 seconds.
TEST_F(DialogTest, OpensAndClosesInAPause) {
    ui.world.clock.SetTimeScale(0);
    Ref<TestDialog> a = Open("A");
    auto dropIn = std::make_unique<DropInCoreTransition>();
    Ref<TestDialog> b = Open("B", {.transition = std::move(dropIn)});
    ui.Frame();
    EXPECT_GT(UiWorld::RectOf(*ui.scenes.Find("B"), "Core").AnchoredPosition().y, 900);
    ui.Run(0.7f);
    EXPECT_EQ(UiWorld::RectOf(*ui.scenes.Find("B"), "Core").AnchoredPosition().y, 0);
    b->Close();
    ui.Run(0.7f);
    a->Close();
    ui.Run(0.2f);
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
}

// Goes back three times for two dialogs; the last has no effect. A gets no second "open", as a
// popup doesn't cover it.
TEST_F(DialogTest, TheBackKeyClosesTheTopmost) {
    Open("A");
    OpenPopup("B");
    ui.Run(0.16f);
    TakeEvents();
    for (int i = 0; i < 3; ++i) {
        ui.dialogs.GoBack();
        ui.Run(0.16f);
    }
    EXPECT_EQ(TakeEvents(), (Events{"B close", "B gone", "A close", "A gone"}));
}

// Close() from within OnOpen is ignored, so neither "close" nor "gone" follows.
TEST_F(DialogTest, OneThatClosesWhileItOpensStaysOpen) {
    auto dialog = std::make_unique<TestDialog>("A");
    dialog->closesInOnOpen = true;
    ui.dialogs.OpenPopup(std::move(dialog));
    ui.Run(0.2f);
    EXPECT_EQ(TakeEvents(), (Events{"A open"}));
}

// Loading a scene destroys the dialogs without OnClose, hence "gone" without "close". The order of
// popups starts at 51 again.
TEST_F(DialogTest, NothingIsLeftWhenTheSceneEnds) {
    Open("A");
    OpenPopup("B");
    ui.world.texts["scenes/Next"] = "Next\n    Thing\n";
    ui.scenes.Load("Next");
    ui.Frame();
    EXPECT_EQ(TakeEvents(), (Events{"A open", "B open", "A gone", "B gone"}));
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
    OpenPopup("C");
    EXPECT_EQ(OrderOf("C"), 51);
}

}  // namespace
}  // namespace fg
