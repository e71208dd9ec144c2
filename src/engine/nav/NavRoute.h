#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

/// The answer to a path request.
struct NavPath {
    enum class Result {
        Failed,   ///< there is no ground anywhere near the start
        Partial,  ///< the goal can't be reached: the path leads to the nearest point that can
        Complete,
    };

    Result result = Result::Failed;
    float length = 0;
    Vec3 end{0};               ///< where the path ends, on walkable ground
    Vec3 requestedEnd{0};      ///< as it was asked for, perhaps inside a wall
    std::vector<Vec3> points;  ///< start, corners, end

    bool IsComplete() const { return result == Result::Complete; }
};

/// A path as the polygons that it crosses, so that a mover who was pushed aside still knows the way. Points are (x, z).
struct NavRoute {
    struct Step {
        uint32_t polygon = 0;
        Vec2 left{0}, right{0};  ///< the edge to the next polygon
    };

    std::vector<Step> steps;  ///< in reverse: the mover stands on the last one, the goal lies on the first
    Vec2 end{0};

    bool IsEmpty() const { return steps.empty(); }
    void Clear() { steps.clear(); }

    /// Where to head for: the next corner, or a place right behind the one that is nearer than `passed`.
    Vec2 NextCorner(Vec2 from, float passed) const;
    float Length(Vec2 from) const;
    /// Forgets the polygons: for whoever shall walk on as planned although the ground has changed.
    void KeepCornersOnly(Vec2 from);
    /// Calls `visit(corner)` for each corner of the shortest way through the polygons and for the end, until it
    /// returns false.
    template <class Visit>
    void VisitCorners(Vec2 from, Visit&& visit) const;
};

// ---------------------------------------------------------------------------------------------------------------------

namespace detail {

/// Above 0 when `c` lies to the left of the line from `a` to `b`, as Detour sees left.
inline float Side(Vec2 a, Vec2 b, Vec2 c) {
    return (c.x - a.x) * (b.y - a.y) - (b.x - a.x) * (c.y - a.y);
}

}  // namespace detail

/// Narrows the view from the last corner edge by edge; where it closes, the side that closed it is the next corner.
template <class Visit>
void NavRoute::VisitCorners(Vec2 from, Visit&& visit) const {
    using detail::Side;
    Vec2 corner = from, left = from, right = from;
    size_t leftStep = steps.size(), rightStep = steps.size();
    for (size_t i = steps.size(); i-- > 0;) {
        Vec2 nextLeft = i ? steps[i].left : end;
        Vec2 nextRight = i ? steps[i].right : end;

        if (Side(corner, right, nextRight) <= 0) {
            if (corner == right || Side(corner, left, nextRight) > 0) {
                right = nextRight;
                rightStep = i;
            } else {
                if (!visit(left)) return;
                corner = right = left;
                i = rightStep = leftStep;
                continue;
            }
        }
        if (Side(corner, left, nextLeft) >= 0) {
            if (corner == left || Side(corner, right, nextLeft) < 0) {
                left = nextLeft;
                leftStep = i;
            } else {
                if (!visit(right)) return;
                corner = left = right;
                i = leftStep = rightStep;
                continue;
            }
        }
    }
    visit(end);
}

}  // namespace engine
