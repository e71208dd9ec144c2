#include "world/units/minds/UnitAITask_MoveToAimPos.h"

#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "world/units/UnitPathMove_Cp.h"

namespace fg {

void UnitAITask_MoveToAimPos::SwitchIn(Unit_AI_ShareData& unit) {
    if (unit.HasTarget(settings_.target)) {
        const Vec3 way = unit.Position() - unit.GetTarget(settings_.target).GetPosition();
        side_ = std::atan2(way.x, way.z);
    }
    stuckSteps_ = 0;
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
    if (HasArrived(unit, target, origin)) return State::Arrived;
    const Vec3 goal = GoalOf(unit, target);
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

Vec3 UnitAITask_MoveToAimPos::GoalOf(const Unit_AI_ShareData& unit, const Unit_AI_Target& target) {
    constexpr float kStuck = 0.3f;  // units a second
    constexpr int kPatience = 3;    // steps
    constexpr float kLeast = 0.5f, kMost = 1.5f, kFar = 100;
    const DamageTarget* building = target.Attackable();
    if (!building || building->IsUnit()) return target.GetPosition();
    stuckSteps_ = unit.Mover().GetSpeed() < kStuck ? stuckSteps_ + 1 : 0;
    if (stuckSteps_ > kPatience) {
        stuckSteps_ = 0;
        side_ += Random::Get().Range(kLeast, kMost) * (Random::Get().Index(2) ? 1.0f : -1.0f);
    }
    return building->ClosestPoint(building->Position() + Vec3(std::sin(side_), 0, std::cos(side_)) * kFar);
}

/// By the last answer; then asks again.
bool UnitAITask_MoveToAimPos::IsTooFar(const Unit_AI_ShareData& unit, Vec3 origin, Vec3 goal) {
    if (settings_.maxPathLength == INFINITY || probe_.IsWaiting()) return false;
    if (probe_.Length() > settings_.maxPathLength) return true;
    probe_.Ask(origin, goal, unit.IsFlyer());
    return false;
}

}  // namespace fg
