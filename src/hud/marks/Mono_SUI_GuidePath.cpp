#include "hud/marks/Mono_SUI_GuidePath.h"

#include "engine/frame/Routine.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/LineRenderer.h"

namespace fg {

namespace {

float DistanceOnGround(Vec3 a, Vec3 b) {
    return glm::length(Vec2(a.x - b.x, a.z - b.z));
}

/// Nobody can stand inside a building, and the nearest place may be one behind it: the line ends where only the
/// building itself is still in the way.
void EndInFrontOf(Vec3 building, std::vector<Vec3>& points, const std::string& graph) {
    constexpr float kStep = 0.25f, kCorner = 1.1f, kSeen = 10;  // tiles
    if (points.empty()) return;
    const float wall = DistanceOnGround(points.back(), building), front = wall + kCorner;
    for (size_t i = 1; i < points.size(); ++i) {
        const Vec3 way = points[i] - points[i - 1];
        const float length = glm::length(way);
        for (float gone = 0; gone < length; gone += kStep) {
            const Vec3 point = points[i - 1] + way * (gone / length);
            const float distance = DistanceOnGround(point, building);
            if (distance > front + kSeen) continue;
            const auto before = [&](float tiles) {
                return glm::mix(building, point, std::min(1.0f, tiles / distance));
            };
            if (!Navigation::Get().IsLineWalkable(point, before(front), graph)) continue;
            points.resize(i);
            points.insert(points.end(), {point, before(wall)});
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
    graph_ = graph;
    SetVisible(true);
    StartRoutine(this, Search(from));
}

void Mono_SUI_GuidePath::SetVisible(bool isVisible) {
    GetNode().Get<LineRenderer>()->SetEnabled(isVisible);
}

Routine<> Mono_SUI_GuidePath::Search(Vec3 from) {
    while (true) {
        Navigation::Get().RequestPath(from, goal_, graph_,
                                      Callback<const NavPath&>(this, &Mono_SUI_GuidePath::OnFound));
        co_await RealSeconds(1);
    }
}

void Mono_SUI_GuidePath::OnFound(const NavPath& path) {
    constexpr float kHeight = 0.1f;
    auto& points = GetNode().Get<LineRenderer>()->points;
    points = path.points;
    EndInFrontOf(goal_, points, graph_);
    for (Vec3& point : points) point.y = kHeight;
}

}  // namespace fg
