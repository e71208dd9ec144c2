#include "engine/physics/RoundedBox.h"

#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include "engine/physics/Bullet.h"

namespace engine {
namespace {

constexpr float kTouching = 0.0005f;  // closer counts as contact; the solver below is exact to a tenth of it
constexpr float kSky = 1000;          // above and below everything
constexpr int kMostSweepSteps = 32;

Vec3 ToLocal(const RoundedBox& box, Vec3 point) {
    return (point - box.center) * box.axes;  // a row vector: the inverse of a rotation is its transpose
}

/// The core without the radius, as Bullet sees it.
struct Core {
    explicit Core(const RoundedBox& box) : shape(ToBullet(box.half)), place(ToBullet(box.axes, box.center)) {
        shape.setMargin(0);
    }
    btBoxShape shape;
    btTransform place;
};

}  // namespace

Bounds RoundedBox::WorldBounds() const {
    Vec3 size = glm::abs(axes[0]) * half.x + glm::abs(axes[1]) * half.y + glm::abs(axes[2]) * half.z + Vec3(radius);
    return {center - size, center + size};
}

Vec3 RoundedBox::ClosestPoint(Vec3 point) const {
    Vec3 inCore = center + axes * glm::clamp(ToLocal(*this, point), -half, half);
    Vec3 offset = point - inCore;
    float distance = glm::length(offset);
    return distance <= radius ? point : inCore + offset * (radius / distance);
}

bool RoundedBox::IsNearOnGround(Vec3 point, float distance) const {
    if (!IsUpright()) {
        RoundedBox column{.center = {point.x, center.y, point.z}, .half = {0, kSky, 0}, .radius = distance};
        return GapBetween(*this, column).distance <= 0;
    }
    Vec3 local = ToLocal(*this, {point.x, center.y, point.z});
    float x = std::max(std::abs(local.x) - half.x, 0.0f);
    float z = std::max(std::abs(local.z) - half.z, 0.0f);
    float reach = distance + radius;
    return x * x + z * z <= reach * reach;
}

Gap GapBetween(const RoundedBox& from, const RoundedBox& to) {
    Core first(from), second(to);
    btGjkEpaSolver2::sResults result;
    btVector3 guess = second.place.getOrigin() - first.place.getOrigin();
    if (!btGjkEpaSolver2::Distance(&first.shape, first.place, &second.shape, second.place, guess, result)) return {};

    Vec3 between = FromBullet(result.witnesses[1] - result.witnesses[0]);
    float coreDistance = glm::length(between);
    float distance = coreDistance - from.radius - to.radius;
    if (distance <= 0) return {};
    return {distance, between / coreDistance};
}

/// Goes on by as much as the gap allows for sure, until there is none or it grows.
std::optional<float> Sweep(const RoundedBox& moving, Vec3 direction, float length, const RoundedBox& target) {
    RoundedBox at = moving;
    float gone = 0;
    for (int i = 0; i < kMostSweepSteps; ++i) {
        Gap gap = GapBetween(at, target);
        if (gap.distance <= kTouching) return gone;
        float approach = glm::dot(direction, gap.direction);
        if (approach <= 0 || gap.distance > (length - gone) * approach) return std::nullopt;
        gone += gap.distance / approach;
        at.center = moving.center + direction * gone;
    }
    return gone;
}

std::optional<float> CastRay(const Ray& ray, float length, const RoundedBox& target) {
    Ray local{ToLocal(target, ray.origin), ray.direction * target.axes};
    RaySpan span = ClipRay(local, length, target.half + target.radius);
    if (span.start > span.end) return std::nullopt;
    if (target.radius == 0) return span.start > 0 ? std::optional(span.start) : std::nullopt;

    RoundedBox point{.center = ray.At(span.start)};
    std::optional<float> further = Sweep(point, ray.direction, span.end - span.start, target);
    if (!further || span.start + *further <= 0) return std::nullopt;
    return span.start + *further;
}

RaySpan ClipRay(const Ray& ray, float length, Vec3 half) {
    RaySpan span{0, length};
    for (int i = 0; i < 3; ++i) {
        if (ray.direction[i] == 0) {
            if (std::abs(ray.origin[i]) > half[i]) return {1, 0};
            continue;
        }
        float a = (-half[i] - ray.origin[i]) / ray.direction[i];
        float b = (half[i] - ray.origin[i]) / ray.direction[i];
        span.start = std::max(span.start, std::min(a, b));
        span.end = std::min(span.end, std::max(a, b));
    }
    return span;
}

}  // namespace engine
