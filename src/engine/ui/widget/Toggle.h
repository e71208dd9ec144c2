#pragma once
#include "engine/objects/Callback.h"
#include "engine/ui/widget/TouchTarget.h"

namespace engine {

/// On or off, changed by a tap. `knob` slides from the left to the right of its parent, `mark` fades in when it is on.
class Toggle final : public TouchTarget {
  public:
    static void DescribeFields(Fields& fields);

    bool IsOn() const { return isOn_; }
    void SetOn(bool on);  ///< listeners hear of a change, whoever makes it
    Event<bool> onChanged;
    Event<> onTapped;  ///< by a finger; after onChanged

    bool IsInteractable() const override { return isInteractable_; }
    void SetInteractable(bool interactable);

    void OnEnable() override;
    void OnTap(const Touch&) override;
    bool Animate(float seconds) override;

  private:
    void Show();

    bool isOn_ = false;
    bool isInteractable_ = true;
    Part<UiRect> knob_, mark_;
    float shown_ = 0;           ///< 0 off, 1 on
    double lastTapTime_ = -10;  ///< real
};

}  // namespace engine
