#pragma once
#include <initializer_list>
#include <string_view>
#include <type_traits>
#include <utility>

namespace engine {

/// Reads one of the words; false, and `out` stays as it is, for any other text.
template <class Value>
bool ReadWord(std::string_view text, Value& out,
              std::initializer_list<std::pair<std::string_view, std::type_identity_t<Value>>> words) {
    for (const auto& [word, value] : words) {
        if (word != text) continue;
        out = value;
        return true;
    }
    return false;
}

}  // namespace engine
