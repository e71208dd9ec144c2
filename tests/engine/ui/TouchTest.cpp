/*
 * Plays taps, drags, wheel and keys into a UI world and checks who hears of them. A touch goes to
 * the topmost target at its place; what no target wants is left in the queue for the scene, so an
 * empty queue means that the UI kept everything. Time matters as much as place: Frame moves the
 * clock, and a tap that follows too soon on another may be swallowed, which is why pauses stand
 * between some taps.
 */
#include "engine/ui/UiWorld.h"
#include "engine/ui/widget/Button.h"
#include "engine/ui/widget/InputField.h"
#include "engine/ui/widget/Joystick.h"
#include "engine/ui/widget/ScrollView.h"
#include "engine/ui/widget/Slider.h"
#include "engine/ui/widget/Toggle.h"

namespace engine {
namespace {

constexpr Vec2 kMiddle{960, 540};

constexpr const char* kButton = R"(Button size=(200, 100)
    + Picture
    + Button
)";

/// How often each button was clicked.
Callback<> Count(int& clicks) {
    // The counter is held by reference, so it has to live as long as the callback can be called.
    return Callback<>::Unowned([&clicks] { ++clicks; });
}

TEST(UiTouch, GoesToTheTopmostThingThatWantsIt) {
    UiWorld ui;
    int low = 0, high = 0;
    Node& lower = ui.Show(kButton);
    lower.Get<Button>()->onClick.Add(Count(low));
    ui.Tap(kMiddle);
    EXPECT_EQ(low, 1);

    Node& upper = ui.Show(kButton, 5);
    upper.Get<Button>()->onClick.Add(Count(high));
    // These taps come 0, 0.2, 0.4 and 0.8 s after the one that counted. The last is later than the
    // 0.5 s for which a new window is deaf, so a swallowed tap has to start the wait anew.
    for (float pause : {0.2f, 0.2f, 0.4f, 0.4f}) {
        ui.Tap(kMiddle);
        ui.Frame(pause);
    }
    EXPECT_EQ(high, 0) << "the rest of a double tap, or of more taps, isn't meant for what the first has opened";
    ui.Frame(0.5f);
    ui.Tap(kMiddle);
    EXPECT_EQ(high, 1);
    // Disabled but still on top, it takes the tap and does nothing. With order -1 it lies below
    // the other button, which is heard again.
    upper.Get<Button>()->SetInteractable(false);
    ui.Tap(kMiddle);
    upper.Find("..")->Get<Canvas>()->SetOrder(-1);
    ui.Frame(0.5f);
    ui.Tap(kMiddle);
    EXPECT_EQ(low, 2) << "a disabled button keeps touches from what lies below it";
    EXPECT_EQ(high, 1);
    EXPECT_TRUE(ui.queue.TakeAll().empty());
    EXPECT_FALSE(Ui::Get().IsMouseOnScene());

    ui.Tap({10, 10});
    EXPECT_EQ(ui.queue.TakeAll().size(), 2u) << "what nobody wants is the scene's";
    EXPECT_TRUE(Ui::Get().IsMouseOnScene());
    ui.Point(PointerEvent::Phase::Down, {10, 10}, 1);
    ui.Point(PointerEvent::Phase::Up, {10, 10}, 1);
    EXPECT_EQ(ui.queue.TakeAll().size(), 2u);
    EXPECT_FALSE(Ui::Get().IsMouseOnScene()) << "a finger leaves nothing there";

    ui.Tap(kMiddle);
    lower.SetActive(false);
    upper.SetActive(false);
    // Each tap comes within 0.5 s of the one before, though the second is 0.8 s after the click.
    ui.Frame(0.4f);
    ui.Tap(kMiddle);
    ui.Frame(0.4f);
    ui.Tap(kMiddle);
    EXPECT_TRUE(ui.queue.TakeAll().empty()) << "nor are slow ones meant for the scene behind what they have closed";
    // The press is held back, since it could be one more tap. The move shows it to be a drag, and
    // then both events reach the scene.
    ui.Down(kMiddle);
    ui.Move(kMiddle + Vec2(50, 0));
    EXPECT_EQ(ui.queue.TakeAll().size(), 2u) << "but a drag is";
}

TEST(UiTouch, WhoOpensAndClosesWithQuickTapsAtTheSamePlaceIsHeard) {
    UiWorld ui;
    Node& bar = ui.Show(R"(Bar
        Open size=(200, 100)
            + Picture
            + Button
        Close size=(200, 100) active=false
            + Picture
            + Button
    )");
    Node& close = *bar.Find("Close");
    bar.Find("Open")->Get<Button>()->onClick.Add(Callback<>::Unowned([&] { close.SetActive(true); }));
    close.Get<Button>()->onClick.Add(Callback<>::Unowned([&] { close.SetActive(false); }));
    // Both buttons share a window, where one is deaf for 0.3 s after a tap on the other, so 0.35 s
    // is enough.
    for (bool isOpen : {true, false, true, false}) {
        ui.Tap(kMiddle);
        EXPECT_EQ(close.IsActive(), isOpen);
        ui.Frame(0.35f);
    }
}

TEST(UiTouch, SmallThingsAreReachedFromBesideThemButTakeNothingFromTheirNeighbours) {
    UiWorld ui;
    int small = 0, large = 0;
    // This one begins 25 to the right of the middle, while the small one reaches 20 to each side.
    // A finger at -55 is 35 beside the small one and still gets it; at 35 it is nearer, but on the
    // large one; at -70, 50 beside it, it is too far.
    ui.Show("Button at=(125, 0) size=(200, 200)\n    + Picture\n    + Button\n")
        .Get<Button>()
        ->onClick.Add(Count(large));
    ui.Show("Button size=(40, 40)\n    + Picture\n    + Button\n", 1).Get<Button>()->onClick.Add(Count(small));
    ui.Tap(kMiddle - Vec2(55, 0));
    EXPECT_EQ(small, 1);
    ui.Tap(kMiddle + Vec2(35, 0));
    EXPECT_EQ(small, 1);
    EXPECT_EQ(large, 1);
    ui.Tap(kMiddle - Vec2(70, 0));
    EXPECT_EQ(small, 1);
}

TEST(UiTouch, AClickNeedsTheFingerToComeUpOnTheSameButton) {
    UiWorld ui;
    int clicks = 0;
    Button& button = *ui.Show(kButton).Get<Button>();
    button.onClick.Add(Count(clicks));
    ui.Down(kMiddle);
    EXPECT_LT(button.GetNode().LocalScale().x, 1) << "it gives way";
    ui.Move({10, 10});
    ui.Up({10, 10});
    EXPECT_EQ(clicks, 0);
    EXPECT_TRUE(ui.queue.TakeAll().empty()) << "the scene gets no end of a touch that it doesn't know";
    for (int i = 0; i < 20; ++i) ui.Frame();
    EXPECT_EQ(button.GetNode().LocalScale(), Vec3(1));

    ui.Down(kMiddle);
    // Disabled while the finger comes up: enabling it afterwards doesn't bring the click back.
    button.SetInteractable(false);
    ui.Up(kMiddle);
    button.SetInteractable(true);
    EXPECT_EQ(clicks, 0);

    // 98 of the 100 to the right edge: the pressed button shrinks away from under the finger, and
    // the click still has to count.
    const Vec2 edge = kMiddle + Vec2(98, 0);
    ui.Down(edge);
    for (int i = 0; i < 20; ++i) ui.Frame();
    ui.Up(edge);
    EXPECT_EQ(clicks, 1) << "where it has given way, too";

    ui.Down(kMiddle);
    // The reference is dead from here on, and the release has to cope with a target that is gone.
    button.GetNode().DestroyNow();
    ui.Up(kMiddle);
    EXPECT_EQ(clicks, 1);
}

class VanishesWhenReleased : public TouchTarget {
  public:
    // The node takes this component with it, so nothing may follow the call.
    void OnRelease(const Touch&) override { GetNode().DestroyNow(); }
};

TEST(UiTouch, WhoVanishesUnderTheFingerIsNotTapped) {
    UiWorld ui;
    ui.Show("Ground size=(200, 100)\n    + Picture\n");
    ui.Show("Button size=(200, 100)\n    + Picture\n").Add<VanishesWhenReleased>();
    ui.Tap(kMiddle);
    // The tap goes on after OnRelease and must notice that its target is gone; what lies here now
    // is Ground.
    EXPECT_NE(ui.ui.Find(kMiddle), nullptr);
}

TEST(UiTouch, AHoverLeavesTheButtonsContentAsItIs) {
    UiWorld ui;
    Node& node = ui.Show("Button use=ui/Button\n    Faint alpha=0.5\n");
    Button& button = *node.Get<Button>();
    UiRect& faint = UiWorld::RectOf(node, "Faint");
    button.OnHover(true);
    EXPECT_EQ(faint.Alpha(), 0.5f);
    button.SetInteractable(false);
    EXPECT_LT(faint.Alpha(), 0.5f);
}

TEST(UiTouch, WhatAClickThrowsEndsThatCallAlone) {
    UiWorld ui;
    LogCapture log;
    int clicks = 0;
    Button& button = *ui.Show(kButton).Get<Button>();
    // Added first, so the counter behind it runs only if the exception is caught around the single
    // call.
    button.onClick.Add(Callback<>::Unowned([] { throw std::runtime_error("boom"); }));
    button.onClick.Add(Count(clicks));
    ui.Tap(kMiddle);
    ui.Tap(kMiddle);
    EXPECT_EQ(clicks, 2);
    EXPECT_TRUE(log.Has("boom"));
}

// The content is 3 * 200 = 600 high in a view of 300, which leaves 300 to scroll. Position y is 1
// at the top and 0 at the bottom.
constexpr const char* kList = R"(List size=(400, 300)
    + Picture
    + ScrollView
    Viewport anchor=fill
        + UiClip
        Content anchor=fill-top size=(0, auto)
            + ColumnLayout stretch=true
            A size=(0, 200)
                + Picture
                + Button
            B size=(0, 200)
                + Picture
                + Button
            C size=(0, 200)
                + Picture
                + Slider
)";

