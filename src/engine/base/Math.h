#pragma once
// Space: left-handed, y up, +z north, +x east, one unit a tile. Yaw in degrees, clockwise from above: 90 turns +z
// to +x. Positive pitch looks down. Screen points are pixels from the bottom left.

#define GLM_FORCE_SILENT_WARNINGS
#define GLM_ENABLE_EXPERIMENTAL
#include <algorithm>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using IVec2 = glm::ivec2;
using IVec3 = glm::ivec3;
using Mat4 = glm::mat4;
using Quat = glm::quat;

constexpr float kPi = 3.14159265358979f;
constexpr float kDegrees = kPi / 180.0f;  ///< times degrees gives radians

/// Components 0 to 1, not multiplied by alpha, in the sRGB space that people write colours in.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    Color operator*(const Color& other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
};
/// From one colour to the other; `share` from 0 to 1.
Color Mix(const Color& from, const Color& to, float share);

struct Ray {
    Vec3 origin{0};
    Vec3 direction{0, 0, 1};  ///< of length 1
    Vec3 At(float distance) const { return origin + direction * distance; }
};

/// An axis-aligned box.
struct Bounds {
    Vec3 min{0};
    Vec3 max{0};
    Vec3 Center() const { return (min + max) * 0.5f; }
    Vec3 HalfSize() const { return (max - min) * 0.5f; }
    void Include(Vec3 point) {
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
};

/// x and y are the bottom left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool Contains(Vec2 point) const {
        return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height;
    }
};

/// A step nearer to the goal, and never past it.
template <class Number>
Number MoveTowards(Number now, Number goal, Number step) {
    return std::clamp(goal, now - step, now + step);
}

/// Brings an angle into [0, 360).
double WrapDegrees(double degrees);

/// A rotation from pitch (x), yaw (y) and roll (z) in degrees: roll first, then pitch, then yaw.
Quat FromEuler(Vec3 degrees);

/// Pitch, yaw and roll in degrees, each in [0, 360). A yaw within a thousandth of a whole degree is made whole.
Vec3 ToEuler(const Quat& rotation);

/// Looks along the direction with the world's up; no turn for a direction without length.
Quat LookRotation(Vec3 direction);

/// Zero for a vector that is shorter than 0.00001.
Vec3 SafeNormalize(Vec3 vector);

}  // namespace engine
