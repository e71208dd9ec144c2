#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "play/rules/WinLoseGoal.h"

namespace fg {
namespace {

/// A side without lives has lost.
class LifeDepletedGoal final : public WinLoseGoal {
  public:
    int Type() const override { return 3; }
    void Begin() override {
        FarrowgateFacade::NOTIFY().AddListener(Notices::kStoreChanged, this, &LifeDepletedGoal::OnStoreChanged);
    }

  private:
    void OnStoreChanged(const ResourceAmounts& store, const std::string& influenceID) {
        if (store.life <= 0) End(influenceID, false);
    }
};
REGISTER_KIND(WinLoseGoal, LifeDepletedGoal, "LifeDepleted");

}  // namespace
}  // namespace fg
