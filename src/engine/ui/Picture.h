#pragma once
#include "engine/ui/Graphic.h"
#include "engine/ui/UiPainter.h"

namespace engine {

/// Shows a sprite, or a plain rectangle of its colour without one. A sprite with a border is sliced, so that its
/// corners keep their size.
class Picture : public Graphic {
  public:
    enum class State { Normal, Hover, Pressed, Disabled };

    Picture() { isTouchable_ = true; }
    static void DescribeFields(Fields& fields);

    const SpritePtr& GetSprite() const { return sprite_; }
    void SetSprite(SpritePtr sprite);
    /// Shows a whole texture, such as a picture drawn while the game runs.
    void SetTexture(std::shared_ptr<const Texture> texture) { SetSprite(MakeSprite(std::move(texture))); }

    void SetFillAmount(float amount);  ///< 0 to 1; nothing is filled when it isn't a number
    /// How a button looks that is pressed and so on.
    void SetState(State state);

    void Draw(UiPainter& painter, Vec2 size) override;
    bool Contains(Vec2 point, Vec2 size) const override;
    SpaceNeed Measure(int axis, float width) override;

  protected:
    /// Where the sprite lies in a rectangle of this size.
    Rect Inside(Vec2 size) const;

  private:
    const Sprite* ShownSprite(Color& tint) const;
    void DrawSliced(UiPainter& painter, const Sprite& sprite, const Rect& where, const Color& tint) const;

    SpritePtr sprite_;
    ImageFill::Way fillWay_ = ImageFill::Way::Whole;
    float fillAmount_ = 1;
    float drawnAmount_ = 0, edgeWay_ = INFINITY;  // as last drawn; the way in units that an edge goes from 0 to 1
    bool keepsAspect_ = false;
    State state_ = State::Normal;
};

}  // namespace engine
