/*
 * Draws a sprite with its colour, button state and fill, and tells whether a touch falls on it.
 * ShownSprite picks the sprite and tint, Inside finds its place in the rectangle, and Draw paints
 * layers, symbol and texture on each other. Contains uses the same place, so that touches match
 * what is seen. Draw also notes the fill it has shown, by which SetFillAmount decides whether a
 * new drawing is due.
 */
#include "engine/ui/Picture.h"

#include "engine/graphics/Texture.h"

namespace engine {
namespace {

/// Where a button has no sprite of its own for a state, its colour tells.
Color TintOf(Picture::State state) {
    switch (state) {
        case Picture::State::Pressed:
            return {0.78f, 0.78f, 0.78f, 1};
        case Picture::State::Disabled:
            return {0.6f, 0.6f, 0.6f, 0.6f};
        default:
            return {1, 1, 1, 1};
    }
}

}  // namespace

void Picture::DescribeFields(Fields& fields) {
    fields.Add("sprite", &Picture::sprite_);
    fields.Add("color", &Picture::color_);
    fields.Add("touchable", &Picture::isTouchable_);
    fields.Add("keepAspect", &Picture::keepsAspect_);
    fields.Add("fill", &Picture::fillWay_);
    fields.Add("amount", &Picture::fillAmount_);
}
REGISTER_COMPONENT(Picture);

void Picture::SetSprite(SpritePtr sprite) {
    if (sprite_ == sprite) return;
    sprite_ = std::move(sprite);
    GetRect().MarkLayout();
}

/// A bar that creeps needn't have its whole canvas drawn anew in each frame.
void Picture::SetFillAmount(float amount) {
    constexpr float kSeenStep = 1;  // unit of the canvas, about a pixel
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (fillAmount_ == amount) return;
    fillAmount_ = amount;
    const bool isAtEnd = amount == 0 || amount == 1;
    // Measured from the amount last drawn, so that small steps add up. On a bar 200 units long
    // drawn at 0.5, an amount of 0.503 moves the edge by 0.6 units and waits, while 0.506 moves it
    // by 1.2 and is drawn. The ends don't wait, or a full bar might keep a gap.
    if (isAtEnd || std::abs(amount - drawnAmount_) * edgeWay_ >= kSeenStep) GetRect().MarkDrawing();
}

void Picture::SetState(State state) {
    if (state_ == state) return;
    state_ = state;
    GetRect().MarkDrawing();
}

SpaceNeed Picture::Measure(int axis, float) {
    float size = sprite_ ? sprite_->NaturalSize()[axis] : 0;
    return {0, size, 0};
}

Rect Picture::Inside(Vec2 size) const {
    Vec2 natural = sprite_ ? sprite_->NaturalSize() : Vec2(0);
    if (!keepsAspect_ || natural.x <= 0 || natural.y <= 0) return {0, 0, size.x, size.y};
    // A sprite of 200 x 100 in a rectangle of 300 x 300 grows by 1.5, the smaller ratio, to 300 x
    // 150, and keeps 75 units free above and below.
    Vec2 shown = natural * std::min(size.x / natural.x, size.y / natural.y);
    Vec2 corner = (size - shown) * 0.5f;
    return {corner.x, corner.y, shown.x, shown.y};
}

const Sprite* Picture::ShownSprite(Color& tint) const {
    tint = color_;
    if (!sprite_) {
        tint = tint * TintOf(state_);
        return nullptr;
    }
    const SpritePtr& own = state_ == State::Hover      ? sprite_->hover
                           : state_ == State::Pressed  ? sprite_->pressed
                           : state_ == State::Disabled ? sprite_->disabled
                                                       : sprite_;
    // A sprite made for the state keeps the plain colour; the tint is for the ordinary one that
    // stands in for it.
    if (own) return own.get();
    tint = tint * TintOf(state_);
    return sprite_.get();
}

void Picture::Draw(UiPainter& painter, Vec2 size) {
    drawnAmount_ = fillAmount_;
    // The longest way the edge can take: once round the rectangle for a radial fill, else the
    // longer side.
    edgeWay_ = fillWay_ == ImageFill::Way::Radial ? 2 * (size.x + size.y) : std::max(size.x, size.y);
    Color tint;
    const Sprite* sprite = ShownSprite(tint);
    Rect where = Inside(size);
    ImageFill fill{fillWay_, fillWay_ == ImageFill::Way::Whole ? 1 : fillAmount_};
    if (!sprite) {
        Sprite::Layer plain;
        painter.DrawShape(plain, where, tint, fill);
        return;
    }
    for (const Sprite::Layer& layer : sprite->layers) painter.DrawShape(layer, where, tint, fill);
    if (sprite->symbol) {
        Font& font = Theme::Get().FindFont("icons");
        float fontSize = std::min(size.x, size.y);
        float width = font.Find(sprite->symbol).advance * fontSize;
        // Centres the line, then moves the pen from its edge to the baseline. With size and height
        // 40, a line height of 1.2 and a descent of 0.2, that is -4 + 8 = 4.
        Vec2 pen((size.x - width) / 2, (size.y - fontSize * font.LineHeight()) / 2 + fontSize * font.Descent());
        painter.DrawCharacter(font, sprite->symbol, pen, fontSize, tint);
    }
    if (!sprite->texture) return;
    if (!sprite->triangles.empty()) {
        Rect part = sprite->Part();
        Vec2 zoom = Vec2(where.width, where.height) / Vec2(part.width, part.height);
        std::vector<Vec2> points, texels;
        for (Vec2 point : sprite->points) {
            // Outline points count from the corner of the part, so they are stretched for the
            // canvas but only shifted for the texture.
            points.push_back(Vec2(where.x, where.y) + point * zoom);
            texels.push_back(Vec2(part.x, part.y) + point);
        }
        painter.DrawMesh(sprite->texture, points, texels, sprite->triangles, tint);
    } else if (sprite->border == Insets()) {
        painter.DrawPicture(sprite->texture, sprite->Part(), where, tint, fill);
    } else {
        DrawSliced(painter, *sprite, where, tint);
    }
}

void Picture::DrawSliced(UiPainter& painter, const Sprite& sprite, const Rect& where, const Color& tint) const {
    Rect part = sprite.Part();
    Vec2 size(where.width, where.height), pixels(part.width, part.height);
    Vec2 wanted = (sprite.border.low + sprite.border.high) * sprite.scale;
    // Corners that don't fit shrink together.
    float shrink = std::min({1.0f, size.x / std::max(wanted.x, 1e-6f), size.y / std::max(wanted.y, 1e-6f)});
    // Borders of 20 pixels on both sides at scale 1 want 40 units. In a width of 30 they shrink by
    // 0.75 to 15 each, and the middle column, now without width, is skipped below.
    Vec2 low = sprite.border.low * sprite.scale * shrink, high = sprite.border.high * sprite.scale * shrink;
    const Vec2 cuts[] = {{0, 0}, low, size - high, size};
    // The texture is cut at the full border even when the corners shrink, so they are squeezed and
    // not cropped.
    const Vec2 texels[] = {{0, 0}, sprite.border.low, pixels - sprite.border.high, pixels};
    for (int y = 0; y < 3; ++y) {
        for (int x = 0; x < 3; ++x) {
            Rect target{where.x + cuts[x].x, where.y + cuts[y].y, cuts[x + 1].x - cuts[x].x, cuts[y + 1].y - cuts[y].y};
            Rect source{part.x + texels[x].x, part.y + texels[y].y, texels[x + 1].x - texels[x].x,
                        texels[y + 1].y - texels[y].y};
            if (target.width > 0 && target.height > 0) painter.DrawPicture(sprite.texture, source, target, tint);
        }
    }
}

/// A picture with an outline of its own is touched only inside that.
bool Picture::Contains(Vec2 point, Vec2 size) const {
    if (!sprite_ || sprite_->triangles.empty()) return true;
    Rect where = Inside(size), part = sprite_->Part();
    Vec2 at = (point - Vec2(where.x, where.y)) / Vec2(where.width, where.height) * Vec2(part.width, part.height);
    const auto side = [&](Vec2 a, Vec2 b) { return (b.x - a.x) * (at.y - a.y) - (b.y - a.y) * (at.x - a.x); };
    for (size_t i = 0; i + 2 < sprite_->triangles.size(); i += 3) {
        Vec2 corners[3];
        for (size_t k = 0; k < 3; ++k) corners[k] = sprite_->points[sprite_->triangles[i + k]];
        float sides[] = {side(corners[0], corners[1]), side(corners[1], corners[2]), side(corners[2], corners[0])};
        auto [least, most] = std::minmax_element(std::begin(sides), std::end(sides));
        // Signs that don't differ mean inside, whichever way round the corners go. For (0, 0),
        // (10, 0), (0, 10) the point (2, 2) gives 20, 60, 20 and is inside; (8, 8) gives 80, -60,
        // 80 and isn't.
        if (*least >= 0 || *most <= 0) return true;
    }
    return false;
}

}  // namespace engine
