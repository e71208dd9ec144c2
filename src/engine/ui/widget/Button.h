#pragma once
#include "engine/objects/Callback.h"
#include "engine/ui/widget/TouchTarget.h"

namespace engine {

/// Calls its listeners when it is tapped. It shows its state on the picture of its own node and gives way a little
/// under the finger.
class Button : public TouchTarget {
  public:
    static void DescribeFields(Fields& fields);

    Event<> onClick;

    bool IsInteractable() const override { return isInteractable_; }
    void SetInteractable(bool interactable);

    void OnEnable() override;
    void OnDisable() override;
    void OnPress(const Touch& touch) override;
    void OnRelease(const Touch& touch) override;
    void OnTap(const Touch&) override { onClick(); }
    void OnHover(bool isOver) override;
    bool Animate(float seconds) override;

  private:
    void ShowState();
    void DimContent(bool isDimmed);

    bool isInteractable_ = true;
    bool isDimmed_ = false;
    bool isHovered_ = false;
    bool isPressed_ = false;
    float give_ = 0;    ///< 0 at rest, 1 pressed
    Vec3 ownScale_{1};  ///< of the node, while it gives way
};

}  // namespace engine
