#pragma once
#include "engine/ui/Theme.h"
#include "engine/ui/layout/UiRect.h"

namespace engine {

class UiPainter;

/// Something that is seen in its rectangle.
class Graphic : public UiComponent {
  public:
    const Color& GetColor() const { return color_; }
    void SetColor(const Color& color);

    /// Takes the touches that fall on it, for the nearest TouchTarget above or for nobody; else they go through.
    bool IsTouchable() const { return isTouchable_; }

    /// Draws into (0, 0) to `size`.
    virtual void Draw(UiPainter& painter, Vec2 size) = 0;
    /// Whether a touch at this point of the rectangle falls on it; the point lies inside.
    virtual bool Contains(Vec2, Vec2) const { return true; }
    /// What it asks for when its rectangle has an automatic size; `width` is known when `axis` is 1.
    virtual SpaceNeed Measure(int, float) { return {}; }

  protected:
    ThemeColor color_;
    bool isTouchable_ = false;
};

}  // namespace engine