TEST(UiTouch, AListTakesTheFingerFromItsButtons) {
    UiWorld ui;
    Node& list = ui.Show(kList);
    ScrollView& view = *list.Get<ScrollView>();
    int clicks = 0;
    list.Find("Viewport/Content/A")->Get<Button>()->onClick.Add(Count(clicks));
    ui.Tap(kMiddle + Vec2(0, 100));
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(view.Position(), Vec2(0, 1));

    Vec2 start = kMiddle + Vec2(0, 100);
    ui.Down(start);
    // The press begins on A, but the list takes the finger over, so A gets no click. 80 of the 300
    // scrolled take about 0.27 from the position.
    for (int i = 1; i <= 10; ++i) ui.Move(start + Vec2(0, 8 * i));
    ui.Up(start + Vec2(0, 80));
    EXPECT_EQ(clicks, 1);
    float afterDrag = view.Position().y;
    EXPECT_NEAR(afterDrag, 1 - 80.0f / 300, 0.03f);
    for (int i = 0; i < 10; ++i) ui.Frame();
    EXPECT_LT(view.Position().y, afterDrag) << "it glides on";
    view.SetPosition({0, 1});
    view.OnWheel(-2);
    ui.Frame();
    const float passed = view.Position().y;
    EXPECT_LT(passed, 1);
    // The list is still gliding, so this tap stops it and is used up by that.
    ui.Tap(kMiddle + Vec2(0, 100));
    ui.Frame();
    EXPECT_EQ(view.Position().y, passed) << "until it is touched";
    EXPECT_EQ(clicks, 1) << "which isn't meant for what just passes by";

    ui.Down(kMiddle);
    for (int i = 1; i <= 20; ++i) ui.Move(kMiddle + Vec2(0, 100 * i));
    EXPECT_GT(UiWorld::RectOf(list, "Viewport/Content").Corner().y, 0) << "it can be pulled beyond its end";
    ui.Up(kMiddle);
    for (int i = 0; i < 200; ++i) ui.Frame();
    EXPECT_NEAR(UiWorld::RectOf(list, "Viewport/Content").Corner().y, 0, 0.1f) << "and comes back";

    // The content now reaches from 390 up to 990 and covers this point at 940, but the clip ends
    // at 690.
    EXPECT_EQ(ui.ui.Find(kMiddle + Vec2(0, 400)), nullptr) << "what is scrolled away can't be touched";
}

