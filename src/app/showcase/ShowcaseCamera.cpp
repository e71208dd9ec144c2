/*
 * Steers the camera by three looks: home_ is where it was last sent, wanted_ is where player and
 * pages want it, shown_ is what the picture has now. Input changes wanted_; OnUpdate keeps that
 * within reach of home_, draws shown_ after it and places the node accordingly. Dragging alone
 * moves shown_ directly as well.
 */
#include "app/showcase/ShowcaseCamera.h"

#include "engine/frame/Clock.h"
#include "engine/input/Actions.h"
#include "engine/input/Gestures.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"

namespace fg {
namespace {

constexpr float kPitch = 42;
constexpr float kDistance = 60;    // tiles; an orthographic picture doesn't change with it
constexpr float kGlide = 7;        // how quickly it follows; higher is quicker
constexpr float kNearest = 0.45f;  // times the size that it was sent to
constexpr float kFarthest = 1.6f;
constexpr float kZoomPerNotch = 0.9f;
constexpr float kDegreesPerPixel = 0.3f;
constexpr float kKeySpeed = 1.6f;  // half heights of the picture a second

constexpr const char* kActions = R"(
Look
    Zoom
        Wheel
    Turn
        MouseDeltaX with=RightButton
    Left
        Key Left
        KeyAt A
    Right
        Key Right
        KeyAt D
    Up
        Key Up
        KeyAt W
    Down
        Key Down
        KeyAt S
)";

// The way round that is at most half a circle: from 350 to 10 the sum is -160, wrapped 200, and
// the result 20 rather than -340.
float ShortestTurn(float from, float to) {
    return static_cast<float>(WrapDegrees(static_cast<double>(to) - from + 180)) - 180;
}

}  // namespace

// The handlers refer to these gestures and to the camera, so both must stay in place while input
// can arrive.
struct ShowcaseCamera::Controls {
    explicit Controls(ShowcaseCamera& camera);

    ActionMaps actions{kActions, "ShowcaseCamera"};
    PanGesture pan;
    PinchGesture pinch;
    TurnGesture turn;
};

ShowcaseCamera::Controls::Controls(ShowcaseCamera& camera) {
    pan.onUpdated.Add(&camera, [&](Gesture&) {
        if (pan.IsUnderWay()) camera.Pan(pan.Delta());
    });
    pinch.onUpdated.Add(&camera, [&](Gesture&) {
        // Size is what the picture covers, so a factor of 2 halves it and things look twice as
        // large.
        if (pinch.IsUnderWay()) camera.Zoom(1 / pinch.Factor());
    });
    turn.onUpdated.Add(&camera, [&](Gesture&) {
        if (turn.IsUnderWay()) camera.wanted_.yaw += turn.Degrees();
    });
    pinch.AllowTogetherWith(turn);
    turn.AllowTogetherWith(pinch);
    for (Gesture* gesture : std::initializer_list<Gesture*>{&pan, &pinch, &turn}) Gestures::Get().Add(*gesture);

    actions.Find("Look", "Zoom")->onPerformed.Add(&camera, [&](Vec2 wheel) {
        // A power makes notches add up evenly: two give 0.81, and one back undoes one forth,
        // unless the limits of Zoom cut in.
        camera.Zoom(std::pow(kZoomPerNotch, wheel.x / InputAction::kWheelNotch));
    });
    actions.Find("Look", "Turn")->onPerformed.Add(&camera, [&](Vec2 pixels) {
        camera.wanted_.yaw += pixels.x * kDegreesPerPixel;
    });
}

ShowcaseCamera::~ShowcaseCamera() = default;

void ShowcaseCamera::OnStart() {
    camera_ = GetNode().Get<Camera>();
    controls_ = std::make_unique<Controls>(*this);
    shown_ = wanted_;
}

void ShowcaseCamera::Show(const Look& look) {
    home_ = wanted_ = look;
    // Before OnStart there is no picture to glide from, so the look holds at once.
    if (!camera_) shown_ = look;
}

// Turns the vector by the yaw shown. The tilted view shortens depth by the sine of 42 degrees,
// about 0.67, so one tile up the screen is about 1.49 on the ground.
Vec2 ShowcaseCamera::OnGround(Vec2 screen) const {
    float yaw = shown_.yaw * kDegrees;
    Vec2 right(std::cos(yaw), -std::sin(yaw)), up(std::sin(yaw), std::cos(yaw));
    return right * screen.x + up * screen.y / std::sin(kPitch * kDegrees);
}

/// The ground stays under the finger.
void ShowcaseCamera::Pan(Vec2 pixels) {
    // The picture is twice its size high: at size 8 and 800 pixels, 100 pixels are 2 tiles.
    Vec2 way = OnGround(pixels * 2.0f * shown_.size / static_cast<float>(camera_->PictureSize().y));
    wanted_.focus -= way;
    shown_.focus -= way;
}

void ShowcaseCamera::Zoom(float factor) {
    // The limits hang on the size sent, not the present one: 8 allows 3.6 to 12.8.
    wanted_.size = std::clamp(wanted_.size * factor, home_.size * kNearest, home_.size * kFarthest);
}

void ShowcaseCamera::MoveByKeys(float seconds) {
    auto isHeld = [this](const char* action) {
        return controls_->actions.Find("Look", action)->IsUnderWay() ? 1.0f : 0.0f;
    };
    Vec2 way(isHeld("Right") - isHeld("Left"), isHeld("Up") - isHeld("Down"));
    wanted_.focus += OnGround(way * kKeySpeed * shown_.size * seconds);
}

void ShowcaseCamera::OnUpdate() {
    float seconds = Clock::Get().RealDelta();
    MoveByKeys(seconds);
    Vec2 away = wanted_.focus - home_.focus;
    if (glm::length(away) > home_.reach) wanted_.focus = home_.focus + glm::normalize(away) * home_.reach;

    // Makes the glide independent of the frame rate; at 60 frames a second it covers about 11
    // percent of the rest each time.
    float share = 1 - std::exp(-kGlide * seconds);
    shown_.focus += (wanted_.focus - shown_.focus) * share;
    shown_.middle += (wanted_.middle - shown_.middle) * share;
    shown_.size += (wanted_.size - shown_.size) * share;
    shown_.yaw += ShortestTurn(shown_.yaw, wanted_.yaw) * share;

    // The camera looks at the picture's centre, so it has to stand aside for the focus to appear
    // at middle. A focus left of the centre moves the camera right.
    Vec2 aside = (0.5f - shown_.middle) * 2.0f * shown_.size * Vec2(camera_->Aspect(), 1);
    Vec2 middle = shown_.focus + OnGround(aside);
    GetNode().SetLocalEuler({kPitch, shown_.yaw, 0});
    GetNode().SetPosition(Vec3(middle.x, 0, middle.y) - GetNode().Forward() * kDistance);
    camera_->SetSize(shown_.size);
}
REGISTER_COMPONENT(ShowcaseCamera);

}  // namespace fg
