#include "world/objects/components/OSO_CP_Obstacle.h"

#include "engine/nav/NavCut.h"
#include "engine/objects/ComponentType.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/PathfindingSetup.h"

namespace fg {

void OSO_CP_Obstacle::OnBegin(const OSOInitContext&) {
    constexpr float kDistance = 0.6f;  // that walkers keep from its walls
    auto& cut = Root().GetOrAdd<NavCut>();
    std::vector<std::string> graphs = {PathfindingSetup::kGround, PathfindingSetup::kGroundDuringBuild};
    if (isLand_) graphs.emplace_back(PathfindingSetup::kLand);
    cut.SetGraphs(std::move(graphs));
    cut.SetWidened(false);
    cut.SetSize(Vec2(Container().BuildSize()) + 2 * kDistance);
    cut.SetEnabled(true);
}

void OSO_CP_Obstacle::OnEnd() {
    if (auto* cut = Root().Get<NavCut>()) cut->SetEnabled(false);
}
REGISTER_ABILITY(OSO_CP_Obstacle);

}  // namespace fg
