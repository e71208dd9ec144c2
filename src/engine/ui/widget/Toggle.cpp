#include "engine/ui/widget/Toggle.h"

#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "engine/ui/Ui.h"

namespace engine {
namespace {

constexpr float kSlideSeconds = 0.12f;

}  // namespace

void Toggle::DescribeFields(Fields& fields) {
    fields.Add("on", &Toggle::isOn_);
    fields.Add("interactable", &Toggle::isInteractable_);
    fields.Add("knob", &Toggle::knob_);
    fields.Add("mark", &Toggle::mark_);
}
REGISTER_COMPONENT(Toggle);

void Toggle::OnEnable() {
    TouchTarget::OnEnable();
    shown_ = isOn_ ? 1 : 0;
    Show();
}

void Toggle::SetOn(bool on) {
    if (isOn_ == on) return;
    isOn_ = on;
    Ui::Get().Animate(*this);
    onChanged(on);
}

/// A double tap is one: nobody wants to switch it back at once.
void Toggle::OnTap(const Touch&) {
    const double now = Clock::Get().RealNow();
    if (now < lastTapTime_ + LastTap::kDoubleTapSeconds) return;
    lastTapTime_ = now;
    SetOn(!isOn_);
    onTapped();
}

void Toggle::SetInteractable(bool interactable) {
    isInteractable_ = interactable;
    Show();
}

bool Toggle::Animate(float seconds) {
    const float target = isOn_ ? 1 : 0;
    shown_ = MoveTowards(shown_, target, seconds / kSlideSeconds);
    Show();
    return shown_ != target;
}

void Toggle::Show() {
    PaleWhenDisabled();
    if (mark_) mark_->SetAlpha(shown_);
    if (!knob_) return;
    knob_->SetAnchors({shown_, 0.5f}, {shown_, 0.5f});
    knob_->SetPivot({shown_, 0.5f});
}

}  // namespace engine
