#include "world/objects/components/BuildingWorkState_Cp.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/objects/Node.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {

void BuildingWorkState_Cp::OnBegin(const OSOInitContext&) {
    buildState_ = Host().TryGetComponent<OSO_CP_BuildState>();
    const std::string& tag = ActorConfigTable::Get().BuildTagOf(Container().MetaID());
    isAlwaysWorking_ = tag == "Wall" || tag == "BlockBox";
    FarrowgateFacade::NOTIFY().AddListener(Notices::kEffectsCalculated, this,
                                           &BuildingWorkState_Cp::OnEffectsCalculated);
    Refresh();
}

void BuildingWorkState_Cp::OnEffectsCalculated(Side side) {
    if (side != Container().ShiLi_Side()) return;
    isPowerKnown_ = true;
    Refresh();
}

void BuildingWorkState_Cp::OnBuildStateChanged(int state) {
    if (state == OSO_CP_BuildState::kBuilt) Refresh();
}

bool BuildingWorkState_Cp::IsWorking() const {
    return isAlwaysWorking_ || (!isDisabled_ && state_ == BuildingWorkState::WORKING);
}

bool BuildingWorkState_Cp::IsWithoutPower() const {
    return !isAlwaysWorking_ && (isDisabled_ || state_ == BuildingWorkState::NOT_WORKING_NO_POWER);
}

void BuildingWorkState_Cp::SetDisabled(bool isDisabled) {
    if (std::exchange(isDisabled_, isDisabled) != isDisabled) Tell();
}

void BuildingWorkState_Cp::Refresh() {
    const BuildingWorkState state = FindState();
    if (std::exchange(state_, state) != state) Tell();
}

BuildingWorkState BuildingWorkState_Cp::FindState() const {
    if (isAlwaysWorking_) return BuildingWorkState::WORKING;
    if (buildState_ && buildState_->IsUnderConstruction()) return BuildingWorkState::NOT_WORKING_DURING_BUILD;
    return HasPower() ? BuildingWorkState::WORKING : BuildingWorkState::NOT_WORKING_NO_POWER;
}

bool BuildingWorkState_Cp::HasPower() const {
    if (!isPowerKnown_ || !Host().Property(Properties::kNeedsEnergy).value_or(false)) return true;
    const IVec2 cell = FGCommonUtil::CellKeyOfObject(Container().MetaID(), Root().Position(), Root().Yaw());
    return Services().terrain.Grid().HasEnergy(Container().ShiLi_Side(), cell);
}

void BuildingWorkState_Cp::Tell() {
    if (Host().IsBeginning()) return;
    Host().ForEachComponent<IOSOWorkStateListener>(
        [this](IOSOWorkStateListener& listener) { listener.OnWorkStateChanged(IsWorking()); });
}

}  // namespace fg
