/*
 * Applies pinching and turning to the view's present size and yaw while the gesture is under way.
 */
#include "input/CameraTouchController.h"

#include "input/GameCameraManager.h"
#include "input/GameInputService.h"

namespace fg {
namespace {

constexpr float kTurnFactor = 1.5f;  // fingers turn less easily than they move

}  // namespace

CameraTouchController::CameraTouchController(GameCameraManager& view, GameInputService& input) {
    input.pinch.onUpdated.Add(this, [&](Gesture& pinch) {
        // A factor above 1 comes nearer: 1.1 leaves 2 - 1.1 = 0.9 of the size.
        if (pinch.IsUnderWay()) view.SetOrthographicSize(view.GetOrthographicSize() * (2 - input.pinch.Factor()));
    });
    input.turn.onUpdated.Add(this, [&](Gesture& turn) {
        if (turn.IsUnderWay()) view.SetYaw(view.GetYaw() + input.turn.Degrees() * kTurnFactor);
    });
}

}  // namespace fg
