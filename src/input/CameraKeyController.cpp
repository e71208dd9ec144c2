/*
 * Turns held keys into a wanted speed on four axes, lets speed_ follow it softly, and applies the
 * result to the view in each Tick. Opposite keys cancel out, and a covered scene wants no speed,
 * so a movement under way fades out.
 */
#include "input/CameraKeyController.h"

#include "input/GameCameraManager.h"
#include "input/GameInputService.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {
namespace {

// In a second
constexpr float kMove = 1.8f;  // half heights of the picture, so that it looks the same from near and far
constexpr float kTurn = 120;   // degrees
constexpr float kZoom = 1.2f;  // powers of e
constexpr float kSoftness = 12;
constexpr float kStandstill = 0.01f;

}  // namespace

Vec4 CameraKeyController::WantedSpeed() const {
    if (FGDialogManager::Get().IsSceneCovered()) return Vec4(0);
    auto held = [this](const char* action) { return input_.Action(action).IsUnderWay() ? 1.0f : 0.0f; };
    return {held("GoRight") - held("GoLeft"), held("GoForward") - held("GoBack"), held("TurnRight") - held("TurnLeft"),
            held("ZoomIn") - held("ZoomOut")};
}

void CameraKeyController::Tick(float seconds) {
    Vec4 wanted = WantedSpeed();
    // The exponential makes the softness independent of the frame rate. At 60 frames a second,
    // each closes 1 - exp(-12 / 60), about 18%, of the gap.
    speed_ = glm::mix(speed_, wanted, 1 - std::exp(-kSoftness * seconds));
    // The blend only creeps towards zero. Without this cut, the setters below would run on after
    // the keys are released and keep ending flights of the view.
    if (wanted == Vec4(0) && glm::length(speed_) < kStandstill) speed_ = Vec4(0);

    float size = view_.GetOrthographicSize(), yaw = view_.GetYaw() * kDegrees;
    if (speed_.x != 0 || speed_.y != 0) {
        Vec3 right(std::cos(yaw), 0, -std::sin(yaw)), forward(std::sin(yaw), 0, std::cos(yaw));
        view_.SetFocusPosition(view_.FocusPosition() +
                               (right * speed_.x + forward * speed_.y) * (kMove * size * seconds));
    }
    if (speed_.z != 0) view_.SetYaw(view_.GetYaw() + speed_.z * kTurn * seconds);
    // Zooming multiplies, so it feels alike at any size: a second at full speed inwards divides
    // the size by exp(1.2), about 3.3.
    if (speed_.w != 0) view_.SetOrthographicSize(size * std::exp(-speed_.w * kZoom * seconds));
}

}  // namespace fg
