#include "engine/ui/widget/Joystick.h"

#include "engine/objects/Node.h"
#include "engine/ui/Ui.h"

namespace engine {

void Joystick::DescribeFields(Fields& fields) {
    fields.Add("knob", &Joystick::knob_);
}
REGISTER_COMPONENT(Joystick);

void Joystick::OnDisable() {
    TouchTarget::OnDisable();
    LetGo();
}

void Joystick::OnPress(const Touch& touch) {
    isHeld_ = true;
    Follow(touch.position);
    Ui::Get().Animate(*this);
}

void Joystick::LetGo() {
    if (!std::exchange(isHeld_, false)) return;
    Point({0, 0});
    onMoved(direction_);
}

bool Joystick::Animate(float) {
    if (isHeld_) onMoved(direction_);
    return isHeld_;
}

void Joystick::Follow(Vec2 pixel) {
    if (!isHeld_) return;
    Vec2 half = GetRect().Size() * 0.5f;
    Vec2 way = (GetRect().FromScreen(pixel) - half) / glm::max(half, Vec2(1));
    float length = glm::length(way);
    Point(length > 1 ? way / length : way);
}

void Joystick::Point(Vec2 direction) {
    direction_ = direction;
    if (knob_) knob_->SetAnchoredPosition(direction * GetRect().Size() * 0.5f);
}

}  // namespace engine