constexpr const char* kRow = R"(Row size=(400, 100)
    + Picture
    + ScrollView horizontal=true vertical=false
    Viewport anchor=fill
        Content anchor=fill-left size=(900, 0)
)";

TEST(UiTouch, TheWheelLeadsOnDownwardsAndSideways) {
    UiWorld ui;
    const auto roll = [&](Node& list) {
        ui.queue.Push(WheelEvent{kMiddle, -1});
        for (int i = 0; i < 10; ++i) ui.Frame();
        return list.Get<ScrollView>()->Position();
    };
    EXPECT_LT(roll(ui.Show(kList)).y, 1);
    // Shown above the list at the same place, so the wheel reaches the row. The same notch that
    // lowers y from 1 raises x from 0.
    EXPECT_GT(roll(ui.Show(kRow, 1)).x, 0);
}

TEST(UiTouch, TheWheelLeadsThroughALongTextWhileItIsWritten) {
    UiWorld ui;
    Node& area = ui.Show("Area use=ui/TextArea");
    const auto roll = [&](float notches) {
        ui.queue.Push(WheelEvent{kMiddle, notches});
        ui.Frame();
        return UiWorld::RectOf(area, "Area/Label").AnchoredPosition().y;
    };
    area.Get<InputField>()->SetText("Short");
    area.Get<InputField>()->BeginEdit();
    EXPECT_EQ(roll(-1), 0);
    ui.Type(std::string(50, '\n'));
    ui.Frame();
    // The lowest place, which -100 can't pass below, just as 100 stops at 0, the first line.
    const float end = roll(-1);
    EXPECT_LT(roll(1), end);
    EXPECT_EQ(roll(100), 0);
    EXPECT_EQ(roll(-100), end);
}

