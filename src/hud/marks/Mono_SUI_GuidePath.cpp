#include "hud/marks/Mono_SUI_GuidePath.h"

#include "engine/frame/Routine.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/LineRenderer.h"

namespace fg {

namespace {

float DistanceOnGround(Vec3 a, Vec3 b) {
    return glm::length(Vec2(a.x - b.x, a.z - b.z));
}

/// Nobody can stand inside a building, and the nearest place may be one behind it: the line ends where it gets there.
void EndInFrontOf(Vec3 building, std::vector<Vec3>& points) {
    constexpr float kStep = 0.25f;  // tiles
    if (points.empty()) return;
    const float near = 1.15f * DistanceOnGround(points.back(), building);
    for (size_t i = 1; i < points.size(); ++i) {
        const Vec3 way = points[i] - points[i - 1];
        const float length = glm::length(way);
        for (float gone = 0; gone < length; gone += kStep) {
            const Vec3 point = points[i - 1] + way * (gone / length);
            if (DistanceOnGround(point, building) > near) continue;
            points.resize(i);
            points.push_back(point);
            return;
        }
    }
}

}  // namespace

REGISTER_COMPONENT(Mono_SUI_GuidePath);

void Mono_SUI_GuidePath::ShowPath(Vec3 from, Vec3 to, const Color& color, const std::string& graph) {
    auto& line = *GetNode().Get<LineRenderer>();
    line.points.clear();
    line.SetColor(color);
    goal_ = to;
    SetVisible(true);
    StartRoutine(this, Search(from, to, graph));
}

void Mono_SUI_GuidePath::SetVisible(bool isVisible) {
    GetNode().Get<LineRenderer>()->SetEnabled(isVisible);
}

Routine<> Mono_SUI_GuidePath::Search(Vec3 from, Vec3 to, std::string graph) {
    while (true) {
        Navigation::Get().RequestPath(from, to, graph, Callback<const NavPath&>(this, &Mono_SUI_GuidePath::OnFound));
        co_await RealSeconds(1);
    }
}

void Mono_SUI_GuidePath::OnFound(const NavPath& path) {
    constexpr float kHeight = 0.1f;
    auto& points = GetNode().Get<LineRenderer>()->points;
    points = path.points;
    EndInFrontOf(goal_, points);
    for (Vec3& point : points) point.y = kHeight;
}

}  // namespace fg
