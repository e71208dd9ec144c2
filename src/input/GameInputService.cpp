/*
 * Sets up the scene's input: the action table, and the two gestures of two fingers, which may run
 * together.
 */
#include "input/GameInputService.h"

namespace fg {
namespace {

// Callers look these names up as text, so one renamed only here makes Action throw.
constexpr const char* kActions = R"(
Game
    Zoom
        Wheel
    RotateCamera
        MouseDeltaX with=RightButton
    PC_MiddleButton_Move
        Position with=MiddleButton
    GoLeft
        Key Left
        KeyAt A
    GoRight
        Key Right
        KeyAt D
    GoForward
        Key Up
        KeyAt W
    GoBack
        Key Down
        KeyAt S
    TurnLeft
        KeyAt Q
    TurnRight
        KeyAt E
    ZoomIn
        Key PageUp
        Key "="
        Key "+"
        Key "Keypad +"
    ZoomOut
        Key PageDown
        Key "-"
        Key "Keypad -"
)";

}  // namespace

GameInputService::GameInputService() : actions_(kActions, "actions of the game") {
    pinch.AllowTogetherWith(turn);
    for (Gesture* gesture : std::initializer_list<Gesture*>{&pinch, &turn}) Gestures::Get().Add(*gesture);
}

InputAction& GameInputService::Action(std::string_view name) const {
    InputAction* action = actions_.Find("Game", name);
    if (!action) throw std::logic_error(fmt::format("there is no action {}", name));
    return *action;
}

float GameInputService::ZoomOf(float wheel) {
    constexpr float kTilesPerValue = 0.04f;
    constexpr float kLeast = 10;  // slow touchpads; a notch has about 120
    constexpr float kMost = 200;
    // Without this, the clamp would lift 0 to kLeast and zoom although the wheel stood still.
    if (wheel == 0) return 0;
    // A positive wheel value shrinks the size and so comes nearer: 120 gives -4.8 tiles, 3 is
    // raised to 10 and gives -0.4.
    return std::copysign(glm::clamp(std::abs(wheel), kLeast, kMost) * kTilesPerValue, -wheel);
}

}  // namespace fg
