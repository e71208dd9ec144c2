#include "render/FowTexture.h"

#include "engine/frame/Clock.h"
#include "engine/graphics/Texture.h"
#include "engine/render/Renderer.h"
#include "render/NoisePicture.h"

namespace fg {
namespace {

constexpr int kFull = 255;

uint8_t Ease(uint8_t now, bool isOn, int step) {
    return static_cast<uint8_t>(MoveTowards<int>(now, isOn ? kFull : 0, step));
}

}  // namespace

FowTexture::FowTexture(IVec2 mapSize)
    : size_(mapSize),
      picture_(std::make_shared<Texture>(Image(mapSize))),
      row_({mapSize.x, 1}),
      tiles_(static_cast<size_t>(mapSize.x) * mapSize.y),
      isMoving_(static_cast<size_t>(mapSize.y)) {
    Renderer& renderer = Renderer::Get();
    renderer.SetGlobal("_FOW_RT", std::shared_ptr<const Texture>(picture_));
    renderer.SetGlobal("_FOW_RT_SIZE", static_cast<float>(mapSize.y));
    renderer.SetGlobal("_FOW_RT_OFFSET", Vec4(0));
    renderer.SetGlobal("fogNoise", NoisePicture());
    renderer.SetFeature("Fow Blit", true);
}

void FowTexture::Show(std::span<const FowStatus> tiles) {
    const auto width = static_cast<size_t>(size_.x);
    for (size_t y = 0; y < isMoving_.size() && tiles.size() == tiles_.size(); ++y) {
        const std::span<const FowStatus> now = tiles.subspan(y * width, width);
        const std::span<FowStatus> before = std::span(tiles_).subspan(y * width, width);
        if (std::ranges::equal(now, before)) continue;
        std::ranges::copy(now, before.begin());
        isMoving_[y] = true;
    }
}

void FowTexture::Tick() {
    constexpr float kSeconds = 0.5f;  // in which clouds part and close
    const int eased = static_cast<int>(Clock::Get().RealDelta() * kFull / kSeconds);
    const int step = std::exchange(isComplete_, true) ? std::clamp(eased, 1, kFull) : kFull;
    for (int y = 0; y < size_.y; ++y) {
        if (isMoving_[static_cast<size_t>(y)]) EaseRow(y, step);
    }
}

void FowTexture::EaseRow(int y, int step) {
    bool isMoving = false;
    for (int x = 0; x < size_.x; ++x) {
        const FowStatus status = tiles_[static_cast<size_t>(y) * size_.x + x];
        const uint8_t* before = picture_->Pixels().At(x, y);
        uint8_t* pixel = row_.At(x, 0);
        pixel[0] = Ease(before[0], status != FowStatus::Black, step);
        pixel[1] = Ease(before[1], status == FowStatus::InView, step);
        isMoving |= pixel[0] != before[0] || pixel[1] != before[1];
    }
    isMoving_[static_cast<size_t>(y)] = isMoving;
    if (isMoving) picture_->SetPart({0, y}, row_);
}

}  // namespace fg
