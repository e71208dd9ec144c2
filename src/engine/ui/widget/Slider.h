#pragma once
#include "engine/objects/Callback.h"
#include "engine/ui/widget/TouchTarget.h"

namespace engine {

/// A number that is set by sliding. `bar` reaches from the left to the value, `handle` sits on it; both hang in the
/// same parent, whose width is the way of the handle.
class Slider final : public TouchTarget {
  public:
    static void DescribeFields(Fields& fields);

    float Value() const { return value_; }
    void SetValue(float value);  ///< brought into the range and onto a step; listeners hear of a change
    void SetRange(float min, float max, float step = 0);
    Event<float> onChanged;

    bool IsInteractable() const override { return isInteractable_; }
    void SetInteractable(bool interactable);

    void OnEnable() override;
    bool WantsDrag(Vec2 way) const override { return std::abs(way.x) >= std::abs(way.y); }
    // The press alone changes nothing: the finger may only be scrolling past.
    void OnDrag(const Touch& touch) override { Follow(touch.position); }
    void OnTap(const Touch& touch) override { Follow(touch.position); }

  private:
    float Fitting(float value) const;
    void Follow(Vec2 pixel);
    void Show();

    float min_ = 0, max_ = 1, step_ = 0, value_ = 0;
    bool isInteractable_ = true;
    Part<UiRect> bar_, handle_;
};

}  // namespace engine
