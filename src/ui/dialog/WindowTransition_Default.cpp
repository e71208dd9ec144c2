#include "ui/dialog/WindowTransition_Default.h"

#include "engine/ui/layout/UiRect.h"

namespace fg {
namespace {

constexpr Vec3 kClosedScale(0.7f);
constexpr float kDuration = 0.1f;

}  // namespace

void WindowTransition_Default::Bind(UiRect& core) {
    target_ = &core.GetNode();
}

void WindowTransition_Default::PlayOpen() {
    if (opening_.IsRunning() || !target_) return;
    closing_.Kill();
    target_->SetLocalScale(kClosedScale);
    opening_ = Tweens::Scale(*target_, Vec3(1), kDuration).InRealTime();
}

void WindowTransition_Default::PlayClose(Callback<> onDone) {
    onCloseDone_ = std::move(onDone);
    if (closing_.IsRunning() || !target_) return;
    opening_.Kill();
    closing_ = Tweens::Scale(*target_, kClosedScale, kDuration).InRealTime().OnDone(this, [this] { onCloseDone_(); });
}

}  // namespace fg
