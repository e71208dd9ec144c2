/*
 * Decodes a map's preview into a sprite at most 512 pixels wide; a missing or undecodable preview
 * gives null.
 */
#include "dialogs/files/MapPicture.h"

#include "engine/graphics/Image.h"
#include "engine/graphics/Texture.h"

namespace fg {

SpritePtr ReadMapPicture(const MapProjectRecord& project) {
    constexpr int kWidth = 512;
    const std::optional<std::string> bytes = project.PreviewBytes();
    std::optional<Image> image = bytes ? Image::Decode(*bytes, project.folder) : std::nullopt;
    if (!image) return nullptr;
    // Keeps the proportions: 1024 × 768 becomes 512 × 384. The height is kept at 1 or more, as
    // 2000 × 3 would round down to 0.
    if (image->size.x > kWidth) image = image->Scale({kWidth, std::max(1, image->size.y * kWidth / image->size.x)});
    return MakeSprite(std::make_shared<Texture>(std::move(*image), Texture::Settings{.hasMipmaps = true}));
}

}  // namespace fg
