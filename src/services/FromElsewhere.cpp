#include "services/FromElsewhere.h"

#include <algorithm>

namespace fg {

std::string Shortened(const std::string& text, size_t mostBytes) {
    size_t end = std::min(text.size(), mostBytes);
    while (end > 0 && end < text.size() && (text[end] & 0xC0) == 0x80) --end;  // within a character
    return text.substr(0, end);
}

bool IsSafeId(std::string_view id) {
    constexpr size_t kLongest = 64;
    return !id.empty() && id.size() <= kLongest && std::ranges::all_of(id, [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_' || c == '-';
    });
}

}  // namespace fg
