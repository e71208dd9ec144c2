#include "world/units/UnitPathMove_Cp.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_WalkOrLeap.h"

namespace fg {
namespace {

/// Walks to a place whenever it isn't there.
class MoveToPos : public UnitAIBehaviour {
  public:
    MoveToPos(TargetSlot place, float arriveDistance)
        : walk_({.target = place, .arriveDistance = arriveDistance}), place_(place), arriveDistance_(arriveDistance) {}

    bool CanStart() override {
        return Unit().HasTarget(place_) &&
               glm::distance(Unit().Position(), Unit().GetTarget(place_).GetPosition()) >= arriveDistance_;
    }
    void SwitchIn() override { SwitchToTask(walk_); }

  protected:
    UnitAITask_WalkOrLeap walk_;

  private:
    const TargetSlot place_;
    const float arriveDistance_;
};

/// Where its player has sent it, once, or as near as it can get. Enemies who bar its way hold it up for a moment only.
class MoveToPlayerPos final : public MoveToPos {
  public:
    MoveToPlayerPos() : MoveToPos(TargetSlot::PlayerPoint, 1) {}
    /// A hero who is there already would be called back from his next fight.
    void PreTick() override {
        if (!CanStart()) Unit().GetTarget(TargetSlot::PlayerPoint).Clear();
    }
    void SwitchIn() override {
        goal_ = Goal();
        MoveToPos::SwitchIn();
    }
    void Tick() override {
        if (IsCanAbort() && !Unit().HasTarget(TargetSlot::PlayerPoint)) return Finish();
        if (IsCanAbort() && Goal() != goal_) SwitchIn();  // another order
        if (IsHeldFast()) Unit().Mover().AvoidNothing();
        MoveToPos::Tick();
    }
    /// Whatever ends it, its order is over. The next one may be there already.
    void SwitchOut() override {
        if (Goal() == goal_) Unit().GetTarget(TargetSlot::PlayerPoint).Clear();
        Unit().Mover().RestoreAvoidanceLayers();
        heldTicks_ = 0;
        MoveToPos::SwitchOut();
    }

  private:
    /// It has hardly moved for a second. Another order meanwhile doesn't begin that anew.
    bool IsHeldFast() {
        constexpr float kStep = 0.3f;
        constexpr int kPatience = 10;  // ticks
        if (glm::distance(Unit().Position(), lastStep_) > kStep) {
            lastStep_ = Unit().Position();
            heldTicks_ = 0;
        }
        return ++heldTicks_ > kPatience;
    }
    Vec3 Goal() const { return Unit().GetTarget(TargetSlot::PlayerPoint).GetPosition(); }

    Vec3 goal_{0};
    Vec3 lastStep_{0};
    int heldTicks_ = 0;  ///< since then
};
REGISTER_KIND(UnitAIBehaviour, MoveToPlayerPos, "MoveToPlayerPos");

/// Back to what it guards.
struct MoveToGuardPoint final : MoveToPos {
    MoveToGuardPoint() : MoveToPos(TargetSlot::GuardPoint, 3) {}
};
REGISTER_KIND(UnitAIBehaviour, MoveToGuardPoint, "MoveToGuardPoint");

}  // namespace
}  // namespace fg
