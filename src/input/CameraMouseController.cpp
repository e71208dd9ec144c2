#include "input/CameraMouseController.h"

#include "input/GameCameraManager.h"
#include "input/GameInputService.h"

namespace fg {
namespace {

constexpr float kTilesPerWheelValue = 0.04f;
constexpr float kLeastWheelValue = 10;  // slow touchpads; a notch has about 120
constexpr float kMostWheelValue = 200;
constexpr float kDegreesPerPixel = 1;

}  // namespace

CameraMouseController::CameraMouseController(GameCameraManager& view, GameInputService& input) : view_(view) {
    InputAction& move = input.Action("PC_MiddleButton_Move");
    move.onStarted.Add(this, [this](Vec2 pixel) {
        focus_ = view_.FocusPosition();
        pixel_ = pixel;
    });
    move.onPerformed.Add(this, [this](Vec2 pixel) { view_.Drag(focus_, pixel - pixel_); });
    input.Action("RotateCamera").onPerformed.Add(this, [this](Vec2 pixels) {
        view_.SetYaw(view_.GetYaw() + pixels.x * kDegreesPerPixel);
    });
    input.Action("Zoom").onPerformed.Add(this, [this](Vec2 wheel) { OnZoom(wheel.x); });
}

void CameraMouseController::OnZoom(float wheel) {
    if (wheel == 0) return;
    const float step = glm::clamp(std::abs(wheel), kLeastWheelValue, kMostWheelValue) * kTilesPerWheelValue;
    view_.SetOrthographicSize(view_.GetOrthographicSize() + (wheel > 0 ? -step : step));
}

}  // namespace fg
