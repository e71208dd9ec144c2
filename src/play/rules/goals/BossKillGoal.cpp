#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/meta/objects/Properties.h"
#include "play/rules/WinLoseGoal.h"
#include "world/objects/DeadReason.h"

namespace fg {
namespace {

/// Whoever's enemies lose their boss has won.
class BossKillGoal final : public WinLoseGoal {
  public:
    int Type() const override { return 4; }
    void Begin() override { FarrowgateFacade::NOTIFY().AddListener(Notices::kDied, this, &BossKillGoal::OnDied); }

  private:
    void OnDied(const Struct_DeadNotifyInfo& dead) {
        if (dead.type.unitInfo.IsBoss() && dead.deadReason != DeadReason::ReachedGoal)
            CountBoss(dead, Properties::kWinLoseBossKillNum, true);
    }
};
REGISTER_KIND(WinLoseGoal, BossKillGoal, "BossKill");

}  // namespace
}  // namespace fg
