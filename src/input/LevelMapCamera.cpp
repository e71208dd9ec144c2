#include "input/LevelMapCamera.h"

#include "core/FGLog.h"
#include "engine/objects/Node.h"
#include "engine/objects/Scenes.h"
#include "engine/render/Camera.h"
#include "engine/tween/Tween.h"
#include "input/GameInputService.h"
#include "input/PointerRayData.h"

namespace fg {
namespace {

constexpr float kBoardPitch = 42;
constexpr float kBoardDistance = 60;  // tiles; the picture doesn't change with it
constexpr float kZoomPerNotch = 0.92f;
constexpr float kInset = 6;                      // between the middle of the view and the first or last point
constexpr float kFromEdge = 3;                   // where the window is narrow they come nearer, to be seen whole
constexpr float kStep = 8, kStepSeconds = 0.5f;  // of the arrow keys

/// Where the ground lies on the screen: to the right, and up.
Vec2 ToView(Vec3 point) {
    const float yaw = LevelMapCamera::kYaw * kDegrees;
    return {point.x * std::cos(yaw) - point.z * std::sin(yaw), point.x * std::sin(yaw) + point.z * std::cos(yaw)};
}

Vec3 FromView(Vec2 point) {
    const float yaw = LevelMapCamera::kYaw * kDegrees;
    return {point.x * std::cos(yaw) + point.y * std::sin(yaw), 0, -point.x * std::sin(yaw) + point.y * std::cos(yaw)};
}

}  // namespace

LevelMapCamera::LevelMapCamera(GameInputService& input) {
    const Node* node = Scenes::Get().Find("Main Camera");
    camera_ = node ? node->Get<Camera>() : nullptr;
    if (!camera_) FGLog::LogError("the campaign's board has no Main Camera");
    SetOrthographicSize(size_);
    SetPosition({});

    input.dragDrop.AddHandler(*this);
    input.Action("Zoom").onPerformed.Add(this, [this](Vec2 wheel) {
        SetOrthographicSize(size_ * std::pow(kZoomPerNotch, wheel.x / InputAction::kWheelNotch));
    });
    input.pinch.onUpdated.Add(this, [this, &input](Gesture& pinch) {
        if (pinch.IsUnderWay()) SetOrthographicSize(size_ / input.pinch.Factor());
    });
    input.Action("GoLeft").onStarted.Add(this, [this](Vec2) { Step(-kStep); });
    input.Action("GoRight").onStarted.Add(this, [this](Vec2) { Step(kStep); });
}

void LevelMapCamera::SetBounds(const std::vector<Vec3>& points) {
    if (points.empty()) return;
    boundsMin_ = boundsMax_ = ToView(points[0]);
    for (Vec3 point : points) {
        boundsMin_ = glm::min(boundsMin_, ToView(point));
        boundsMax_ = glm::max(boundsMax_, ToView(point));
    }
    SetPosition(position_);
}

Vec3 LevelMapCamera::Clamp(Vec3 position) const {
    const float toEdge = size_ * (camera_ ? camera_->Aspect() : 1) - kFromEdge;
    const float most = std::min(kInset, (boundsMax_.x - boundsMin_.x) / 2);
    const Vec2 inset(std::clamp(toEdge, 0.0f, most), 0);
    return FromView(glm::clamp(ToView(position), boundsMin_ + inset, boundsMax_ - inset));
}

void LevelMapCamera::SetPosition(Vec3 position) {
    Tweens::Kill(*this);
    goal_ = Clamp(position);
    Place(goal_);
}

void LevelMapCamera::FlyTo(Vec3 position, float seconds) {
    Tweens::Kill(*this);
    goal_ = Clamp(position);
    Tweens::Value(
        this, [this] { return Vec4(position_, 0); }, [this](Vec4 point) { Place(Vec3(point)); }, Vec4(goal_, 0),
        seconds)
        .SetEase(Ease::InOutSine);
}

void LevelMapCamera::Step(float aside) {
    FlyTo(goal_ + FromView({aside, 0}), kStepSeconds);
}

void LevelMapCamera::SetOrthographicSize(float size) {
    size_ = glm::clamp(size, kMinOrthographicSize, kMaxOrthographicSize);
    if (camera_) camera_->SetSize(size_);
}

/// The ground stays under the finger.
void LevelMapCamera::OnDragDropMove(const PointerRayData& drag) {
    SetPosition(position_ + drag.startGroundPos - PointerRayData::ScreenToGround(drag.currentScreenPos));
}

void LevelMapCamera::Place(Vec3 position) {
    position_ = position;
    if (!camera_) return;
    Node& node = camera_->GetNode();
    node.SetLocalEuler({kBoardPitch, kYaw, 0});
    node.SetPosition(position_ - node.Forward() * kBoardDistance);
}

}  // namespace fg
