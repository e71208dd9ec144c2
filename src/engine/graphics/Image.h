#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

/// Pixels on the CPU: red, green, blue and alpha, a byte each, not multiplied by alpha. Rows go from the bottom up, as
/// on the screen.
struct Image {
    Image() = default;
    explicit Image(IVec2 pixels, Color fill = {0, 0, 0, 0});

    static constexpr int kLargestSide = 2048;   ///< of what others may have made: a small file can hold a huge picture
    static constexpr int kLargestPhoto = 8192;  ///< of the player's own
    /// A JPEG or PNG; nothing, and logged with `name`, when it is broken or has more pixels a side.
    static std::optional<Image> Decode(std::string_view file, std::string_view name, int largestSide = kLargestSide);
    std::string EncodePng() const;
    std::string EncodeJpeg(int quality = 75) const;

    bool IsEmpty() const { return pixels.empty(); }
    uint8_t* At(int x, int y) { return &pixels[4 * (static_cast<size_t>(y) * size.x + x)]; }
    const uint8_t* At(int x, int y) const { return &pixels[4 * (static_cast<size_t>(y) * size.x + x)]; }

    /// The part that lies inside the image.
    Image Crop(IVec2 bottomLeft, IVec2 pixels) const;
    Image Scale(IVec2 pixels) const;

    IVec2 size{0};
    std::vector<uint8_t> pixels;
};

}  // namespace engine
