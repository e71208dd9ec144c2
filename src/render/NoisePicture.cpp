#include "render/NoisePicture.h"

#include <algorithm>
#include <numeric>
#include <random>

#include "engine/graphics/Texture.h"

namespace fg {
namespace {

constexpr int kSize = 256;
constexpr int kCoarsest = 8;  // blotches along a side
constexpr int kOctaves = 4;

/// Random heights that go smoothly from one to the next, `cells` of them along a side.
void AddOctave(std::vector<float>& heights, int cells, float strength, std::mt19937& random) {
    std::vector<float> corners(static_cast<size_t>(cells) * cells);
    for (float& corner : corners) corner = static_cast<float>(random() >> 8) / static_cast<float>(1 << 24);
    auto corner = [&](int x, int y) { return corners[static_cast<size_t>(y % cells) * cells + x % cells]; };
    auto ease = [](float t) { return t * t * (3 - 2 * t); };
    for (int y = 0; y < kSize; ++y) {
        float v = static_cast<float>(y * cells) / kSize;
        int row = static_cast<int>(v);
        for (int x = 0; x < kSize; ++x) {
            float u = static_cast<float>(x * cells) / kSize;
            int column = static_cast<int>(u);
            float s = ease(u - static_cast<float>(column)), t = ease(v - static_cast<float>(row));
            float low = std::lerp(corner(column, row), corner(column + 1, row), s);
            float high = std::lerp(corner(column, row + 1), corner(column + 1, row + 1), s);
            heights[static_cast<size_t>(y) * kSize + x] += std::lerp(low, high, t) * strength;
        }
    }
}

std::shared_ptr<const Texture> Make() {
    std::mt19937 random(7);
    Image image(IVec2{kSize});
    std::vector<float> heights(kSize * kSize);
    std::vector<uint32_t> order(heights.size());
    for (size_t channel = 0; channel < 4; ++channel) {
        std::fill(heights.begin(), heights.end(), 0.0f);
        for (int octave = 0; octave < kOctaves; ++octave) {
            AddOctave(heights, kCoarsest << octave, std::pow(0.5f, static_cast<float>(octave)), random);
        }
        std::iota(order.begin(), order.end(), 0u);
        std::sort(order.begin(), order.end(), [&](uint32_t a, uint32_t b) { return heights[a] < heights[b]; });
        for (size_t rank = 0; rank < order.size(); ++rank) {
            image.pixels[4 * order[rank] + channel] = static_cast<uint8_t>(rank * 256 / order.size());
        }
    }
    auto texture =
        std::make_shared<Texture>(std::move(image), Texture::Settings{.isRepeated = true, .hasMipmaps = true});
    texture->SetName("noise");
    return texture;
}

}  // namespace

std::shared_ptr<const Texture> NoisePicture() {
    // Not longer than somebody shows it: the GPU's side of a picture must not outlive the window.
    static std::weak_ptr<const Texture> shared;
    std::shared_ptr<const Texture> picture = shared.lock();
    if (!picture) shared = picture = Make();
    return picture;
}

}  // namespace fg
