#include "input/CameraMouseController.h"

#include "input/GameCameraManager.h"
#include "input/GameInputService.h"

namespace fg {
namespace {

constexpr float kTilesPerWheelValue = 0.04f;
constexpr float kLeastWheelValue = 10;  // slow touchpads; a notch has about 120
constexpr float kMostWheelValue = 200;
constexpr float kDegreesPerPixel = 1;
constexpr float kGlideSpeed = 14;  // the part of the way that it goes in a second, if it kept on like that
constexpr float kThere = 0.01f;    // tiles

}  // namespace

CameraMouseController::CameraMouseController(GameCameraManager& view, GameInputService& input) : view_(view) {
    InputAction& move = input.Action("PC_MiddleButton_Move");
    move.onStarted.Add(this, [this](Vec2 pixel) { view_.HoldGround(pixel); });
    move.onPerformed.Add(this, [this](Vec2 pixel) { view_.DragHeldGround(pixel); });
    input.Action("RotateCamera").onPerformed.Add(this, [this](Vec2 pixels) {
        view_.SetYaw(view_.GetYaw() + pixels.x * kDegreesPerPixel);
    });
    input.Action("Zoom").onPerformed.Add(this, [this](Vec2 wheel) { OnZoom(wheel.x); });
}

void CameraMouseController::OnZoom(float wheel) {
    if (wheel == 0) return;
    float step = glm::clamp(std::abs(wheel), kLeastWheelValue, kMostWheelValue) * kTilesPerWheelValue;
    float size = view_.GetOrthographicSize();
    float from = glide_ ? glide_->wanted : size;
    float wanted = view_.ClampOrthographicSize(wheel > 0 ? from - step : from + step);
    glide_ = Glide{wanted, size, Actions::Get().MousePosition()};
}

void CameraMouseController::Tick(float seconds) {
    if (!glide_) return;
    if (view_.GetOrthographicSize() != glide_->shown) {
        glide_.reset();  // somebody else zooms
        return;
    }
    glide_->shown = glm::mix(glide_->shown, glide_->wanted, 1 - std::exp(-kGlideSpeed * seconds));
    bool isThere = std::abs(glide_->wanted - glide_->shown) < kThere;
    if (isThere) glide_->shown = glide_->wanted;
    view_.ZoomAt(glide_->pixel, glide_->shown);
    if (isThere) glide_.reset();
}

}  // namespace fg
