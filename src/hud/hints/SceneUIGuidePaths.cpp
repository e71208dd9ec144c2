#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "hud/marks/Mono_SUI_GuidePath.h"
#include "play/construction/PlacementHint.h"
#include "world/influence/GamePlayers.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/terrain/PathfindingSetup.h"

namespace fg {
namespace {

/// The ways that enemies would take, while something is placed that can turn or stop them.
class SceneUIGuidePaths final : public PlacementHint {
    bool IsRelevant(const BuildDragContext& context) const override {
        constexpr std::string_view kInTheWay[] = {"BlockBox", "Env_HillTrap_BigRock", "Env_HillTrap_Push",
                                                  "TowerFoundation"};
        const std::string& tag = ActorConfigTable::Get().BuildTagOf(context.plan.spot.metaID);
        return GamePlayers::Current() && std::ranges::find(kInTheWay, tag) != std::end(kInTheWay);
    }

    void OnPreviewBegin(BuildDragContext&) override {
        const std::string& self = GamePlayers::Self().influenceID;
        const auto& objects = *GameFacade::Find<OSOServices>();
        for (const OSOHost* homebase : objects.index.GetFriendlyHomebases(self)) {
            for (const OSOHost* portal : objects.portals.GetHostilePortals(self)) {
                auto* path = FGObjectPool::Request<Mono_SUI_GuidePath>("play/GuidePath");
                if (!path) continue;
                path->ShowPath(portal->Root().Position(), homebase->Root().Position(), Mono_SUI_GuidePath::kBuilding,
                               PathfindingSetup::kGroundDuringBuild);
                paths_.emplace_back(path);
            }
        }
    }

    void OnPreviewEnd() override {
        for (const Ref<Mono_SUI_GuidePath>& path : paths_) FGObjectPool::Recycle(path.Get());
        paths_.clear();
    }

    std::vector<Ref<Mono_SUI_GuidePath>> paths_;
};
REGISTER_KIND(PlacementHint, SceneUIGuidePaths, "GuidePaths");

}  // namespace
}  // namespace fg
