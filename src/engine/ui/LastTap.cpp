#include "engine/ui/LastTap.h"

#include "engine/frame/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widget/TouchTarget.h"

namespace engine {
namespace {

/// For what the first half has brought up: nobody answers a question so soon.
constexpr double kSlowDoubleTapSeconds = 0.5;
/// More taps put that off for so long at most: whoever still goes on has seen what lies there now, and means it.
constexpr double kLongestSeriesSeconds = 0.5;

}  // namespace

float LastTap::Reach() {
    return 2 * Ui::Get().DragDistance();
}

LastTap::LastTap(TouchTarget* target, Vec2 pixel) : target_(target), pixel_(pixel), time_(Clock::Get().RealNow()) {
    if (!target) return;
    canvas_ = target->GetRect().GetCanvas();
    path_ = target->GetNode().Path();
}

bool LastTap::Swallows(const TouchTarget* target, Vec2 pixel) const {
    const bool hasBroughtUp = HasBroughtUp(target);
    const double seconds = seriesSeconds_ + (hasBroughtUp ? kSlowDoubleTapSeconds : kDoubleTapSeconds);
    if (Clock::Get().RealNow() >= time_ + seconds || glm::distance(pixel, pixel_) >= Reach()) return false;
    return WasOnScene() ? hasBroughtUp : !target || !WasOn(*target);
}

bool LastTap::HasBroughtUp(const TouchTarget* target) const {
    if (WasOnScene()) return target && Ui::Get().Find(pixel_);
    if (!target) return !target_ || !target_->IsClear();  // through a clear one the scene was seen before
    // In the same window another button may have taken its place on purpose, such as one that closes what it has
    // opened.
    return target_ && target_->GetNode().IsActive() && Ui::Get().IsAbove(target->GetRect().GetCanvas(), canvas_.Get());
}

bool LastTap::WasOn(const TouchTarget& target) const {
    if (target_) return target_ == &target;
    return canvas_ == target.GetRect().GetCanvas() && path_ == target.GetNode().Path();
}

void LastTap::GoOn() {
    seriesSeconds_ = std::min(Clock::Get().RealNow() - time_, kLongestSeriesSeconds);
}

}  // namespace engine
