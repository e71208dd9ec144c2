/*
 * A button that shrinks under the finger and dims its content while it can't be used. Touches set
 * the flags; ShowState turns these into a picture state, and Animate moves `give_` towards pressed
 * or rest and derives the node's scale from it.
 */
#include "engine/ui/widget/Button.h"

#include "engine/objects/Node.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Ui.h"

namespace engine {
namespace {

constexpr float kPressedScale = 0.94f;
constexpr float kPressSeconds = 0.06f;
constexpr float kReleaseSeconds = 0.14f;
constexpr float kDisabledAlpha = 0.4f;  // of what stands on the button, times its own

}  // namespace

void Button::DescribeFields(Fields& fields) {
    fields.Add("interactable", &Button::isInteractable_);
}
REGISTER_COMPONENT(Button);

void Button::SetInteractable(bool interactable) {
    if (isInteractable_ == interactable) return;
    isInteractable_ = interactable;
    DimContent(!interactable);
    ShowState();
}

void Button::OnEnable() {
    TouchTarget::OnEnable();
    DimContent(!isInteractable_);
    ShowState();
}

void Button::DimContent(bool isDimmed) {
    // Dimming multiplies, so it must not happen twice: 0.5 becomes 0.2, and dividing by 0.4 brings
    // back 0.5.
    if (std::exchange(isDimmed_, isDimmed) == isDimmed) return;
    const float change = isDimmed ? kDisabledAlpha : 1 / kDisabledAlpha;
    for (Node* child : GetNode().Children()) {
        if (UiRect* rect = child->Get<UiRect>()) rect->SetAlpha(std::min(1.0f, rect->Alpha() * change));
    }
}

void Button::OnDisable() {
    TouchTarget::OnDisable();
    // Only while it gives way does `ownScale_` hold the node's scale.
    if (give_ > 0) GetNode().SetLocalScale(ownScale_);
    give_ = 0;
    isPressed_ = isHovered_ = false;
}

void Button::ShowState() {
    auto* picture = GetNode().Get<Picture>();
    if (!picture) return;
    using State = Picture::State;
    picture->SetState(!isInteractable_ ? State::Disabled
                      : isPressed_     ? State::Pressed
                      : isHovered_     ? State::Hover
                                       : State::Normal);
}

void Button::OnPress(const Touch&) {
    isPressed_ = true;
    // Pressed again on its way back, the node is still shrunken; taking that scale as its own
    // would make it smaller for good.
    if (give_ == 0) ownScale_ = GetNode().LocalScale();
    ShowState();
    Ui::Get().Animate(*this);
}

void Button::OnRelease(const Touch&) {
    isPressed_ = false;
    if (give_ > 0) GetNode().SetLocalScale(ownScale_);  // until it is drawn: its edge must still be under the finger
    ShowState();
    Ui::Get().Animate(*this);
}

void Button::OnHover(bool isOver) {
    isHovered_ = isOver;
    ShowState();
}

bool Button::Animate(float seconds) {
    if (!IsRunning()) return false;
    const float target = isPressed_ ? 1 : 0;
    give_ = MoveTowards(give_, target, seconds / (isPressed_ ? kPressSeconds : kReleaseSeconds));
    // Slow at both ends: at half way `eased` is 0.5 as well, which gives a scale of 0.97.
    float eased = give_ * give_ * (3 - 2 * give_);
    GetNode().SetLocalScale(ownScale_ * (1 + (kPressedScale - 1) * eased));
    return give_ != target;
}

}  // namespace engine