TEST(UiTouch, ASliderInAListFollowsOnlySidewaysFingers) {
    UiWorld ui;
    Node& list = ui.Show(kList);
    ScrollView& view = *list.Get<ScrollView>();
    view.SetPosition({0, 0});
    Slider& slider = *list.Find("Viewport/Content/C")->Get<Slider>();
    std::vector<float> heard;
    slider.onChanged.Add(Callback<float>::Unowned([&](float value) { heard.push_back(value); }));
    // The slider spans x from 760 to 1160, so moving to 960 is the half. The press at 860 sets
    // nothing yet, as it could still become a scroll, and so a single value is heard.
    Vec2 start(860, 500);
    ui.Down(start);
    ui.Move(start + Vec2(100, 10));
    ui.Up(start + Vec2(100, 10));
    EXPECT_EQ(heard, std::vector<float>{0.5f});
    EXPECT_EQ(view.Position(), Vec2(0, 0));
    ui.Down(start);
    ui.Move(start + Vec2(0, -100));
    ui.Up(start + Vec2(0, -100));
    EXPECT_EQ(slider.Value(), 0.5f);
    EXPECT_GT(view.Position().y, 0);
}

TEST(UiTouch, AStickFollowsTheFingerUntilItIsLetGo) {
    UiWorld ui;
    Joystick& stick = *ui.Show("Stick use=ui/Joystick").Get<Joystick>();
    std::vector<Vec2> heard;
    stick.onMoved.Add(Callback<Vec2>::Unowned([&](Vec2 direction) { heard.push_back(direction); }));
    // 65 gives half, so the full way is 130; anything farther is cut to length 1.
    ui.Down(kMiddle + Vec2(65, 0));
    EXPECT_EQ(stick.Direction(), Vec2(0.5f, 0));
    ui.Move(kMiddle + Vec2(0, 900));
    EXPECT_EQ(heard.back(), Vec2(0, 1)) << "no farther than to its edge";
    ui.Up(kMiddle + Vec2(0, 900));
    EXPECT_EQ(heard.back(), Vec2(0));
    size_t count = heard.size();
    ui.Frame();
    EXPECT_EQ(heard.size(), count);
    EXPECT_FALSE(ui.ui.Find(kMiddle + Vec2(110))) << "beside its ring lies the land";

    ui.Down(kMiddle + Vec2(65, 0));
    stick.GetNode().SetActive(false);
    EXPECT_EQ(heard.back(), Vec2(0)) << "who vanishes is let go";
    stick.GetNode().SetActive(true);
    // The finger is still down, but its touch ended when the stick was hidden and doesn't take
    // hold again.
    ui.Move(kMiddle + Vec2(0, 900));
    EXPECT_EQ(stick.Direction(), Vec2(0));
}

