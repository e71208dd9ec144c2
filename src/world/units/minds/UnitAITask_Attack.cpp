/*
 * Keeps striking whoever is in one target slot, as a cycle of strike, cooldown and turning. Each
 * tick first lets a running strike finish, then checks that the target is there and in range, and
 * strikes if the cooldown is over. The attack agent does the striking; Strike and EndStrike
 * bracket it and keep isStriking_ in step, which also decides whether the task can be aborted.
 */
#include "world/units/minds/UnitAITask_Attack.h"

#include "engine/frame/Clock.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/units/ActorAnimation.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/attacks/Mono_Unit_AttackAgent_Core.h"

namespace fg {

void UnitAITask_Attack::SwitchIn(Unit_AI_ShareData& unit) {
    isStriking_ = false;
    unit.currentAttackTarget = unit.AttackableIn(slot_);
    unit.Mover().Stop(true);
    unit.Animation().Play(ActorTrigger::Cooldown);
    TurnToTarget(unit);
}

UnitAITask::State UnitAITask_Attack::Tick(Unit_AI_ShareData& unit) {
    if (isStriking_) {
        if (!unit.AttackAgent()->MasterOnly_IsFinish()) return State::Running;
        EndStrike(unit);
        unit.Animation().Play(ActorTrigger::Cooldown);
        TurnToTarget(unit);
    }
    // Not asked during a strike: a target that dies or walks off then ends the task only
    // afterwards.
    const State state = CheckTarget(unit);
    // Counted from the end of the last strike, so a long strike doesn't eat up the cooldown.
    const bool hasRecovered = Clock::Get().Now() - lastStrikeEndTime_ > unit.AttackProperty().Cooldown();
    if (state == State::Running && hasRecovered && unit.AttackAgent()->Strikes()) Strike(unit);
    return state;
}

void UnitAITask_Attack::SwitchOut(Unit_AI_ShareData& unit) {
    if (isStriking_) EndStrike(unit);
    turn_.Kill();
    unit.currentAttackTarget = nullptr;
}

UnitAITask::State UnitAITask_Attack::CheckTarget(const Unit_AI_ShareData& unit) const {
    const DamageTarget* target = unit.AttackableIn(slot_);
    if (!target) return State::TargetGone;
    const bool isInRange = target->DistanceFrom(unit.Position()) <= unit.AttackProperty().AttackRange();
    return isInRange ? State::Running : State::OutOfRange;
}

void UnitAITask_Attack::Strike(Unit_AI_ShareData& unit) {
    // There is one: Tick has just had Running from CheckTarget.
    DamageTarget& target = *unit.AttackableIn(slot_);
    isStriking_ = true;
    unit.currentAttackTarget = &target;
    unit.Animation().Play(ActorTrigger::Attack);
    unit.AttackAgent()->MasterOnly_SwitchIn(target);
    TurnToTarget(unit);
}

void UnitAITask_Attack::EndStrike(Unit_AI_ShareData& unit) {
    isStriking_ = false;
    lastStrikeEndTime_ = Clock::Get().Now();
    unit.AttackAgent()->MasterOnly_SwitchOut();
}

void UnitAITask_Attack::TurnToTarget(const Unit_AI_ShareData& unit) {
    constexpr float kDegreesASecond = 360;
    if (!unit.currentAttackTarget) return;
    const Vec3 way = unit.currentAttackTarget->Position() - unit.Position();
    if (way.x == 0 && way.z == 0) return;
    const float yaw = std::atan2(way.x, way.z) / kDegrees;
    // The shorter way round: from 350 to 10 the difference is -340, the remainder 20, and the turn
    // takes 20 / 360 of a second.
    const float turn = std::abs(std::remainder(yaw - unit.Root().Yaw(), 360.0f));
    turn_.Kill();
    turn_ = Tweens::Rotate(unit.Root(), {0, yaw, 0}, turn / kDegreesASecond);
}

}  // namespace fg
