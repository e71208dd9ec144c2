#include "ui/hud/marks/Mono_SUI_GuidePath.h"

#include "engine/frame/Routine.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/LineRenderer.h"

namespace fg {

REGISTER_COMPONENT(Mono_SUI_GuidePath);

void Mono_SUI_GuidePath::ShowPath(Vec3 from, Vec3 to, const Color& color, const std::string& graph) {
    auto& line = *GetNode().Get<LineRenderer>();
    line.points.clear();
    line.SetColor(color);
    StartRoutine(this, Search(from, to, graph));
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
    for (Vec3& point : points) point.y = kHeight;
}

}  // namespace fg
