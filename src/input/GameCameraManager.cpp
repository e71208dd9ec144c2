/*
 * Keeps the view as a focus on the ground, a yaw and an orthographic size, and carries changes of
 * them to the main camera through Place. The input controllers it owns call back into its public
 * setters. FlyTo runs as a tween bound to this object, which the setters of focus and size kill,
 * so the player's hand wins over a flight. UpdateTransform has to run every frame, for held keys
 * and for a changed picture size.
 */
#include "input/GameCameraManager.h"

#include "core/FGLog.h"
#include "core/util/FGScreenUtil.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "engine/objects/Scenes.h"
#include "engine/render/Camera.h"
#include "engine/tween/Tween.h"
#include "input/CameraDragDropController.h"
#include "input/CameraKeyController.h"
#include "input/CameraMouseController.h"
#include "input/CameraTouchController.h"

namespace fg {
namespace {

constexpr float kPitch = 50;
constexpr float kDistance = 40;  // tiles; the picture doesn't change with it

/// On a phone, or in a window of its size.
bool IsPictureSmall() {
    constexpr int kSmall = 500;  // pixels in height
    return FGScreenUtil::IsMobile() || FGScreenUtil::GetScreenHeight() < kSmall;
}

Camera* FindMainCamera() {
    const Node* node = Scenes::Get().Find("Main Camera");
    Camera* camera = node ? node->Get<Camera>() : nullptr;
    if (!node) FGLog::LogError("the scene has no Main Camera");
    if (node && !camera) FGLog::LogError("Main Camera has no Camera");
    return camera;
}

}  // namespace

// Only the keys need a tick; the other three act when the input calls them. They keep references
// to the view and so must not outlive it.
struct GameCameraManager::Controllers {
    Controllers(GameCameraManager& view, GameInputService& input)
        : mouse(view, input), keys(view, input), touch(view, input), drag(view, input) {}

    CameraMouseController mouse;
    CameraKeyController keys;
    CameraTouchController touch;
    CameraDragDropController drag;
};

GameCameraManager::GameCameraManager(IVec2 mapSize, float maxOrthographicSize, GameInputService& input)
    : mapSize_(mapSize),
      maxSize_(maxOrthographicSize),
      camera_(FindMainCamera()),
      controllers_(std::make_unique<Controllers>(*this, input)) {
    if (camera_) camera_->SetOrthographic(true);
    size_ = IsPictureSmall() ? kFirstOrthographicSizeSmall : kFirstOrthographicSize;
    // Places the camera for the first time, and therefore comes after size_ is set.
    SetFocusPosition(GetMapCenter());
}

// Defined here because the unique_ptr needs the complete Controllers type to delete it.
GameCameraManager::~GameCameraManager() = default;

void GameCameraManager::UpdateTransform() {
    controllers_->keys.Tick(Clock::Get().RealDelta());
    // A new picture size changes what is in view though nothing moved, so Place has to raise the
    // version.
    if (camera_ && camera_->PictureSize() != pictureSize_) Place();
}

void GameCameraManager::SetMapSize(IVec2 size) {
    mapSize_ = size;
    SetFocusPosition(focus_);
}

void GameCameraManager::SetFocusPosition(Vec3 position) {
    Tweens::Kill(*this);
    MoveTo(position);
}

void GameCameraManager::FlyTo(Vec3 position, float size, float seconds) {
    Tweens::Kill(*this);
    Tweens::Value(
        this, [this] { return Vec4(focus_, size_); },
        [this](Vec4 view) {
            size_ = view.w;
            // Not SetFocusPosition, which would kill the very tween that is calling.
            MoveTo(Vec3(view));
        },
        Vec4(position, ClampOrthographicSize(size)), seconds)
        .SetEase(Ease::InOutSine)
        .InRealTime();
}

void GameCameraManager::Watch(Vec3 position, float size) {
    // Skips ClampOrthographicSize, so a size below the minimum holds until the next zoom.
    size_ = size;
    SetFocusPosition(position);
}

void GameCameraManager::MoveTo(Vec3 position) {
    Vec3 corner = FGCommonUtil::CellCentre(mapSize_);
    focus_ = glm::clamp(Vec3(position.x, 0, position.z), Vec3(0), corner);
    Place();
}

Vec3 GameCameraManager::GetMapCenter() const {
    return FGCommonUtil::CellCentre(mapSize_ / 2);
}

// Leaves a flight running, since that changes only focus and size.
void GameCameraManager::SetYaw(float degrees) {
    yaw_ = degrees;
    Place();
}

void GameCameraManager::SetOrthographicSize(float size) {
    Tweens::Kill(*this);
    size_ = ClampOrthographicSize(size);
    Place();
}

float GameCameraManager::ClampOrthographicSize(float size) const {
    return glm::clamp(size, kMinOrthographicSize, maxSize_);
}

void GameCameraManager::Drag(Vec3 start, Vec2 pixels) {
    // The picture is 2 * size_ tiles high. At size 9 and 900 pixels, one pixel is 0.02 tiles, and
    // a drag of 100 pixels is 2.
    const Vec2 way = pixels * (2 * size_ / static_cast<float>(FGScreenUtil::GetScreenHeight()));
    const float yaw = yaw_ * kDegrees;
    // The focus goes against the hand. At yaw 0, left is (-1, 0, 0), so a drag to the right lowers
    // the focus's x.
    const Vec3 left(-std::cos(yaw), 0, std::sin(yaw)), back(-std::sin(yaw), 0, -std::cos(yaw));
    SetFocusPosition(start + left * way.x + back * way.y);
}

void GameCameraManager::Place() {
    // Counts even without a camera, and when a setter repeats the old value.
    ++changeVersion_;
    if (!camera_) return;
    pictureSize_ = camera_->PictureSize();
    Node& node = camera_->GetNode();
    node.SetLocalEuler({kPitch, yaw_, 0});
    // Steps back from the focus along the line of sight, which keeps the focus in the middle of
    // the picture. Forward depends on the rotation, so that has to be set first.
    node.SetPosition(focus_ - node.Forward() * kDistance);
    camera_->SetSize(size_);
}

bool GameCameraManager::IsCubeInView(Vec3 center, float size) const {
    return IsBoundsInView({center - size / 2, center + size / 2});
}

bool GameCameraManager::IsBoundsInView(const Bounds& box) const {
    // Without a camera, nothing is in view.
    return camera_ && camera_->IsBoxInView(box);
}

}  // namespace fg
