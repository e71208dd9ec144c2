#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/meta/objects/Properties.h"
#include "play/rules/WinLoseGoal.h"
#include "world/objects/DeadReason.h"

namespace fg {
namespace {

/// Whoever lets a boss into the home base has lost.
class BossHitHomebaseGoal final : public WinLoseGoal {
  public:
    int Type() const override { return 2; }
    void Begin() override {
        FarrowgateFacade::NOTIFY().AddListener(Notices::kDied, this, &BossHitHomebaseGoal::OnDied);
    }

  private:
    void OnDied(const Struct_DeadNotifyInfo& dead) {
        if (dead.type.unitInfo.IsBoss() && dead.deadReason == DeadReason::ReachedGoal)
            CountBoss(dead, Properties::kWinLoseBossHitHomebaseNum, false);
    }
};
REGISTER_KIND(WinLoseGoal, BossHitHomebaseGoal, "BossHitHomebase");

}  // namespace
}  // namespace fg
