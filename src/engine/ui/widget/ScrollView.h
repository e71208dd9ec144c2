#pragma once
#include "engine/ui/widget/TouchTarget.h"

namespace engine {

/// Shows a part of its child "Viewport/Content", which fingers and the wheel move; it glides on when it is let go and
/// comes back from beyond its ends. The viewport clips when it has a UiClip. `bar` is the thumb of a scroll bar, which
/// hangs in the bar.
class ScrollView final : public TouchTarget {
  public:
    static void DescribeFields(Fields& fields);

    UiRect* Content() const { return content_; }
    /// How far it has been scrolled: (0, 0) is the left and the bottom end, (1, 1) the right and the top.
    Vec2 Position();
    void SetPosition(Vec2 position);
    /// Scrolls no further than it must.
    void Show(UiRect& rect);

    void OnCreate() override;
    void OnEnable() override;
    void OnLateUpdate() override;

    bool WantsDrag(Vec2 way) const override;
    bool Stop() override;
    void OnPress(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;
    void OnRelease(const Touch& touch) override;
    bool OnWheel(float notches) override;

  private:
    bool Moves(int axis) const { return axis == 0 ? isHorizontal_ : isVertical_; }
    /// From the nearest allowed place; zero when the content is inside.
    Vec2 Beyond();
    void MoveBy(Vec2 way);
    void ShowBar();

    bool isHorizontal_ = false;
    bool isVertical_ = true;
    Part<UiRect> bar_;

    UiRect* viewport_ = nullptr;
    UiRect* content_ = nullptr;
    bool isHeld_ = false;
    Vec2 velocity_{0};  ///< units of the canvas a second
    Vec2 heldMove_{0};  ///< while held: since the last frame
};

}  // namespace engine
