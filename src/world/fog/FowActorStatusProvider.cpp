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
    BuildFootprint::ForEachMapTile(
        Services().terrain.Grid(), Container().BuildSize(), origin, Root().Yaw(),
        [this](IVec2, IVec2 tile, const TileInfo&) { ground_ = ground_.Unite(GridRect::Between(tile, tile)); });
    if (!GameFacade::Find<FogOfWarManager>() || !Services().hosts.IsGameStarted()) return;
    for (Side side = 0; side < GameFacade::Find<InfluenceManager>()->All().size(); ++side) SetNewTo(side);
}

void FowActorStatusProvider::OnSceneStarted() {
    auto* fog = GameFacade::Find<FogOfWarManager>();
    if (!fog) return;
    fog->Add(*this);
    std::optional<std::vector<Side>> strangers = fog->TakeImproved(ground_);
    const bool isNextLevel = strangers.has_value();
    if (strangers) strangers_ = std::move(*strangers);
    Refresh(*fog);
    // They don't see that it isn't finished yet.
    if (isNextLevel && display_ && Host().GetSight() == Sight::Known)
        display_->Set(OSODisplayState::DuringBuild, false);
}

void FowActorStatusProvider::OnDead(DeadReason reason) {
    auto* fog = GameFacade::Find<FogOfWarManager>();
    if (fog && !ground_.IsEmpty() && reason == DeadReason::LevelUp) fog->AddImproved(ground_, strangers_);
}

void FowActorStatusProvider::Refresh(const FogOfWarManager& fog) {
    std::erase_if(strangers_, [&](Side side) {
        return IsFriend(side) || fog.GetBestVisibility(side, ground_) == FowStatus::InView;
    });
    const Sight before = Host().GetSight(), now = Look(fog);
    if (now == before) return;
    const bool wasShown = Host().IsShown();
    Host().SetSight(now);
    if (display_ && Host().IsShown() != wasShown) display_->Set(OSODisplayState::Unseen, wasShown);
    if (now == Sight::Unknown || before == Sight::Unknown)
        FarrowgateFacade::NOTIFY().BroadcastAtFrameEnd(Notices::kTilesTaken);
    if (!building_) return;
    building_->ShowProgress();
    if (display_ && now == Sight::InView) display_->Set(OSODisplayState::DuringBuild, building_->IsUnderConstruction());
}

bool FowActorStatusProvider::IsFriend(Side side) const {
    return side != kNoSide && GameFacade::Find<InfluenceManager>()->IsAlly(side, Container().ShiLi_Side());
}

Sight FowActorStatusProvider::Look(const FogOfWarManager& fog) const {
    const Side own = GameFacade::Find<InfluenceManager>()->SelfSide();
    if (IsFriend(own)) return Sight::InView;
    if (ground_.IsEmpty()) return fog.Hides(Root().Position()) ? Sight::Hidden : Sight::InView;
    if (IsNewTo(own)) return Sight::Unknown;
    const FowStatus best = fog.GetBestVisibility(own, ground_);
    return best == FowStatus::InView ? Sight::InView : best == FowStatus::Gray ? Sight::Known : Sight::Hidden;
}

}  // namespace fg
