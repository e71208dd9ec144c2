#pragma once
#include "engine/ui/layout/UiRect.h"

namespace engine {

/// A finger on the interface, or the mouse with its left button down. In pixels.
struct Touch {
    int finger = 0;
    Vec2 start{0};
    Vec2 position{0};
    Vec2 step{0};  ///< since the last call
};

/// What answers to fingers. A touch goes to the nearest one above the graphic that it hits.
///
/// A finger that moves away becomes a drag of the nearest one that wants it in that direction: so a button in a list
/// gives way when the list is scrolled.
class TouchTarget : public UiComponent {
  public:
    /// A disabled one still keeps touches from what lies below.
    virtual bool IsInteractable() const { return true; }
    virtual bool WantsDrag(Vec2) const { return false; }
    /// One sees the scene through it, and turns and zooms that with the mouse.
    virtual bool IsClear() const { return false; }

    /// A finger comes down on it, or on what it holds, while it may move by itself. True when it moved too fast for
    /// anybody to aim there: the touch only stops it.
    virtual bool Stop() { return false; }
    virtual void OnPress(const Touch&) {}
    virtual void OnDrag(const Touch&) {}
    /// The finger has left the screen or plays elsewhere now. After every OnPress, and after the last OnDrag.
    virtual void OnRelease(const Touch&) {}
    /// It went up where it had come down, without a drag; after OnRelease.
    virtual void OnTap(const Touch&) {}
    virtual void OnHover(bool) {}  ///< of a mouse
    /// False when the next one above should have it.
    virtual bool OnWheel(float) { return false; }
    /// See Ui::Animate. In real seconds: an interface moves while the game is paused.
    virtual bool Animate(float) { return false; }

  protected:
    void PaleWhenDisabled() {
        constexpr float kDisabledAlpha = 0.45f;
        GetRect().SetAlpha(IsInteractable() ? 1 : kDisabledAlpha);
    }
};

}  // namespace engine
