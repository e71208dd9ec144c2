#include "engine/nav/NavRoute.h"

namespace engine {

Vec2 NavRoute::NextCorner(Vec2 from, float passed) const {
    Vec2 found = end;
    bool isTurning = false;
    VisitCorners(from, [&](Vec2 corner) {
        bool isPassed = glm::distance(corner, from) < passed;
        // Round the last one closely: straight for the next one it would rub along the wall, and others could hold it.
        float step = isTurning && !isPassed ? 2 * passed / glm::distance(corner, found) : 1;
        found += (corner - found) * std::min(step, 1.0f);
        isTurning = isPassed;
        return isPassed;
    });
    return found;
}

float NavRoute::Length(Vec2 from) const {
    float length = 0;
    VisitCorners(from, [&](Vec2 corner) {
        length += glm::distance(from, corner);
        from = corner;
        return true;
    });
    return length;
}

void NavRoute::KeepCornersOnly(Vec2 from) {
    std::vector<Step> corners;
    VisitCorners(from, [&](Vec2 corner) {
        corners.push_back({0, corner, corner});
        return true;
    });
    steps.assign(corners.rbegin(), corners.rend());
}

}  // namespace engine
