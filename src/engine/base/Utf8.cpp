/*
 * Encodes characters as UTF-8 and repairs text by decoding it with NextCharacter and encoding each
 * result again.
 */
#include "engine/base/Utf8.h"

namespace engine {

void AppendUtf8(std::string& text, char32_t character) {
    const auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    const auto addFollowing = [&](int shift) { add(0x80 | ((character >> shift) & 0x3F)); };
    if (character < 0x80) {
        add(character);
    } else if (character < 0x800) {
        // 0xE9 becomes 0xC3 0xA9: its upper bits go into the lead byte, the lower six into the
        // following one.
        add(0xC0 | (character >> 6));
        addFollowing(0);
    } else if (character < 0x10000) {
        add(0xE0 | (character >> 12));
        addFollowing(6);
        addFollowing(0);
    } else {
        add(0xF0 | (character >> 18));
        addFollowing(12);
        addFollowing(6);
        addFollowing(0);
    }
}

std::string ToValidUtf8(std::string_view text) {
    std::string valid;
    // Just a first guess: one bad byte grows to three.
    valid.reserve(text.size());
    for (size_t at = 0; at < text.size();) AppendUtf8(valid, NextCharacter(text, at));
    return valid;
}

}  // namespace engine
