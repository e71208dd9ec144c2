#pragma once
#include <cstdint>

#include "core/Common.h"
#include "engine/base/Math.h"

namespace fg {

/// Which of a wall's five models joins its neighbours, and how it is turned.
struct WallShape {
    /// The neighbours, in the order of their bits.
    static constexpr IVec2 kSides[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
    static WallShape Join(uint32_t sides);

    int piece;  ///< from 1: straight, end, branch, cross, corner
    float yaw;
};

}  // namespace fg
