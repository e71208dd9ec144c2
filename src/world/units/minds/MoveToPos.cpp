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

/// Along free ground.
class Approach final : public UnitAITask {
  public:
    explicit Approach(const Vec3& place) : place_(place) {}
    void SwitchIn(Unit_AI_ShareData& unit) override { unit.Mover().MoveTo(place_); }
    State Tick(Unit_AI_ShareData& unit) override { return unit.Mover().HasArrived() ? State::Arrived : State::Running; }

  private:
    const Vec3& place_;
};

/// Where its player has sent it, once, or as near as it can get. Where no way leads there it leaps over its own side's
/// houses and walls that lie between, so that nobody is shut in or out by what he builds.
class MoveToPlayerPos final : public MoveToPos {
  public:
    MoveToPlayerPos() : MoveToPos(TargetSlot::PlayerPoint, kArrived) {}
    void SwitchIn() override {
        goal_ = Goal();
        leaps_ = 0;
        isBeforeHouse_ = false;
        MoveToPos::SwitchIn();
    }
    void Tick() override {
        if (IsCanAbort() && !Unit().HasTarget(TargetSlot::PlayerPoint)) return Finish();
        if (IsCanAbort() && Goal() != goal_) SwitchIn();  // another order
        MoveToPos::Tick();
        if (IsIdle() || !IsCanAbort() || isAsking_ || isBeforeHouse_) return;
        const bool hasArrived = Unit().Mover().HasArrived();
        if (hasArrived && (!CanStart() || leaps_ == kMostLeaps)) return Finish();
        if (leaps_ == kMostLeaps || !(hasArrived || EndsElsewhere())) return;
        isAsking_ = true;
        Navigation::Get().RequestPath(Unit().Position(), goal_, PathfindingSetup::kLand,
                                      {this, &MoveToPlayerPos::OnWayOverLand});
    }
    void OnTaskFinished(UnitAITask::State state) override {
        if (state != UnitAITask::State::Arrived || !CanStart()) return;
        if (std::exchange(isBeforeHouse_, false)) {
            SwitchToTask(leap_);
        } else {
            SwitchToTask(walk_);  // from where he has leapt
        }
    }
    void SwitchOut() override {
        Unit().GetTarget(TargetSlot::PlayerPoint).Clear();
        MoveToPos::SwitchOut();
    }

  private:
    static constexpr float kArrived = 1;
    static constexpr int kMostLeaps = 3;  // for one order

    Vec3 Goal() const { return Unit().GetTarget(TargetSlot::PlayerPoint).GetPosition(); }
    bool EndsElsewhere() const {
        const std::optional<Vec3> end = Unit().Mover().WayEndTo(goal_);
        return end && glm::distance(*end, goal_) >= kArrived;
    }
    void OnWayOverLand(const NavPath& path) {
        isAsking_ = false;
        if (IsIdle() || !IsCanAbort() || path.requestedEnd != goal_) return;
        isBeforeHouse_ = FindOwnHouses(path.points);
        leaps_ = isBeforeHouse_ ? leaps_ + 1 : kMostLeaps;
        if (isBeforeHouse_) {
            SwitchToTask(approach_);
        } else if (Unit().Mover().HasArrived()) {
            Unit().Mover().Stop();  // and looks for a way once more: one may have opened
        }
    }
    /// Those that lie between the last place on the way that it can walk to, and the next free one.
    bool FindOwnHouses(const std::vector<Vec3>& way) {
        constexpr float kStep = 0.5f, kFarthest = 10, kBreadth = 0.5f;
        std::optional<Vec3> beyond;
        before_ = Unit().Position();
        for (const Vec3& step : StepsBack(way, kStep)) {
            const std::optional<Vec3> place = Navigation::Get().FindNearest(step, Unit().Graph(), kStep / 2);
            if (!place) continue;
            if (Reaches(*place)) {
                before_ = *place;
                break;
            }
            beyond = place;
        }
        if (!beyond || glm::distance(before_, *beyond) > kFarthest) return false;
        beyond_ = *beyond;
        TargetList others;
        TargetQuery::OnWay(before_, beyond_, kBreadth, {.side = Unit().Container().ShiLi_Side()}, others);
        return std::ranges::all_of(others, &DamageTarget::IsUnit);
    }
    static std::vector<Vec3> StepsBack(const std::vector<Vec3>& way, float step) {
        std::vector<Vec3> steps;
        for (size_t i = way.size(); i-- > 1;) {
            const float length = glm::distance(way[i], way[i - 1]);
            for (float past = 0; past < length; past += step)
                steps.push_back(glm::mix(way[i], way[i - 1], past / length));
        }
        return steps;
    }
    bool Reaches(Vec3 place) const {
        constexpr float kSame = 0.1f;
        const std::optional<Vec3> end = Navigation::Get().FindWayEnd(Unit().Position(), place, Unit().Graph());
        return end && glm::distance(*end, place) < kSame;
    }

    Vec3 goal_{0};
    Vec3 before_{0}, beyond_{0};  ///< the houses
    Approach approach_{before_};
    UnitAITask_Cross leap_{beyond_, UnitAITask_Cross::Manner::Over};
    int leaps_ = 0;
    bool isAsking_ = false, isBeforeHouse_ = false;
};
REGISTER_KIND(UnitAIBehaviour, MoveToPlayerPos, "MoveToPlayerPos");

/// Back to what it guards.
struct MoveToGuardPoint final : MoveToPos {
    MoveToGuardPoint() : MoveToPos(TargetSlot::GuardPoint, 3) {}
};
REGISTER_KIND(UnitAIBehaviour, MoveToGuardPoint, "MoveToGuardPoint");

}  // namespace
}  // namespace fg