TEST(UiTouch, AnEditEndsBeforeTheClickThatLeavesIt) {
    UiWorld ui;
    Node& field = ui.Show("Field use=ui/InputField at=(0, 300)");
    Node& button = ui.Show(kButton);
    InputField& input = *field.Get<InputField>();
    std::string seen;
    std::vector<std::string> ended;
    input.onEditEnded.Add(Callback<const std::string&>::Unowned([&](const std::string& text) {
        ended.push_back(text);
        // Changing the text in here must not raise another end, and the click has to see the
        // result.
        input.SetText(text + "!");
    }));
    button.Get<Button>()->onClick.Add(Callback<>::Unowned([&] { seen = input.GetText(); }));
    ui.Tap(kMiddle + Vec2(0, 300));
    ui.Type("Otto");
    ui.Tap(kMiddle);
    EXPECT_EQ(ended, std::vector<std::string>{"Otto"});
    EXPECT_EQ(seen, "Otto!");
    ui.Type("lost");
    EXPECT_EQ(input.GetText(), "Otto!");
}

TEST(UiTouch, KeysEditTheTextAsEverywhere) {
    UiWorld ui;
    Node& node = ui.Show("Field use=ui/InputField limit=12");
    InputField& input = *node.Get<InputField>();
    EXPECT_TRUE(node.Find("Area/Placeholder")->IsActive());
    ui.Tap(kMiddle);
    struct Case {
        std::function<void()> deed;
        const char* text;
    };
    const auto key = [&](const char* name, bool control = false, bool shift = false) {
        // The inner lambda is called after this one has returned, so it copies the parameters.
        return [&ui, name, control, shift] { ui.Key(name, control, shift); };
    };
    const auto typeLetters = [&] {
        for (const char* letter : {"a", "b", " ", "c"}) ui.Type(letter);
    };
    // The cases edit one field in turn, so their order counts. Typing replaces the selection by
    // what fits in limit=12 and drops the line break. Undo takes back whole steps: two pastes in a
    // row go at once, while typed letters are grouped by word, so c, the space and ab go one by
    // one.
    for (const Case& c : std::initializer_list<Case>{
             {[&] { ui.Type("你好 world"); }, "你好 world"},
             {key("Backspace"), "你好 worl"},
             {key("Backspace", true), "你好 "},
             {key("Home"), "你好 "},
             {key("Delete"), "好 "},
             {key("Right", false, true), "好 "},
             {key("X", true), " "},
             {key("V", true), "好 "},
             {key("V", true), "好好 "},
             {key("A", true), "好好 "},
             {[&] { ui.Type("0123456789abcdef\n"); }, "0123456789ab"},
             {key("Z", true), "好好 "},
             {key("Z", true), " "},
             {key("Y", true), "好好 "},
             {typeLetters, "好好 ab c"},
             {key("Z", true), "好好 ab "},
             {key("Z", true), "好好 ab"},
             {key("Z", true), "好好 "},
             {key("Z", true, true), "好好 ab"},
         }) {
        c.deed();
        EXPECT_EQ(input.GetText(), c.text);
    }
    EXPECT_FALSE(node.Find("Area/Placeholder")->IsActive());
    ui.Key("Return");
    EXPECT_FALSE(input.IsEdited());
    ui.Key("F5");
    EXPECT_EQ(ui.queue.TakeAll().size(), 1u) << "other keys are for others";
}

TEST(UiTouch, OfALongNameOneSeesWhatIsBeingWritten) {
    UiWorld ui;
    Node& field = ui.Show("Field use=ui/InputField");
    field.Get<InputField>()->BeginEdit();
    const auto seen = [&](const std::string& typed) {
        ui.Type(typed);
        ui.Frame();
        // The part of the label inside the area is the width that can be read.
        return Intersect(UiWorld::RectOf(field, "Area").ScreenRect(), UiWorld::RectOf(field, "Area/Label").ScreenRect())
            .width;
    };
    const float name = seen("Otto");
    EXPECT_GT(name, 0);
    EXPECT_GT(seen(std::string(200, 'o')), 5 * name);
    // If the long name's shift to the left were kept, the short one would lie out of sight.
    ui.Key("A", true);
    EXPECT_EQ(seen("Otto"), name) << "after a long one";
}

