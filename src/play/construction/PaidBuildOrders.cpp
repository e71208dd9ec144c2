#include "play/construction/PaidBuildOrders.h"

#include "core/scene/GameFacade.h"
#include "play/construction/BuildOffer.h"
#include "play/deeds/Deed.h"
#include "play/deeds/Struct_NetLinkMessage_OSOFacade_CreateNew.h"
#include "play/economy/EconomyCostChecker.h"
#include "play/session/GameTimeTicker.h"
#include "ui/popups/FloatingToast.h"
#include "world/influence/GamePlayers.h"
#include "world/objects/OSOFacade.h"

namespace fg {

bool PaidBuildOrders::CanHave(const BuildPlan& plan, int count) const {
    const PlacementSpot& spot = plan.spot;
    if (plan.createType == OSOFacade::kFromStock) return BuildOffer::Stored(GamePlayers::Self(), spot.metaID) >= count;
    const auto& costs = *GameFacade::Find<EconomyCostChecker>();
    return costs.HasEnough(spot.influenceID, costs.GetCostFor(spot.influenceID, spot.metaID, count));
}

/// Friends on the same side pay from the same purse.
void PaidBuildOrders::TellShortage(const BuildPlan& plan) const {
    const PlacementSpot& spot = plan.spot;
    const auto& costs = *GameFacade::Find<EconomyCostChecker>();
    const char* shortage = costs.Shortage(spot.influenceID, costs.GetCostFor(spot.influenceID, spot.metaID));
    FloatingToast::ShowProblem(plan.createType == OSOFacade::kFromStock ? "Build/NoneLeft" : shortage);
}

void PaidBuildOrders::Place(const BuildPlan& plan) {
    Deeds::Ask(Struct_NetLinkMessage_OSOFacade_CreateNew{.anchorPos = plan.spot.position,
                                                         .metaID = plan.spot.metaID,
                                                         .rotationY = plan.spot.yaw,
                                                         .createType = plan.createType});
}

void PaidBuildOrders::OnBuildModeEnter() {
    GameFacade::Find<GameTimeTicker>()->SetPaused(PauseReason::Building);
}

void PaidBuildOrders::OnBuildModeExit() {
    if (auto* ticker = GameFacade::Find<GameTimeTicker>()) ticker->ResumePaused(PauseReason::Building);
}

}  // namespace fg
