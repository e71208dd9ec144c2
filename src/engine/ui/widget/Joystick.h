#pragma once
#include "engine/objects/Callback.h"
#include "engine/ui/widget/TouchTarget.h"

namespace engine {

/// A stick on the screen: its `knob`, in the middle of the rectangle, follows the finger up to the edge.
class Joystick final : public TouchTarget {
  public:
    static void DescribeFields(Fields& fields);

    /// Right and up are positive, 1 is the edge; zero while nobody holds it.
    Vec2 Direction() const { return direction_; }
    /// Every frame while it is held, and once with zero when it is let go.
    Event<Vec2> onMoved;

    void OnDisable() override;
    bool WantsDrag(Vec2) const override { return true; }
    void OnPress(const Touch& touch) override;
    void OnDrag(const Touch& touch) override { Follow(touch.position); }
    void OnRelease(const Touch&) override { LetGo(); }
    bool Animate(float seconds) override;

  private:
    void LetGo();
    void Follow(Vec2 pixel);
    void Point(Vec2 direction);

    Part<UiRect> knob_;
    Vec2 direction_{0};
    bool isHeld_ = false;
};

}  // namespace engine
