#include "engine/input/Actions.h"

#include <gtest/gtest.h>

#include "engine/base/Outline.h"

namespace engine {
namespace {

using Phase = PointerEvent::Phase;
using Button = PointerEvent::Button;

TEST(Actions, StartPerformAndCancelInOrderFromTheirDevices) {
    Actions actions;
    ActionMaps maps(R"(Game
    Zoom
        Wheel
    Rotate
        MouseDeltaX with=RightButton
    Move
        Position with=MiddleButton
    Back
        Key Escape
)",
                    "test");
    Trackable listener;
    std::string story;
    for (const char* name : {"Zoom", "Rotate", "Move", "Back"}) {
        InputAction* action = maps.Find("Game", name);
        auto tell = [&story, name](const char* what) {
            return [&story, name, what](Vec2 value) { story += fmt::format("{}{}{} ", name, what, value.x); };
        };
        action->onStarted.Add(&listener, tell("+"));
        action->onPerformed.Add(&listener, tell("="));
        action->onCancelled.Add(&listener, tell("-"));
    }
    auto mouse = [&](Phase phase, float x, Button button) {
        actions.Handle(PointerEvent{phase, 0, {x, 0}, button, phase == Phase::Move && button == Button::Left});
    };
    actions.Handle(WheelEvent{{0, 0}, -1});
    mouse(Phase::Move, 10, Button::Left);
    mouse(Phase::Down, 10, Button::Right);
    mouse(Phase::Move, 15, Button::Right);
    mouse(Phase::Up, 15, Button::Right);
    mouse(Phase::Move, 20, Button::Left);
    mouse(Phase::Down, 20, Button::Middle);
    mouse(Phase::Move, 25, Button::Middle);
    EXPECT_EQ(std::exchange(story, {}), "Zoom=-120 Rotate+0 Rotate=5 Rotate-5 Move+20 Move=20 Move=25 ");

    maps.SetEnabled(false);
    mouse(Phase::Up, 25, Button::Middle);
    actions.Handle(KeyEvent{"Escape", true});
    maps.SetEnabled(true);
    mouse(Phase::Move, 30, Button::Left);
    actions.Handle(KeyEvent{"Escape", true});
    actions.Handle(KeyEvent{"Escape", true, true});
    EXPECT_EQ(story, "Move-25 Back+1 Back=1 ");
}

TEST(Actions, NeighbouringKeysStayNeighboursOnOtherKeyboards) {
    Actions actions;
    ActionMaps maps("Game\n    Left\n        KeyAt A\n    Undo\n        Key Z\n", "test");
    const auto pressed = [&](const char* letter, const char* place) {
        actions.Handle(KeyEvent{.key = letter, .isDown = true, .place = place});
        std::string started;
        for (const char* name : {"Left", "Undo"}) started += maps.Find("Game", name)->IsUnderWay() ? name : "";
        actions.Handle(KeyEvent{.key = letter, .place = place});
        return started;
    };
    EXPECT_EQ(pressed("Q", "A"), "Left") << "French";
    EXPECT_EQ(pressed("A", "Q"), "");
    EXPECT_EQ(pressed("Z", "Y"), "Undo") << "German";
    EXPECT_EQ(pressed("Y", "Z"), "");
}

TEST(Actions, AListenerMayReplaceTheMaps) {
    Actions actions;
    Trackable listener;
    std::string story;
    const auto make = [&](const char* name) {
        auto maps =
            std::make_unique<ActionMaps>("Game\n    Back\n        Key Escape\n    Leave\n        Key Escape\n", name);
        maps->Find("Game", "Leave")->onStarted.Add(&listener, [&story, name](Vec2) { story += name; });
        return maps;
    };
    std::unique_ptr<ActionMaps> maps = make("first ");
    maps->Find("Game", "Back")->onStarted.Add(&listener, [&](Vec2) { maps = make("second "); });
    actions.Handle(KeyEvent{"Escape", true});
    EXPECT_EQ(story, "second ") << "the new ones hear the event too, the old ones no more";
}

TEST(Actions, AnUnknownDeviceIsNamedWithItsLine) {
    Actions actions;
    EXPECT_THROW(ActionMaps("Game\n    Fly\n        Wings\n", "test"), OutlineError);
}

}  // namespace
}  // namespace engine
