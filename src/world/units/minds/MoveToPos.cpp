#include "world/units/UnitPathMove_Cp.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_MoveToAimPos.h"

namespace fg {
namespace {

/// Walks to a place whenever it isn't there.
class MoveToPos : public UnitAIBehaviour {
  public:
    MoveToPos(TargetSlot place, float arriveDistance)
        : place_(place), arriveDistance_(arriveDistance), walk_({.target = place, .arriveDistance = arriveDistance}) {}

    bool CanStart() override {
        return Unit().HasTarget(place_) &&
               glm::distance(Unit().Position(), Unit().GetTarget(place_).GetPosition()) >= arriveDistance_;
    }
    void SwitchIn() override { SwitchToTask(walk_); }

  private:
    const TargetSlot place_;
    const float arriveDistance_;
    UnitAITask_MoveToAimPos walk_;
};

/// Where its player has sent it, once, or as near as it can get.
struct MoveToPlayerPos final : MoveToPos {
    MoveToPlayerPos() : MoveToPos(TargetSlot::PlayerPoint, 1) {}
    void Tick() override {
        MoveToPos::Tick();
        if (Unit().Mover().HasArrived()) Finish();
    }
    void SwitchOut() override {
        Unit().GetTarget(TargetSlot::PlayerPoint).Clear();
        MoveToPos::SwitchOut();
    }
};
REGISTER_KIND(UnitAIBehaviour, MoveToPlayerPos, "MoveToPlayerPos");

/// Back to what it guards.
struct MoveToGuardPoint final : MoveToPos {
    MoveToGuardPoint() : MoveToPos(TargetSlot::GuardPoint, 3) {}
};
REGISTER_KIND(UnitAIBehaviour, MoveToGuardPoint, "MoveToGuardPoint");

}  // namespace
}  // namespace fg
