#pragma once
#include <string_view>

#include "engine/base/Math.h"

namespace engine {

/// Distances from the edges. In templates one number, (sideways, up and down) or (left, bottom, right, top).
struct Insets {
    Vec2 low{0};   ///< left, bottom
    Vec2 high{0};  ///< right, top
    float Sum(int axis) const { return low[axis] + high[axis]; }
    bool operator==(const Insets&) const = default;
};
bool ReadValue(std::string_view text, Insets& out);

/// Where something sits in a space that is larger: 0 left or bottom, 1 right or top. In templates also by name: left,
/// center, right, top, bottom, top-left ...
struct Alignment {
    Vec2 at{0.5f};
};
bool ReadValue(std::string_view text, Alignment& out);

}  // namespace engine
