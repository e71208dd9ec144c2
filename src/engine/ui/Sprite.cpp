/*
 * Works out the pixels and the size that a sprite takes up, reads sprites by name and makes them
 * from textures.
 */
#include "engine/ui/Sprite.h"

#include "engine/graphics/Texture.h"
#include "engine/ui/Theme.h"

namespace engine {

Rect Sprite::Part() const {
    if (!texture || part.width > 0) return part;
    return {0, 0, static_cast<float>(texture->Size().x), static_cast<float>(texture->Size().y)};
}

Vec2 Sprite::NaturalSize() const {
    Rect pixels = Part();
    // A part of 200 x 100 pixels at a scale of 0.5 gives 100 x 50 units.
    return Vec2(pixels.width, pixels.height) * scale;
}

bool ReadValue(std::string_view text, SpritePtr& out) {
    if (text == "none") {
        out = nullptr;
        return true;
    }
    SpritePtr found = Theme::Get().FindSprite(std::string(text));
    // An unknown name leaves the old sprite in place.
    if (found) out = found;
    return found != nullptr;
}

SpritePtr MakeSprite(std::shared_ptr<const Texture> texture, std::string name) {
    auto sprite = std::make_shared<Sprite>();
    sprite->texture = std::move(texture);
    sprite->name = std::move(name);
    return sprite;
}

}  // namespace engine
