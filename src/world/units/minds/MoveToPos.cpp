#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_Cross.h"
#include "world/units/minds/UnitAITask_MoveToAimPos.h"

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
    UnitAITask_MoveToAimPos walk_;

  private:
    const TargetSlot place_;
    const float arriveDistance_;
};

/// Where its player has sent it, once, or as near as it can get. Over its own side's houses and walls it leaps, so that
/// nobody is shut in by what he builds.
class MoveToPlayerPos final : public MoveToPos {
  public:
    MoveToPlayerPos() : MoveToPos(TargetSlot::PlayerPoint, kArrived) {}
    void SwitchIn() override {
        leaps_ = 0;
        MoveToPos::SwitchIn();
    }
    void Tick() override {
        MoveToPos::Tick();
        if (IsIdle() || !IsCanAbort() || !Unit().Mover().HasArrived() || isAsking_) return;
        if (!CanStart() || leaps_ == kMostLeaps) return Finish();
        isAsking_ = true;
        Navigation::Get().RequestPath(Goal(), Unit().Position(), Unit().Graph(), {this, &MoveToPlayerPos::OnWayBack});
    }
    void OnTaskFinished(UnitAITask::State state) override {
        if (state == UnitAITask::State::Arrived && CanStart()) SwitchToTask(walk_);  // from where he has leapt
    }
    void SwitchOut() override {
        Unit().GetTarget(TargetSlot::PlayerPoint).Clear();
        MoveToPos::SwitchOut();
    }

  private:
    static constexpr float kArrived = 1;
    static constexpr int kMostLeaps = 3;  // for one order

    Vec3 Goal() const { return Unit().GetTarget(TargetSlot::PlayerPoint).GetPosition(); }
    void OnWayBack(const NavPath& path) {
        isAsking_ = false;
        if (IsIdle() || !Unit().HasTarget(TargetSlot::PlayerPoint)) return;
        beyond_ = path.end;
        if (path.result == NavPath::Result::Failed || !IsOwnHouseBefore(beyond_)) return Finish();
        ++leaps_;
        SwitchToTask(leap_);
    }
    bool IsOwnHouseBefore(Vec3 place) const {
        constexpr float kFarthest = 5, kBreadth = 0.5f;
        const Vec3 here = Unit().Position();
        const float distance = glm::distance(here, place);
        if (distance < kArrived || distance > kFarthest) return false;
        TargetList others;
        TargetQuery::OnWay(here, place, kBreadth, {.side = Unit().Container().ShiLi_Side()}, others);
        return std::ranges::all_of(others, &DamageTarget::IsUnit) &&
               Navigation::Get().IsLineWalkable(here, place, PathfindingSetup::kLand);
    }

    Vec3 beyond_{0};
    UnitAITask_Cross leap_{beyond_, UnitAITask_Cross::Manner::Over};
    int leaps_ = 0;
    bool isAsking_ = false;
};
REGISTER_KIND(UnitAIBehaviour, MoveToPlayerPos, "MoveToPlayerPos");

/// Back to what it guards.
struct MoveToGuardPoint final : MoveToPos {
    MoveToGuardPoint() : MoveToPos(TargetSlot::GuardPoint, 3) {}
};
REGISTER_KIND(UnitAIBehaviour, MoveToGuardPoint, "MoveToGuardPoint");

}  // namespace
}  // namespace fg
