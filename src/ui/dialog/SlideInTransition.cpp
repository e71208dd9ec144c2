#include "ui/dialog/SlideInTransition.h"

#include "engine/ui/UiTweens.h"
#include "engine/ui/layout/UiRect.h"

namespace fg {
namespace {
constexpr float kOutside = 760, kSeconds = 0.2f;
}

void SlideInTransition::PlayOpen() {
    if (!core_) return;
    Tweens::Kill(*core_);
    core_->SetAnchoredX(kOutside);
    SlideX(*core_, 0, kSeconds).SetEase(Ease::OutCubic).InRealTime();
}

void SlideInTransition::PlayClose(Callback<> onDone) {
    if (!core_) return onDone();
    Tweens::Kill(*core_);
    SlideX(*core_, kOutside, kSeconds).SetEase(Ease::InCubic).InRealTime().OnDone(std::move(onDone));
}

}  // namespace fg
