#include "engine/tween/Ease.h"

namespace engine {
namespace {

constexpr float kOvershoot = 1.70158f;

float InBack(float t) {
    return t * t * ((kOvershoot + 1) * t - kOvershoot);
}

float OutBounce(float t) {
    constexpr float kStep = 1 / 2.75f;
    constexpr float kStrength = 7.5625f;
    if (t < kStep) return kStrength * t * t;
    if (t < 2 * kStep) return kStrength * (t - 1.5f * kStep) * (t - 1.5f * kStep) + 0.75f;
    if (t < 2.5f * kStep) return kStrength * (t - 2.25f * kStep) * (t - 2.25f * kStep) + 0.9375f;
    return kStrength * (t - 2.625f * kStep) * (t - 2.625f * kStep) + 0.984375f;
}

float OutElastic(float t) {
    if (t <= 0 || t >= 1) return t;
    return std::pow(2.0f, -10 * t) * std::sin((t - 0.075f) * 2 * kPi / 0.3f) + 1;
}

template <class In>
float Out(In in, float t) {
    return 1 - in(1 - t);
}

template <class In>
float InOut(In in, float t) {
    return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

float InSine(float t) {
    return 1 - std::cos(t * kPi / 2);
}
float InQuad(float t) {
    return t * t;
}
float InCubic(float t) {
    return t * t * t;
}

}  // namespace

float ApplyEase(Ease ease, float t) {
    switch (ease) {
        case Ease::Linear:
            return t;
        case Ease::InSine:
            return InSine(t);
        case Ease::OutSine:
            return Out(InSine, t);
        case Ease::InOutSine:
            return InOut(InSine, t);
        case Ease::InQuad:
            return InQuad(t);
        case Ease::OutQuad:
            return Out(InQuad, t);
        case Ease::InOutQuad:
            return InOut(InQuad, t);
        case Ease::InCubic:
            return InCubic(t);
        case Ease::OutCubic:
            return Out(InCubic, t);
        case Ease::InOutCubic:
            return InOut(InCubic, t);
        case Ease::InBack:
            return InBack(t);
        case Ease::OutBack:
            return Out(InBack, t);
        case Ease::InOutBack:
            return InOut(InBack, t);
        case Ease::OutBounce:
            return OutBounce(t);
        case Ease::OutElastic:
            return OutElastic(t);
    }
    return t;
}

bool ReadValue(std::string_view text, Ease& out) {
    static const std::unordered_map<std::string_view, Ease> kNames{
        {"Linear", Ease::Linear},         {"InSine", Ease::InSine},       {"OutSine", Ease::OutSine},
        {"InOutSine", Ease::InOutSine},   {"InQuad", Ease::InQuad},       {"OutQuad", Ease::OutQuad},
        {"InOutQuad", Ease::InOutQuad},   {"InCubic", Ease::InCubic},     {"OutCubic", Ease::OutCubic},
        {"InOutCubic", Ease::InOutCubic}, {"InBack", Ease::InBack},       {"OutBack", Ease::OutBack},
        {"InOutBack", Ease::InOutBack},   {"OutBounce", Ease::OutBounce}, {"OutElastic", Ease::OutElastic},
    };
    auto found = kNames.find(text);
    if (found == kNames.end()) return false;
    out = found->second;
    return true;
}

}  // namespace engine
