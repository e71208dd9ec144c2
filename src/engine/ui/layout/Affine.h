#pragma once
#include "engine/base/Math.h"

namespace engine {

/// Turns, scales and moves points of the plane.
struct Affine {
    Vec2 x{1, 0};  ///< where (1, 0) goes, seen from the origin
    Vec2 y{0, 1};
    Vec2 origin{0};

    static Affine Move(Vec2 by) { return {{1, 0}, {0, 1}, by}; }

    Vec2 operator*(Vec2 point) const { return x * point.x + y * point.y + origin; }
    Affine operator*(const Affine& inner) const {
        return {x * inner.x.x + y * inner.x.y, x * inner.y.x + y * inner.y.y, *this * inner.origin};
    }

    /// Everything goes to the origin when it has no area.
    Affine Inverse() const {
        float area = x.x * y.y - x.y * y.x;
        if (area == 0) return {{0, 0}, {0, 0}, {0, 0}};
        Affine turned{Vec2(y.y, -x.y) / area, Vec2(-y.x, x.x) / area, {0, 0}};
        turned.origin = -(turned * origin);
        return turned;
    }

    /// The smallest upright rectangle around a transformed one.
    Rect Around(const Rect& rect) const {
        Vec2 corners[] = {{rect.x, rect.y},
                          {rect.x + rect.width, rect.y},
                          {rect.x, rect.y + rect.height},
                          {rect.x + rect.width, rect.y + rect.height}};
        Vec2 low = *this * corners[0], high = low;
        for (Vec2 corner : corners) {
            low = glm::min(low, *this * corner);
            high = glm::max(high, *this * corner);
        }
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
};

/// What both have in common; without size when that is nothing.
inline Rect Intersect(const Rect& a, const Rect& b) {
    Vec2 low{std::max(a.x, b.x), std::max(a.y, b.y)};
    Vec2 high{std::min(a.x + a.width, b.x + b.width), std::min(a.y + a.height, b.y + b.height)};
    return {low.x, low.y, std::max(0.0f, high.x - low.x), std::max(0.0f, high.y - low.y)};
}

}  // namespace engine
