/*
 * Plays the show and hide animations of whole screens and compares the heights of their parts at
 * chosen moments. Each test builds a small screen, puts a tween on it and lets frames pass. A part
 * is at rest when its height is that of its template again, mostly 0. A counter tells whether the
 * callback of a hide came, and how often.
 */
#include "ui/DialogWorld.h"
#include "ui/screen/ScreenTweens.h"

namespace fg {
namespace {

class ScreenTweensTest : public testing::Test {
  protected:
    float HeightOf(const char* path) { return UiWorld::RectOf(*screen, path).AnchoredPosition().y; }
    Callback<> Note() {
        return {screen, [this] { ++doneCount; }};
    }
    // Has to come before HeightOf and Note, which both use the screen it sets.
    void Show(const std::string& screenText) { screen = &ui.Show(screenText); }

    DialogWorld ui;
    Node* screen = nullptr;
    int doneCount = 0;
};

TEST_F(ScreenTweensTest, TwoColumnsComeAndGoUntouched) {
    Show("Setup\n    Left\n        Wrap size=100\n    Right\n        Wrap size=100\n");
    PairedSlideTween tween(*screen);
    ui.Run(0.3f);
    EXPECT_GT(HeightOf("Left/Wrap"), 500);
    EXPECT_TRUE(ui.dialogs.HasOpenDialog()) << "touches are blocked";
    ui.Run(0.8f);
    EXPECT_EQ(HeightOf("Left/Wrap"), 0);
    EXPECT_EQ(HeightOf("Right/Wrap"), 0);
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
    tween.PlayHide(Note());
    ui.Run(1.1f);
    EXPECT_EQ(HeightOf("Left/Wrap"), 1200);
    // The column is already out of sight, but the callback follows a little later.
    EXPECT_EQ(doneCount, 0);
    ui.Run(0.25f);
    EXPECT_EQ(doneCount, 1);
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
}

TEST_F(ScreenTweensTest, TheMainMenuComesBackToItsPlace) {
    Show(
        "Menu\n    Logo\n    Group_Right\n        Wrap size=100\n"
        "    Group_Bottom\n        Safe\n            Static\n            Wrap at=(30, 44)\n");
    MainMenuPanelTween tween(*screen);
    for (int i = 1; i <= 2; ++i) {
        ui.Run(1.8f);
        EXPECT_EQ(HeightOf("Group_Right/Wrap"), 0);
        // The panel returns to the 44 of its template rather than to 0, also in the second round,
        // so hiding doesn't shift its place.
        EXPECT_EQ(HeightOf("Group_Bottom/Safe/Wrap"), 44);
        tween.PlayHide(Note());
        ui.Run(0.8f);
        EXPECT_EQ(doneCount, i);
        EXPECT_FALSE(screen->Find("Logo")->IsActive());
        tween.PlayShow();
    }
}

TEST_F(ScreenTweensTest, TheLobbyLeavesAtOnceAtItsTop) {
    Show("Lobby\n    Group_Btn size=100\n    Safe\n        Group_Top size=100\n");
    PanelShowHideTween tween(*screen);
    ui.Run(1.3f);
    EXPECT_EQ(HeightOf("Group_Btn"), 0);
    EXPECT_EQ(HeightOf("Safe/Group_Top"), 0);
    tween.PlayHide(Note());
    EXPECT_FALSE(screen->Find("Safe/Group_Top")->IsActive());
    ui.Run(0.2f);
    // The second hide comes while the first is running, and its callback is dropped.
    tween.PlayHide(Note());
    ui.Run(0.8f);
    EXPECT_EQ(HeightOf("Group_Btn"), 1080);
    EXPECT_EQ(doneCount, 1) << "two quick taps are one";
}

}  // namespace
}  // namespace fg
