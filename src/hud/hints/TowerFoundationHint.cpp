#include "core/scene/GameFacade.h"
#include "core/scene/MapMode.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/objects/ComponentType.h"
#include "hud/marks/SceneIcons.h"
#include "play/construction/PlacementHint.h"
#include "ui/scene/SceneFlowState.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// On tower-defence maps an arrow dances over each free foundation of one's own.
class TowerFoundationHint final : public PlacementHint {
    bool IsRelevant(const BuildDragContext& context) const override {
        const auto* building = ActorConfigTable::Get().TryGet<BuildItemMeta>(context.plan.spot.metaID);
        return SceneFlowState::Get().scene == SceneId::RUNTIME && CurrentMapMode() == MapMode::TD && building &&
               building->IsTDLargeBuilding();
    }
    void Refresh(BuildDragContext& context) override {
        constexpr Vec3 kAbove{0, 2.69f, 0};
        std::vector<Vec3> free = FreeFoundations(context);
        if (free == shown_) return;
        shown_ = std::move(free);
        icons_.Clear();
        for (Vec3 foundation : shown_) icons_.AddArrow(foundation + kAbove);
    }
    void OnPreviewEnd() override {
        icons_.Clear();
        shown_.clear();
    }

    /// Without the one on which it is about to stand.
    static std::vector<Vec3> FreeFoundations(const BuildDragContext& context) {
        std::vector<Vec3> free;
        const auto& objects = *GameFacade::Find<OSOServices>();
        const TileInfo* below = objects.terrain.Grid().TryGetTile(context.GetCell());
        for (const OSOHost* host : objects.hosts.All()) {
            const Mono_OSO_Container_Core& container = host->Container();
            if (container.MetaID() != "TD_TowerFoundation" || container.ShiLi_String() != context.plan.spot.influenceID)
                continue;
            if (below && below->foundationOccupant.Get() == host) continue;
            const Vec3 place = container.GetNode().Position();
            const TileInfo* tile = objects.terrain.Grid().TryGetTile(
                FGCommonUtil::CellKeyOfObject(container.MetaID(), place, container.GetNode().Yaw()));
            if (tile && !tile->buildingOccupant) free.push_back(place);
        }
        return free;
    }

    SceneIcons icons_;
    std::vector<Vec3> shown_;
};
REGISTER_KIND(PlacementHint, TowerFoundationHint, "TowerFoundation");

}  // namespace
}  // namespace fg
