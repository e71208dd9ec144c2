#include "ui/scene/ScreenCover.h"

#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "engine/objects/Scenes.h"

namespace fg {
namespace {

constexpr float kMoveSeconds = 0.3f;
constexpr float kLongestStep = 0.05f;  // a slow frame, as there are many around a switch, skips nothing of the movement

}  // namespace

void ScreenCover::OnEnable() {
    Scenes::Get().KeepThroughLoads(GetNode());
    Place(shown_);
}

void ScreenCover::OnUpdate() {
    float step = std::min(Clock::Get().RealDelta(), kLongestStep) / kMoveSeconds;
    shown_ = std::clamp(shown_ + (isOpening_ ? -step : step), 0.0f, 1.0f);
    Place(shown_);
    if (isOpening_ && shown_ <= 0) GetNode().Destroy();
}

}  // namespace fg
