#pragma once
#include <cmath>
#include <cstdint>

#include "core/Common.h"
#include "engine/base/Math.h"

namespace fg {

/// A number from 0 to 1 that depends on nothing but the cell and the seed.
inline float CellChance(IVec2 cell, uint32_t seed = 0) {
    uint32_t mix = seed * 2654435761u ^ static_cast<uint32_t>(cell.x) * 2246822519u;
    mix = (mix ^ (mix >> 15)) * 3266489917u ^ static_cast<uint32_t>(cell.y) * 668265263u;
    mix = (mix ^ (mix >> 13)) * 2246822519u;
    mix = (mix ^ (mix >> 16)) * 3266489917u;
    return static_cast<float>((mix ^ (mix >> 15)) >> 8) / static_cast<float>(1u << 24);
}

/// Hills and valleys from 0 to 1, a step of 1 apart.
inline float SmoothNoise(Vec2 point, uint32_t seed = 0) {
    Vec2 cell = glm::floor(point), inside = point - cell;
    inside = inside * inside * (3.0f - 2.0f * inside);
    IVec2 corner(cell);
    float low = glm::mix(CellChance(corner, seed), CellChance(corner + IVec2(1, 0), seed), inside.x);
    float high = glm::mix(CellChance(corner + IVec2(0, 1), seed), CellChance(corner + IVec2(1, 1), seed), inside.x);
    return glm::mix(low, high, inside.y);
}

}  // namespace fg
