#pragma once
#include "play/construction/BuildModeController.h"

namespace fg {

/// Asks the host of the game for what the player places, bought or from their storage. A game for one stands still
/// meanwhile.
class PaidBuildOrders final : public IBuildOrders {
  public:
    bool CanHave(const BuildPlan& plan, int count) const override;
    void TellShortage(const BuildPlan& plan) const override;
    void Place(const BuildPlan& plan) override;
    void OnBuildModeEnter() override;
    void OnBuildModeExit() override;
};

}  // namespace fg
