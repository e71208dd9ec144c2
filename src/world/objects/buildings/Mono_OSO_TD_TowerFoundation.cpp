#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "engine/objects/ComponentType.h"
#include "input/Mono_GameInput_ScreenTap_Agent.h"
#include "ui/scene/SceneFlowState.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/Common_BB_TerrainTileInfo_Reference_Occupy.h"
#include "world/objects/components/OSO_CP_Display.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// A tap on the foundation is meant for the tower on it, which may be a friend's and not answer; only an empty one is
/// selected itself.
class OSO_CP_TowerFoundation final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override {
        Root().GetOrAdd<Mono_GameInput_ScreenTap_Agent>().onReceiveTapEvent.Add(this, &OSO_CP_TowerFoundation::OnTap);
    }

  private:
    void OnTap() {
        if (!SceneFlowState::Get().notifyFlags.IsAllClear()) return;
        if (auto* tower = FindTower()) {
            if (tower->IsCanRespondTapEvent()) tower->OnTapPerformed();
        } else {
            FarrowgateFacade::NOTIFY().Broadcast(Notices::kSelected, &Host());
        }
    }

    Mono_GameInput_ScreenTap_Agent* FindTower() const {
        const IVec2 size = Container().BuildSize();
        const float yaw = Root().Yaw();
        const Vec3 origin = FGCommonUtil::FootprintOffset(size, Root().Position(), yaw);
        Mono_GameInput_ScreenTap_Agent* found = nullptr;
        BuildFootprint::ForEachMapTile(Services().terrain.Grid(), size, origin, yaw, [&](IVec2, IVec2, TileInfo& tile) {
            if (!found && tile.buildingOccupant)
                found = tile.buildingOccupant->Root().Get<Mono_GameInput_ScreenTap_Agent>();
        });
        return found;
    }
};

}  // namespace

/// Towers of tower-defence maps stand on it. It can't be hurt, and nobody builds it up.
class Mono_OSO_TD_TowerFoundation final : public Mono_OSO_Container_Core {
    void Install(OSOHost& host) override {
        host.AddComponent<OSO_CP_TowerFoundation>();
        host.AddComponent<Common_BB_TerrainTileInfo_Reference_Occupy>(&TileInfo::foundationOccupant);
        host.AddComponent<OSO_CP_Display>();
    }
};
REGISTER_COMPONENT(Mono_OSO_TD_TowerFoundation);

}  // namespace fg
