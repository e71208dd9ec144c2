#include "engine/frame/Clock.h"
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

/// Where its player has sent it, once, or as near as it can get. Where no way leads there it leaps over its own side's
/// houses and walls that lie between, so that nobody is shut in or out by what he builds.
class MoveToPlayerPos final : public MoveToPos {
  public:
    MoveToPlayerPos() : MoveToPos(TargetSlot::PlayerPoint, kArrived) {}
    void SwitchIn() override {
        goal_ = Goal();
        isBeforeHouse_ = isShutOut_ = false;
        movedAt_ = Clock::Get().Now();
        Unit().Mover().Stop();  // it looks for a way anew
        MoveToPos::SwitchIn();
    }
    void Tick() override {
        if (IsCanAbort() && !Unit().HasTarget(TargetSlot::PlayerPoint)) return Finish();
        if (IsCanAbort() && (Goal() != goal_ || IsHeldUp())) SwitchIn();  // another order, or the way has changed
        MoveToPos::Tick();
        if (IsIdle() || !IsCanAbort() || isAsking_ || isBeforeHouse_) return;
        const bool hasArrived = Unit().Mover().HasArrived();
        if (hasArrived && (!CanStart() || isShutOut_)) return Finish();
        if (isShutOut_ || !(hasArrived || EndsElsewhere())) return;
        isAsking_ = true;
        Navigation::Get().RequestPath(Unit().Position(), goal_, PathfindingSetup::kLand,
                                      {this, &MoveToPlayerPos::OnWayOverLand});
    }
    void OnTaskFinished(UnitAITask::State state) override {
        if (state != UnitAITask::State::Arrived || !CanStart()) return;
        const bool wasBeforeHouse = std::exchange(isBeforeHouse_, false);
        if (wasBeforeHouse && !Navigation::Get().IsConnected(Unit().Position(), beyond_, Unit().Graph())) {
            SwitchToTask(leap_);
        } else {
            SwitchToTask(walk_);  // from where he has leapt
        }
    }
    void SwitchOut() override {
        Unit().GetTarget(TargetSlot::PlayerPoint).Clear();
        Unit().GetTarget(TargetSlot::BlockBox).Clear();
        MoveToPos::SwitchOut();
    }

  private:
    static constexpr float kArrived = 1;

    Vec3 Goal() const { return Unit().GetTarget(TargetSlot::PlayerPoint).GetPosition(); }
    bool EndsElsewhere() const {
        const std::optional<Vec3> end = Unit().Mover().WayEndTo(goal_);
        return end && glm::distance(*end, goal_) >= kArrived;
    }
    /// By what was built on its way since it was sent, perhaps.
    bool IsHeldUp() {
        constexpr float kStanding = 0.3f;  // units a second
        constexpr double kPatience = 1;
        const double now = Clock::Get().Now();
        if (Unit().Mover().GetSpeed() >= kStanding) movedAt_ = now;
        return now - movedAt_ > kPatience;
    }
    void OnWayOverLand(const NavPath& path) {
        isAsking_ = false;
        if (IsIdle() || !IsCanAbort() || path.requestedEnd != goal_) return;
        isBeforeHouse_ = FindOwnHouses(path.points);
        isShutOut_ = !isBeforeHouse_;
        if (isBeforeHouse_) SwitchToTask(approach_);
    }
    /// The last that close the way: between the end of what it can walk of it, and the next free place.
    bool FindOwnHouses(const std::vector<Vec3>& way) {
        constexpr float kStep = 0.5f, kBreadth = 0.5f;
        const Vec3 here = Unit().Position();
        Vec3 before = here;
        std::optional<Vec3> beyond;
        for (const Vec3& step : StepsOf(way, kStep)) {
            const std::optional<Vec3> place = Navigation::Get().FindNearest(step, Unit().Graph(), kStep / 2);
            if (!place) continue;
            if (Navigation::Get().IsConnected(here, *place, Unit().Graph())) {
                before = *place;
                beyond.reset();
            } else if (!beyond) {
                beyond = place;
            }
        }
        if (!beyond) return false;
        Unit().GetTarget(TargetSlot::BlockBox).SetPosition(before);
        beyond_ = *beyond;
        TargetList others;
        TargetQuery::OnWay(before, beyond_, kBreadth, {.side = Unit().Container().ShiLi_Side()}, others);
        return std::ranges::all_of(others, &DamageTarget::IsUnit);
    }
    static std::vector<Vec3> StepsOf(const std::vector<Vec3>& way, float longest) {
        std::vector<Vec3> steps;
        for (size_t i = 1; i < way.size(); ++i) {
            const float count = std::ceil(glm::distance(way[i - 1], way[i]) / longest);
            for (float k = 1; k <= count; ++k) steps.push_back(glm::mix(way[i - 1], way[i], k / count));
        }
        return steps;
    }

    Vec3 goal_{0};
    Vec3 beyond_{0};  ///< the houses
    UnitAITask_MoveToAimPos approach_{{.target = TargetSlot::BlockBox, .arriveDistance = kArrived}};
    UnitAITask_Cross leap_{beyond_, UnitAITask_Cross::Manner::Over};
    double movedAt_ = 0;
    bool isAsking_ = false, isBeforeHouse_ = false, isShutOut_ = false;
};
REGISTER_KIND(UnitAIBehaviour, MoveToPlayerPos, "MoveToPlayerPos");

/// Back to what it guards.
struct MoveToGuardPoint final : MoveToPos {
    MoveToGuardPoint() : MoveToPos(TargetSlot::GuardPoint, 3) {}
};
REGISTER_KIND(UnitAIBehaviour, MoveToGuardPoint, "MoveToGuardPoint");

}  // namespace
}  // namespace fg
