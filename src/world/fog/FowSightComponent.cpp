#include "world/fog/FowSightComponent.h"

#include "data/meta/FGCommonUtil.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "world/fog/FogOfWarManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/OSO_CP_BuildState.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

void FowSightComponent::OnBegin(const OSOInitContext&) {
    range_ = Host().Property(Properties::kFowRange).value_or(0);
    const auto* levels = ActorConfigTable::Get().TryGet<IBuildLevelMeta>(Container().MetaID());
    const bool isImproved = levels && levels->Level() > 1;  // it goes on seeing meanwhile
    site_ = isImproved ? nullptr : Host().TryGetComponent<OSO_CP_BuildState>();
}

void FowSightComponent::OnSceneStarted() {
    auto* fog = GameFacade::Find<FogOfWarManager>();
    if (fog && range_ > 0) fog->Add(*this);
}

FowViewer FowSightComponent::Look() const {
    const bool isBlind = Host().IsDead() || (site_ && site_->IsUnderConstruction());
    return {Container().ShiLi_Side(), FGCommonUtil::CellKey(Root().Position()), isBlind ? 0 : range_};
}

}  // namespace fg