TEST(UiTouch, ALongTextIsWrittenAndSelectedByLines) {
    UiWorld ui;
    Node& area = ui.Show("Area use=ui/TextArea");
    InputField& input = *area.Get<InputField>();
    input.SetText("one\ntwo\nthree");
    input.BeginEdit();
    // The cursor starts at the end of the text, in the third line.
    ui.Key("Up");
    ui.Key("End");
    ui.Type("!");
    ui.Key("Home");
    ui.Type("?");
    EXPECT_EQ(input.GetText(), "one\n?two!\nthree");
    ui.Key("Home", true);
    ui.Type("0");
    EXPECT_EQ(input.GetText(), "0one\n?two!\nthree");

    const Rect place = area.Get<UiRect>()->ScreenRect();
    // Near the start of the first line. Dragging down from here selects up to the start of the
    // third, so Delete leaves that line alone.
    const Vec2 corner(place.x + 26, place.y + place.height - 30);
    ui.Down(corner);
    for (int i = 1; i <= 10; ++i) ui.Move(corner - Vec2(0, 30 * i));
    ui.Up(corner - Vec2(0, 300));
    ui.Key("Delete");
    EXPECT_EQ(input.GetText(), "three");
}

TEST(UiTouch, ADoubleTapOnTheSceneDoesntPressWhatItOpens) {
    UiWorld ui;
    int clicks = 0;
    for (int i = 0; i < 2; ++i) ui.Tap(kMiddle);
    EXPECT_EQ(ui.queue.TakeAll().size(), 4u) << "the scene hears of both";
    ui.Show(kButton).Get<Button>()->onClick.Add(Count(clicks));
    // Swallowed at 0, 0.2, 0.4, 0.6 and 0.8 s, then heard at 1.0, just 0.2 s after the one before:
    // renewing the wait has a limit.
    for (int i = 0; i < 5; ++i) {
        ui.Tap(kMiddle);
        ui.Frame(0.2f);
    }
    EXPECT_EQ(clicks, 0);
    ui.Tap(kMiddle);
    EXPECT_EQ(clicks, 1) << "but whoever taps on and on is heard in the end";
}

TEST(UiTouch, WhoTapsOnAButtonUntilItLeavesDoesntMeanTheScene) {
    UiWorld ui;
    Node& leaving = ui.Show(kButton);
    ui.Tap(kMiddle);
    // Even disabled it takes the second tap, which renews the wait: the third comes 0.6 s after
    // the first, but 0.3 s after the second.
    leaving.Get<Button>()->SetInteractable(false);
    ui.Frame(0.3f);
    ui.Tap(kMiddle);
    leaving.SetActive(false);
    ui.Frame(0.3f);
    ui.Tap(kMiddle);
    EXPECT_TRUE(ui.queue.TakeAll().empty());
}

TEST(UiTouch, ATapCountsWhereADragOfTheSceneHasJustEnded) {
    UiWorld ui;
    int clicks = 0;
    ui.Show(kButton).Get<Button>()->onClick.Add(Count(clicks));
    // Pressed on the scene, the touch stays the scene's even where it ends over the button. As a
    // drag, it isn't the first half of a double tap.
    ui.Down({5, 5});
    ui.Move(kMiddle);
    ui.Up(kMiddle);
    EXPECT_EQ(ui.queue.TakeAll().size(), 3u) << "the scene hears of the drag";
    ui.Tap(kMiddle);
    EXPECT_EQ(clicks, 1);
}

TEST(UiTouch, SettingAToggleToWhatItIsRaisesNothing) {
    UiWorld ui;
    Toggle& toggle = *ui.Show("T use=ui/Toggle").Get<Toggle>();
    int changes = 0;
    toggle.onChanged.Add(Callback<bool>::Unowned([&](bool on) {
        ++changes;
        // This would call itself without end if setting the same value raised the event.
        toggle.SetOn(on);
    }));
    ui.Tap(kMiddle);
    EXPECT_TRUE(toggle.IsOn());
    toggle.SetOn(true);
    EXPECT_EQ(changes, 1);
    // Unlike a button, a toggle ignores a second tap that follows at once, as it would undo the
    // first.
    ui.Tap(kMiddle);
    EXPECT_TRUE(toggle.IsOn()) << "a double tap is one";
    ui.Frame(0.3f);
    ui.Tap(kMiddle);
    EXPECT_FALSE(toggle.IsOn());
}

}  // namespace
}  // namespace engine
