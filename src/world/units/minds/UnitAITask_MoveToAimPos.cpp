#include "world/units/minds/UnitAITask_MoveToAimPos.h"

#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "world/units/UnitPathMove_Cp.h"

namespace fg {

void UnitAITask_MoveToAimPos::SwitchIn(Unit_AI_ShareData&) {
    startTime_ = Clock::Get().Now();
    nextStepTime_ = 0;
    probe_.Forget();
}

UnitAITask::State UnitAITask_MoveToAimPos::Tick(Unit_AI_ShareData& unit) {
    constexpr float kStep = 0.5f;
    const double now = Clock::Get().Now();
    if (now < nextStepTime_) return State::Running;
    nextStepTime_ = now + kStep;

    if (now - startTime_ >= settings_.timeLimit) return State::TimeOver;
    const Unit_AI_Target& target = unit.GetTarget(settings_.target);
    if (!target.IsValid()) return State::TargetGone;
    if (settings_.origin && !unit.HasTarget(*settings_.origin)) return State::TargetGone;
    const Vec3 origin = settings_.origin ? unit.GetTarget(*settings_.origin).GetPosition() : unit.Position();
    const Vec3 goal = target.GetPosition();
    if (HasArrived(unit, target, origin)) return State::Arrived;
    if (IsTooFar(unit, origin, goal)) return State::TooFar;
    unit.Mover().MoveTo(goal);
    return State::Running;
}

bool UnitAITask_MoveToAimPos::HasArrived(const Unit_AI_ShareData& unit, const Unit_AI_Target& target,
                                         Vec3 origin) const {
    if (const DamageTarget* somebody = target.Attackable())
        return somebody->DistanceFrom(origin) <= settings_.arriveDistance;
    return glm::distance(unit.Position(), target.GetPosition()) < settings_.arriveDistance;
}

/// By the last answer; then asks again.
bool UnitAITask_MoveToAimPos::IsTooFar(const Unit_AI_ShareData& unit, Vec3 origin, Vec3 goal) {
    if (settings_.maxPathLength == INFINITY || probe_.IsWaiting()) return false;
    if (probe_.Length() > settings_.maxPathLength) return true;
    probe_.Ask(origin, goal, unit.IsFlyer());
    return false;
}

}  // namespace fg
