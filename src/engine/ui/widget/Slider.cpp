#include "engine/ui/widget/Slider.h"

#include "engine/objects/Node.h"

namespace engine {

void Slider::DescribeFields(Fields& fields) {
    fields.Add("min", &Slider::min_);
    fields.Add("max", &Slider::max_);
    fields.Add("step", &Slider::step_);
    fields.Add("value", &Slider::value_);
    fields.Add("interactable", &Slider::isInteractable_);
    fields.Add("bar", &Slider::bar_);
    fields.Add("handle", &Slider::handle_);
}
REGISTER_COMPONENT(Slider);

void Slider::OnEnable() {
    TouchTarget::OnEnable();
    value_ = Fitting(value_);
    Show();
}

float Slider::Fitting(float value) const {
    if (step_ > 0) value = min_ + std::round((value - min_) / step_) * step_;
    return std::max(min_, std::min(max_, value));
}

void Slider::SetValue(float value) {
    value = Fitting(value);
    if (value == value_) return;
    value_ = value;
    Show();
    onChanged(value);
}

void Slider::SetRange(float min, float max, float step) {
    min_ = min;
    max_ = max;
    step_ = step;
    value_ = Fitting(value_);
    Show();
}

void Slider::SetInteractable(bool interactable) {
    isInteractable_ = interactable;
    Show();
}

void Slider::Show() {
    PaleWhenDisabled();
    float part = max_ > min_ ? (value_ - min_) / (max_ - min_) : 0;
    if (bar_) bar_->SetAnchors({0, bar_->AnchorMin().y}, {part, bar_->AnchorMax().y});
    if (handle_) handle_->SetAnchors({part, handle_->AnchorMin().y}, {part, handle_->AnchorMax().y});
}

void Slider::Follow(Vec2 pixel) {
    const Node* way = handle_ ? handle_->GetNode().Parent() : &GetNode();
    UiRect* rect = way->Get<UiRect>();
    float width = rect->Size().x;
    if (width > 0) SetValue(min_ + (max_ - min_) * rect->FromScreen(pixel).x / width);
}

}  // namespace engine
