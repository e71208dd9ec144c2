#include "core/FGToolUtil.h"

#include <numeric>
#include <random>

#include "engine/graphics/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace fg {

std::string FGToolUtil::FormatMinSec(float seconds) {
    int whole = std::max(0, static_cast<int>(std::ceil(seconds)));
    return fmt::format("{:02}:{:02}", whole / 60, whole % 60);
}

std::string FGToolUtil::CaptureCameraJpg(Camera& camera, int width) {
    if (width < 1 || !Window::Get().StartGraphics()) return {};
    int height = std::max(1, static_cast<int>(std::lround(static_cast<float>(width) / camera.Aspect())));
    auto picture = std::make_shared<RenderTarget>(IVec2(width, height));
    std::shared_ptr<RenderTarget> usual = camera.Target();
    camera.SetTarget(picture);
    Renderer::Get().Draw(camera);
    camera.SetTarget(usual);
    return picture->Read().EncodeJpeg();
}

std::string FGToolUtil::RandomText(int length) {
    constexpr std::string_view kCharacters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    std::string text;
    for (int i = 0; i < length; ++i) text += kCharacters[Random::Get().Index(kCharacters.size())];
    return text;
}

Color FGToolUtil::RandomColor() {
    float hue = Random::Get().Range(0, 6);
    float value = Random::Get().Range(0.5f, 1);
    auto channel = [&](float center) {
        float distance = std::abs(hue - center);
        return value * std::clamp(2 - std::min(distance, 6 - distance), 0.0f, 1.0f);
    };
    return {channel(0), channel(2), channel(4), 1};
}

std::string FGToolUtil::NewId() {
    // Not from the game's chance: two games with the same seed must not make the same ids.
    static std::mt19937_64 generator{(uint64_t{std::random_device{}()} << 32) | std::random_device{}()};
    return fmt::format("{:016x}", generator());
}

const std::vector<int>& FGToolUtil::GetShuffled(int count) {
    constexpr float kChanceToChange = 0.2f;
    static std::unordered_map<int, std::vector<int>> orders;
    std::vector<int>& order = orders[count];
    bool isNew = order.empty();
    if (isNew) {
        order.resize(std::max(count, 0));
        std::iota(order.begin(), order.end(), 0);
    }
    if (isNew || Random::Get().Fraction() <= kChanceToChange) Shuffle(order);
    return order;
}

}  // namespace fg
