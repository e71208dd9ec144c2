#include "world/fog/FowActorStatusProvider.h"

#include "world/fog/FogOfWarManager.h"
#include "world/influence/InfluenceManager.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/OSO_CP_Display.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"
#include "world/towers/water/WaterPanelDrift_Cp.h"

namespace fg {

void FowActorStatusProvider::OnBegin(const OSOInitContext&) {
    display_ = Host().TryGetComponent<OSO_CP_Display>();
    const bool isRaft = Host().TryGetComponent<WaterPanelDrift_Cp>();
    if (isRaft || Container().Quick_OSO_Type().category != Struct_OSO_Type::Category::Build) return;
    const Vec3 origin = FGCommonUtil::FootprintOffset(Container().BuildSize(), Root().Position(), Root().Yaw());
    BuildFootprint::ForEachMapTile(
        Services().terrain.Grid(), Container().BuildSize(), origin, Root().Yaw(),
        [this](IVec2, IVec2 tile, const TileInfo&) { ground_ = ground_.Unite(GridRect::Between(tile, tile)); });
}

void FowActorStatusProvider::OnSceneStarted() {
    auto* fog = GameFacade::Find<FogOfWarManager>();
    if (!fog) return;
    fog->Add(*this);
    Refresh(*fog);
}

void FowActorStatusProvider::Refresh(const FogOfWarManager& fog) {
    const bool isShown = IsFriend() || IsShown(fog);
    if (isShown == Host().IsShown()) return;
    Host().SetShown(isShown);
    if (display_) display_->Set(OSODisplayState::Unseen, !isShown);
}

bool FowActorStatusProvider::IsFriend() const {
    const auto& sides = *GameFacade::Find<InfluenceManager>();
    const Side own = sides.SelfSide();
    return own != kNoSide && sides.IsAlly(own, Container().ShiLi_Side());
}

bool FowActorStatusProvider::IsShown(const FogOfWarManager& fog) const {
    if (ground_.IsEmpty()) return !fog.Hides(Root().Position());
    for (int x = ground_.x; x <= ground_.Max().x; ++x) {
        for (int y = ground_.y; y <= ground_.Max().y; ++y) {
            if (fog.GetLocalVisibility({x, y}) != FowStatus::Black) return true;
        }
    }
    return false;
}

}  // namespace fg
