#include "input/CameraTouchController.h"

#include "input/GameCameraManager.h"
#include "input/GameInputService.h"

namespace fg {
namespace {

constexpr float kTurnFactor = 1.5f;  // fingers turn less easily than they move

}  // namespace

CameraTouchController::CameraTouchController(GameCameraManager& view, GameInputService& input) {
    input.pan.onUpdated.Add(this, [&](Gesture& pan) {
        if (!pan.IsUnderWay()) return;
        view.DragGroundTo(PointerRayData::ScreenToGround(pan.Focus() - input.pan.Delta()), pan.Focus());
    });
    input.pinch.onUpdated.Add(this, [&](Gesture& pinch) {
        if (!pinch.IsUnderWay()) return;
        view.ZoomAt(pinch.Focus(), view.GetOrthographicSize() * (2 - input.pinch.Factor()));
    });
    input.turn.onUpdated.Add(this, [&](Gesture& turn) {
        if (!turn.IsUnderWay()) return;
        view.TurnAt(turn.Focus(), view.GetYaw() + input.turn.Degrees() * kTurnFactor);
    });
}

}  // namespace fg
