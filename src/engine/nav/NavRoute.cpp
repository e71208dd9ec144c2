#include "engine/nav/NavRoute.h"

namespace engine {

Vec2 NavRoute::NextCorner(Vec2 from, float passed) const {
    Vec2 found = end;
    VisitCorners(from, [&](Vec2 corner) {
        found = corner;
        Vec2 way = corner - from;
        return glm::dot(way, way) < passed * passed;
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
