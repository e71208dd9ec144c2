#include "core/FGToolUtil.h"

#include <charconv>
#include <ctime>

#include "engine/base/Utf8.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/text/Texts.h"

namespace fg {
namespace {

constexpr size_t kEscapeLength = 6;

/// The UTF-16 unit that the text begins with as \u and four hexadecimal digits.
std::optional<char32_t> ReadEscape(std::string_view text) {
    if (text.size() < kEscapeLength || text[0] != '\\' || (text[1] != 'u' && text[1] != 'U')) return std::nullopt;
    uint16_t unit = 0;
    const char* end = text.data() + kEscapeLength;
    if (std::from_chars(text.data() + 2, end, unit, 16).ptr != end) return std::nullopt;
    return unit;
}

bool IsFirstHalf(char32_t unit) {
    return unit >= 0xD800 && unit < 0xDC00;
}
bool IsSecondHalf(char32_t unit) {
    return unit >= 0xDC00 && unit < 0xE000;
}

float AlphaOf(const Graphic& graphic) {
    return graphic.GetColor().a;
}
float AlphaOf(const SpriteRenderer& sprite) {
    return sprite.color.a;
}
float AlphaOf(MeshRenderer& mesh) {
    return mesh.OwnMaterial().GetColor().a;
}

void SetAlpha(Graphic& graphic, float alpha) {
    graphic.SetColor(graphic.GetColor().WithAlpha(alpha));
}
void SetAlpha(SpriteRenderer& sprite, float alpha) {
    sprite.color.a = alpha;
}
void SetAlpha(MeshRenderer& mesh, float alpha) {
    Material& material = mesh.OwnMaterial();
    material.SetColor(material.GetColor().WithAlpha(alpha));
    if (alpha < 1 && material.blend == DrawState::Blend::None) material.blend = DrawState::Blend::Alpha;
}

template <class T, class Visit>
void VisitAll(const Node& root, Visit visit) {
    std::vector<T*> found;
    root.Collect(found, true);
    for (T* one : found) visit(*one);
}

template <class Visit>
void VisitAllShown(const Node* root, Visit visit) {
    if (!root) return;
    VisitAll<Graphic>(*root, visit);
    VisitAll<SpriteRenderer>(*root, visit);
    VisitAll<MeshRenderer>(*root, visit);
}

}  // namespace

std::string FGToolUtil::FormatMinSec(float seconds) {
    int whole = std::max(0, static_cast<int>(std::ceil(seconds)));
    return fmt::format("{:02}:{:02}", whole / 60, whole % 60);
}

std::string FGToolUtil::FormatTime(std::chrono::system_clock::time_point time, const std::string& formatKey) {
    const std::time_t seconds = std::chrono::system_clock::to_time_t(time);
    std::tm parts{};
    localtime_r(&seconds, &parts);
    char text[64];
    return {text, std::strftime(text, sizeof(text), Texts::Get().Find(formatKey).c_str(), &parts)};
}

std::string FGToolUtil::UnescapeUnicode(std::string_view text) {
    std::string plain;
    for (size_t at = 0; at < text.size();) {
        std::optional<char32_t> character = ReadEscape(text.substr(at));
        if (!character) {
            plain += text[at++];
            continue;
        }
        at += kEscapeLength;
        if (std::optional<char32_t> next = ReadEscape(text.substr(at));
            next && IsFirstHalf(*character) && IsSecondHalf(*next)) {
            character = 0x10000 + ((*character - 0xD800) << 10) + (*next - 0xDC00);
            at += kEscapeLength;
        }
        bool isHalf = IsFirstHalf(*character) || IsSecondHalf(*character);
        AppendUtf8(plain, isHalf ? kReplacementCharacter : *character);
    }
    return plain;
}

void FGToolUtil::ResetLocalTransform(Node& node) {
    node.SetLocalPosition(Vec3(0));
    node.SetLocalEuler(Vec3(0));
    node.SetLocalScale(Vec3(1));
}

void FGToolUtil::SetAlphaAll(Node* root, float alpha) {
    VisitAllShown(root, [alpha](auto& shown) { SetAlpha(shown, alpha); });
}

std::vector<Tween> FGToolUtil::FadeAllGraphics(Node* root, float seconds, float alpha) {
    std::vector<Tween> tweens;
    VisitAllShown(root, [&](auto& shown) {
        tweens.push_back(Tweens::Value(
            shown, [&shown] { return AlphaOf(shown); }, [&shown](float a) { SetAlpha(shown, a); }, alpha, seconds));
    });
    return tweens;
}

std::string FGToolUtil::CaptureMainCameraJpg(int width) {
    Camera* camera = Camera::Main();
    return camera ? CaptureCameraJpg(*camera, width) : std::string();
}

std::string FGToolUtil::CaptureCameraJpg(Camera& camera, int width) {
    if (width < 1) return {};
    int height = std::max(1, static_cast<int>(std::lround(static_cast<float>(width) / camera.Aspect())));
    std::optional<Image> picture = camera.TakePicture({width, height});
    return picture ? picture->EncodeJpeg() : std::string();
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

}  // namespace fg
