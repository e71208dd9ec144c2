/*
 * Lets a unit stroll and pause by turns. Chance picks the first task, and each task that ends, by
 * arrival or by time, calls for the other one.
 */
#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_IdleStand.h"

namespace fg {
namespace {

/// To some place nearby.
class MoveToRandomPosTask final : public UnitAITask {
  public:
    void SwitchIn(Unit_AI_ShareData& unit) override {
        constexpr float kFar = 10;
        Random& random = Random::Get();
        // Up to 10 along each axis, so a corner of the square is about 14 away.
        destination_ = unit.Position() + Vec3{random.Range(-kFar, kFar), 0, random.Range(-kFar, kFar)};
        // A place that can't be reached holds it up until then at most.
        until_ = Clock::Get().Now() + random.Range(5.0f, 9.0f);
        unit.Mover().MoveTo(destination_);
    }
    State Tick(Unit_AI_ShareData& unit) override {
        if (unit.Mover().HasArrived()) return State::Arrived;
        return Clock::Get().Now() > until_ ? State::TimeOver : State::Running;
    }

  private:
    Vec3 destination_{0};
    double until_ = 0;
};

/// Walks about and stands about.
class AIBehaviour_MoveAround final : public UnitAIBehaviour {
    bool CanStart() override { return true; }
    void SwitchIn() override { Choose(Random::Get().Range(0.0f, 1.0f) > 0.5f); }
    // The ended task is switched out already; without a new one here the behaviour would be idle.
    void OnTaskFinished(UnitAITask::State) override { Choose(!isStanding_); }

    void Choose(bool isStanding) {
        isStanding_ = isStanding;
        if (isStanding_) return SwitchToTask(stand_);
        SwitchToTask(walk_);
    }

    bool isStanding_ = false;
    UnitAITask_IdleStand stand_{{5, 10}};
    MoveToRandomPosTask walk_;
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_MoveAround, "MoveAround");

}  // namespace
}  // namespace fg
