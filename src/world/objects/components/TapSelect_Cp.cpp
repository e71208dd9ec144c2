/*
 * Turns a tap on a player's own object into Notices::kSelected, with an agent that OnBegin hooks
 * up and Refresh switches on or off at scene start, at a change of faction and, for bridges, when
 * their buttons change.
 */
#include "world/objects/components/TapSelect_Cp.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/meta/objects/Properties.h"
#include "engine/objects/ComponentType.h"
#include "input/Mono_GameInput_ScreenTap_Agent.h"
#include "ui/scene/SceneFlowState.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/terrain/PathfindingSetup.h"

namespace fg {

void TapSelect_Cp::OnBegin(const OSOInitContext&) {
    agent_ = &Root().GetOrAdd<Mono_GameInput_ScreenTap_Agent>();
    agent_->onReceiveTapEvent.Add(this, &TapSelect_Cp::OnTap);
    if (IsWay())
        Host().OwnProperties().GetOrCreate(Properties::kCustomButtons).onChanged.Add(this, &TapSelect_Cp::Refresh);
}

bool TapSelect_Cp::IsWay() const {
    return PathfindingSetup::IsBridge(Host()) && !Services().IsEdited();
}

void TapSelect_Cp::Refresh() {
    // A bridge that lacks the property counts as one with an empty list, so its agent stays off
    // until buttons are set.
    const bool hasButtons = !Host().Property(Properties::kCustomButtons).value_or(CustomBtnList()).empty();
    agent_->SetEnabled(Host().IsOwn() && (!IsWay() || hasButtons));
}

void TapSelect_Cp::OnTap() {
    if (SceneFlowState::Get().notifyFlags.IsAllClear())
        FarrowgateFacade::NOTIFY().Broadcast(Notices::kSelected, &Host());
}

}  // namespace fg
