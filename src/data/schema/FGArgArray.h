#pragma once
#include <optional>
#include <span>
#include <string>

#include "core/Common.h"
#include "data/schema/TypedValue.h"

namespace fg {

/// Reads the arguments of script functions, which may be fewer, and of other types, than the function takes.
class FGArgArray {
  public:
    /// Nothing when there is no such argument or it is empty; what isn't a text is written as one.
    static std::optional<std::string> TryGetString(std::span<const TypedValue> args, size_t index);
    /// Nothing when there is no such argument. Throws std::invalid_argument when it can't be read as a number.
    static std::optional<float> TryGetFloat(std::span<const TypedValue> args, size_t index);
};

}  // namespace fg
