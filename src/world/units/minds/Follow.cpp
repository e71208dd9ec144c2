#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_MoveToAimPos.h"

namespace fg {
namespace {

/// Closes in on whom it accompanies when he has got too far away.
class ApproachTrackedTargetBehaviour : public UnitAIBehaviour {
  public:
    ApproachTrackedTargetBehaviour(float stopDistance, float triggerDistance)
        : triggerDistance_(triggerDistance), walk_({.target = TargetSlot::Tracked, .arriveDistance = stopDistance}) {}

    bool CanStart() override {
        return Unit().HasTarget(TargetSlot::Tracked) &&
               glm::distance(Unit().Position(), Unit().GetTarget(TargetSlot::Tracked).GetPosition()) >=
                   triggerDistance_;
    }
    void SwitchIn() override { SwitchToTask(walk_); }

  private:
    const float triggerDistance_;
    UnitAITask_MoveToAimPos walk_;
};

/// Leaves even a fight for him.
struct CatchUp final : ApproachTrackedTargetBehaviour {
    CatchUp() : ApproachTrackedTargetBehaviour(8, 17) {}
};
REGISTER_KIND(UnitAIBehaviour, CatchUp, "CatchUp");

struct Follow final : ApproachTrackedTargetBehaviour {
    Follow() : ApproachTrackedTargetBehaviour(3, 6) {}
};
REGISTER_KIND(UnitAIBehaviour, Follow, "Follow");

}  // namespace
}  // namespace fg
