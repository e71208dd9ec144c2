#include "world/objects/components/OSO_CP_Obstacle.h"

#include "engine/nav/NavCut.h"
#include "engine/objects/ComponentType.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/PathfindingSetup.h"

namespace fg {

void OSO_CP_Obstacle::OnBegin(const OSOInitContext&) {
    constexpr float kDistance = 0.6f;  // that walkers keep from its walls
    auto& cut = Root().GetOrAdd<NavCut>();
    cut.SetGraphs({PathfindingSetup::kGround, PathfindingSetup::kGroundDuringBuild});
    cut.SetWidened(false);
    cut.SetSize(Vec2(Container().BuildSize()) + 2 * kDistance);
    cut.SetEnabled(true);
}

void OSO_CP_Obstacle::OnEnd() {
    if (auto* cut = Root().Get<NavCut>()) cut->SetEnabled(false);
}

}  // namespace fg
