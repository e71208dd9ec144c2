#include "world/objects/components/TapSelect_Cp.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "engine/objects/ComponentType.h"
#include "input/Mono_GameInput_ScreenTap_Agent.h"
#include "ui/scene/SceneFlowState.h"
#include "world/objects/OSOHost.h"

namespace fg {

void TapSelect_Cp::OnBegin(const OSOInitContext&) {
    agent_ = &Root().GetOrAdd<Mono_GameInput_ScreenTap_Agent>();
    agent_->onReceiveTapEvent.Add(this, &TapSelect_Cp::OnTap);
}

void TapSelect_Cp::OnInfluenceChanged() {
    agent_->SetEnabled(Host().IsOwn());
}

void TapSelect_Cp::OnTap() {
    if (SceneFlowState::Get().notifyFlags.IsAllClear())
        FarrowgateFacade::NOTIFY().Broadcast(Notices::kSelected, &Host());
}

}  // namespace fg
