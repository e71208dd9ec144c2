/*
 * Fills, encodes, crops and scales images, leaving the file formats and the resampling to the stb
 * libraries. Each operation gives a new string or image and leaves its source alone. Empty images
 * are caught before stb is called, so they give an empty file, or a blank image of the wanted size
 * when scaled.
 */
#include "engine/graphics/Image.h"

// The library is compiled here, for nobody else.
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
#pragma GCC diagnostic ignored "-Wunused-function"
#pragma GCC diagnostic ignored "-Wshadow"
#define STB_IMAGE_WRITE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STBI_WRITE_NO_STDIO
#include <stb/stb_image_write.h>
#define STB_IMAGE_RESIZE_STATIC
#define STB_IMAGE_RESIZE_IMPLEMENTATION
#include <stb/stb_image_resize.h>
#pragma GCC diagnostic pop

namespace engine {
namespace {

uint8_t ToByte(float value) {
    // Rounds to the nearest step: 0.5 becomes 127.5 and then 128, while 1.2 is clamped to 255.
    return static_cast<uint8_t>(std::lround(glm::clamp(value, 0.0f, 1.0f) * 255));
}

// The writer may call this several times for one file, so each piece goes to the end of the string
// behind out.
void AppendBytes(void* out, void* data, int size) {
    static_cast<std::string*>(out)->append(static_cast<char*>(data), static_cast<size_t>(size));
}

/// Files begin with the top row.
std::vector<uint8_t> TurnOver(const Image& image) {
    std::vector<uint8_t> turned(image.pixels.size());
    size_t row = static_cast<size_t>(image.size.x) * 4;
    for (int y = 0; y < image.size.y; ++y) std::memcpy(&turned[y * row], image.At(0, image.size.y - 1 - y), row);
    return turned;
}

}  // namespace

// Negative sides become 0; otherwise the conversion to size_t below would ask for a huge buffer.
Image::Image(IVec2 pixels_, Color fill) : size(glm::max(pixels_, IVec2(0))) {
    const uint8_t bytes[4] = {ToByte(fill.r), ToByte(fill.g), ToByte(fill.b), ToByte(fill.a)};
    pixels.resize(static_cast<size_t>(size.x) * size.y * 4);
    for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = bytes[i % 4];
}

std::string Image::EncodePng() const {
    std::string file;
    // The turned copy is a temporary that lives until the call returns. The last argument is the
    // length of a row in bytes.
    if (!IsEmpty()) stbi_write_png_to_func(AppendBytes, &file, size.x, size.y, 4, TurnOver(*this).data(), size.x * 4);
    return file;
}

std::string Image::EncodeJpeg(int quality) const {
    std::string file;
    // JPEG has no alpha, so the writer ignores the fourth channel.
    if (!IsEmpty()) stbi_write_jpg_to_func(AppendBytes, &file, size.x, size.y, 4, TurnOver(*this).data(), quality);
    return file;
}

Image Image::Crop(IVec2 bottomLeft, IVec2 wanted) const {
    IVec2 from = glm::clamp(bottomLeft, IVec2(0), size);
    // Clamping to at least from keeps the size from going negative. In an image 10 wide, 5 pixels
    // from -2 give 0 to 3, so 3 remain.
    IVec2 to = glm::clamp(bottomLeft + wanted, from, size);
    Image part(to - from);
    // An empty part has no pixel that At could point to.
    if (part.IsEmpty()) return part;
    for (int y = 0; y < part.size.y; ++y) {
        std::memcpy(part.At(0, y), At(from.x, from.y + y), static_cast<size_t>(part.size.x) * 4);
    }
    return part;
}

Image Image::Scale(IVec2 wanted) const {
    Image scaled(wanted);
    if (IsEmpty() || scaled.IsEmpty()) return scaled;
    // A stride of 0 means rows without gaps; then come 4 channels, with alpha at index 3. The
    // function blends in linear light and, with flags 0, weights colours by alpha, so that
    // see-through pixels don't tint their neighbours.
    stbir_resize_uint8_srgb(pixels.data(), size.x, size.y, 0, scaled.pixels.data(), wanted.x, wanted.y, 0, 4, 3, 0);
    return scaled;
}

}  // namespace engine
