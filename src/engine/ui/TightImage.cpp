#include "engine/ui/Picture.h"

namespace engine {
namespace {

/// Shadows and lights are no part of it.
bool Covers(const Sprite::Layer& layer, Vec2 point, Vec2 size) {
    const Vec2 low = layer.inset.low, high = size - layer.inset.high;
    const float radius = std::min({layer.radius, (high.x - low.x) / 2, (high.y - low.y) / 2});
    return layer.softness == 0 && glm::distance(point, glm::clamp(point, low + radius, high - radius)) <= radius;
}

}  // namespace

/// A picture that is touched only inside its outline: beside a round one, whatever lies behind it is touched.
class TightImage final : public Picture {
  public:
    bool Contains(Vec2 point, Vec2 size) const override {
        if (!Picture::Contains(point, size)) return false;
        const SpritePtr& sprite = GetSprite();
        return !sprite || sprite->layers.empty() ||
               std::ranges::any_of(sprite->layers, [&](const auto& layer) { return Covers(layer, point, size); });
    }
};
REGISTER_COMPONENT(TightImage);

}  // namespace engine
