#include "world/fog/FowActorStatusProvider.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "world/fog/FogOfWarManager.h"
#include "world/influence/InfluenceManager.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/OSO_CP_BuildState.h"
#include "world/objects/components/OSO_CP_Display.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"
#include "world/towers/water/WaterPanelDrift_Cp.h"

namespace fg {

void FowActorStatusProvider::OnBegin(const OSOInitContext&) {
    display_ = Host().TryGetComponent<OSO_CP_Display>();
    building_ = Host().TryGetComponent<OSO_CP_BuildState>();
    const bool isRaft = Host().TryGetComponent<WaterPanelDrift_Cp>();
    if (isRaft || Container().Quick_OSO_Type().category != Struct_OSO_Type::Category::Build) return;
    const Vec3 origin = FGCommonUtil::FootprintOffset(Container().BuildSize(), Root().Position(), Root().Yaw());
    BuildFootprint::ForEachMapTile(Services().terrain.Grid(), Container().BuildSize(), origin, Root().Yaw(),
                                   [this](IVec2, IVec2 tile, const TileInfo&) { ground_.push_back(tile); });
}

void FowActorStatusProvider::OnSceneStarted() {
    auto* fog = GameFacade::Find<FogOfWarManager>();
    if (!fog) return;
    fog->Add(*this);
    Refresh(*fog);
}

void FowActorStatusProvider::Refresh(const FogOfWarManager& fog) {
    const bool isSeen = IsSeen(fog);
    if (isSeen == Host().IsShown()) return;
    Host().SetShown(isSeen);
    if (display_) display_->Set(OSODisplayState::Unseen, !isSeen);
    if (building_) building_->ShowProgress();
    if (!ground_.empty()) FarrowgateFacade::NOTIFY().BroadcastAtFrameEnd(Notices::kTilesTaken);
}

/// The first tile of a building that they know decides.
bool FowActorStatusProvider::IsSeen(const FogOfWarManager& fog) const {
    const auto& sides = *GameFacade::Find<InfluenceManager>();
    const Side own = sides.SelfSide();
    if (own != kNoSide && sides.IsAlly(own, Container().ShiLi_Side())) return true;
    if (ground_.empty()) return !fog.Hides(Root().Position());
    for (IVec2 tile : ground_) {
        const FowStatus status = fog.GetLocalVisibility(tile);
        if (status != FowStatus::Black) return status == FowStatus::InView;
    }
    return false;
}

}  // namespace fg
