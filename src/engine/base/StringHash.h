#pragma once
#include <cstdint>

#include "engine/base/Utf8.h"

namespace engine {

/// The 32-bit hash by which stored and sent data name a string id. It runs over the UTF-16 units of the UTF-8 text and
/// ends at a zero; for a literal it costs nothing: `constexpr int32_t kIdle = StringHash("Idle");`
constexpr int32_t StringHash(std::string_view text) {
    uint32_t hashes[2] = {5381, 5381};
    int turn = 0;
    const auto add = [&](uint32_t unit) {
        hashes[turn] = (hashes[turn] * 33) ^ unit;
        turn ^= 1;
    };
    for (size_t at = 0; at < text.size() && text[at] != '\0';) {
        const char32_t character = NextCharacter(text, at);
        if (character < 0x10000) {
            add(character);
        } else {
            add(0xD800 + ((character - 0x10000) >> 10));
            add(0xDC00 + (character & 0x3FF));
        }
    }
    return static_cast<int32_t>(hashes[0] + hashes[1] * 1566083941u);
}

}  // namespace engine
