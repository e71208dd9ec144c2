#pragma once
#include <string>
#include <string_view>

namespace engine {

/// What stands for bytes that aren't UTF-8.
inline constexpr char32_t kReplacementCharacter = 0xFFFD;

/// The character that begins at `at`, which must lie inside the text; moves `at` behind it. An incomplete, overlong or
/// otherwise invalid sequence gives one kReplacementCharacter and clears `valid`, when it is asked for.
constexpr char32_t NextCharacter(std::string_view text, size_t& at, bool* valid = nullptr) {
    const auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned char lead = byte(at++);
    if (lead < 0x80) return lead;

    const int following = lead >= 0xC2 && lead <= 0xDF   ? 1
                          : lead >= 0xE0 && lead <= 0xEF ? 2
                          : lead >= 0xF0 && lead <= 0xF4 ? 3
                                                         : 0;
    // The second byte has a narrower range where a sequence would be overlong, a surrogate or above U+10FFFF.
    unsigned char low = lead == 0xE0 ? 0xA0 : lead == 0xF0 ? 0x90 : 0x80;
    unsigned char high = lead == 0xED ? 0x9F : lead == 0xF4 ? 0x8F : 0xBF;
    char32_t character = lead & (0x3F >> following);
    bool complete = following > 0;
    for (int i = 0; i < following && complete; ++i) {
        complete = at < text.size() && byte(at) >= low && byte(at) <= high;
        if (complete) character = (character << 6) | (byte(at++) & 0x3F);
        low = 0x80;
        high = 0xBF;
    }
    if (complete) return character;
    if (valid) *valid = false;
    return kReplacementCharacter;
}

constexpr bool IsUtf8(std::string_view text) {
    bool valid = true;
    for (size_t at = 0; at < text.size() && valid;) NextCharacter(text, at, &valid);
    return valid;
}

void AppendUtf8(std::string& text, char32_t character);

/// The text with every invalid sequence replaced by U+FFFD.
std::string ToValidUtf8(std::string_view text);

}  // namespace engine
