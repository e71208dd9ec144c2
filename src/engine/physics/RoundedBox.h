#pragma once
#include <optional>

#include "engine/base/Math.h"

namespace engine {

/// The one form of all colliders and queries: a core box and all that lies within a radius of it. A plain box has no
/// radius, a sphere no core, and the core of a capsule has only a height.
struct RoundedBox {
    Vec3 center{0};
    glm::mat3 axes{1};  ///< where the sides of the core point, each of length 1
    Vec3 half{0};       ///< half the size of the core
    float radius = 0;

    bool operator==(const RoundedBox&) const = default;

    Bounds WorldBounds() const;
    /// The point itself when it lies inside.
    Vec3 ClosestPoint(Vec3 point) const;
    /// Its height stands vertical, as with nearly everything in the game.
    bool IsUpright() const { return std::abs(axes[1].y) > 0.99999f; }
    /// Seen from above, all of it lies within this distance of its centre.
    float GroundReach() const { return glm::length(IsUpright() ? Vec3(half.x, 0, half.z) : half) + radius; }
    /// Seen from above, it comes within `distance` of the point.
    bool IsNearOnGround(Vec3 point, float distance) const;
};

/// What lies between two forms.
struct Gap {
    float distance = 0;  ///< 0 when they overlap
    Vec3 direction{0};   ///< from the first to the second, of length 1 unless they overlap
};
Gap GapBetween(const RoundedBox& from, const RoundedBox& to);

/// How far `moving` gets until it touches `target`: 0 when they overlap at the start, nothing when it passes.
std::optional<float> Sweep(const RoundedBox& moving, Vec3 direction, float length, const RoundedBox& target);

/// The distance at which the ray enters the target; nothing when it starts inside.
std::optional<float> CastRay(const Ray& ray, float length, const RoundedBox& target);

/// The part of the ray, as distances, that lies within a box around the origin; `start` is above `end` when none does.
struct RaySpan {
    float start, end;
};
RaySpan ClipRay(const Ray& ray, float length, Vec3 half);

}  // namespace engine
