#include "data/schema/FGArgArray.h"

#include <stdexcept>

#include "engine/base/Outline.h"

namespace fg {

std::optional<std::string> FGArgArray::TryGetString(std::span<const TypedValue> args, size_t index) {
    if (index >= args.size()) return std::nullopt;
    std::string text = std::visit(
        [](const auto& value) {
            if constexpr (std::is_same_v<std::decay_t<decltype(value)>, std::monostate>) {
                return std::string();
            } else {
                return fmt::format("{}", value);
            }
        },
        args[index]);
    return text.empty() ? std::nullopt : std::optional(text);
}

std::optional<float> FGArgArray::TryGetFloat(std::span<const TypedValue> args, size_t index) {
    if (index >= args.size()) return std::nullopt;
    const auto* text = std::get_if<std::string>(&args[index]);
    if (!text) {
        return std::visit(
            [](const auto& value) {
                if constexpr (std::is_arithmetic_v<std::decay_t<decltype(value)>>) {
                    return static_cast<float>(value);
                } else {
                    return 0.0f;
                }
            },
            args[index]);
    }
    float number = 0;
    if (!ReadValue(*text, number)) throw std::invalid_argument(fmt::format("'{}' is no number", *text));
    return number;
}

}  // namespace fg
