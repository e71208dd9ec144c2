/*
 * Looks straight down on the campaign's board and moves over it by drag, arrow keys and flights.
 * position_ is where the camera is now, goal_ where it is heading; both are the same unless a
 * flight is under way. Every new goal is clamped to bounds_ and replaces the running flight, while
 * zooming leaves it alone.
 */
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

constexpr float kHeight = 60;                       // tiles; the picture doesn't change with it
constexpr float kStep = 4.5f, kStepSeconds = 0.5f;  // of the arrow keys

}  // namespace

LevelMapCamera::LevelMapCamera(GameInputService& input) {
    const Node* node = Scenes::Get().Find("Main Camera");
    camera_ = node ? node->Get<Camera>() : nullptr;
    if (!camera_) FGLog::LogError("the campaign's board has no Main Camera");
    if (camera_) camera_->GetNode().SetLocalEuler({90, 0, 0});
    SetOrthographicSize(kMaxOrthographicSize);
    SetPosition({});

    input.dragDrop.AddHandler(*this);
    input.Action("Zoom").onPerformed.Add(
        this, [this](Vec2 wheel) { SetOrthographicSize(size_ + GameInputService::ZoomOf(wheel.x)); });
    input.Action("GoLeft").onStarted.Add(this, [this](Vec2) { Step(-kStep); });
    input.Action("GoRight").onStarted.Add(this, [this](Vec2) { Step(kStep); });
}

void LevelMapCamera::SetBounds(const Bounds& bounds) {
    bounds_ = bounds;
    // Brings the view inside the new bounds, which also ends a flight where it is.
    SetPosition(position_);
}

Vec3 LevelMapCamera::Clamp(Vec3 position) const {
    const Vec3 place = glm::clamp(position, bounds_.min, bounds_.max);
    // Height is dropped, as Place adds kHeight itself.
    return {place.x, 0, place.z};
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
    // Starts from the goal, not from the present position, so quick presses add up: two from x = 0
    // lead to 9, within the bounds, even if the first flight isn't over.
    FlyTo(goal_ + Vec3(aside, 0, 0), kStepSeconds);
}

void LevelMapCamera::SetOrthographicSize(float size) {
    size_ = glm::clamp(size, kMinOrthographicSize, kMaxOrthographicSize);
    if (camera_) camera_->SetSize(size_);
}

/// The ground stays under the finger.
void LevelMapCamera::OnDragDropMove(const PointerRayData& drag) {
    // Shifts the view by the gap between the point first touched and the one now under the finger.
    // If x = 10 was touched and 12 lies there now, the view moves by -2.
    SetPosition(position_ + drag.startGroundPos - PointerRayData::ScreenToGround(drag.currentScreenPos));
}

void LevelMapCamera::Place(Vec3 position) {
    // Leaves goal_ alone, because a flight calls this for the points on its way.
    position_ = position;
    if (camera_) camera_->GetNode().SetPosition(position + Vec3(0, kHeight, 0));
}

}  // namespace fg
