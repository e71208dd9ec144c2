/*
 * Stops the unit and waits until a moment drawn at SwitchIn.
 */
#include "world/units/minds/UnitAITask_IdleStand.h"

#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "world/units/UnitPathMove_Cp.h"

namespace fg {

void UnitAITask_IdleStand::SwitchIn(Unit_AI_ShareData& unit) {
    // No time is later than INFINITY, so such a stand never ends by itself.
    until_ = seconds_.y == INFINITY ? INFINITY : Clock::Get().Now() + Random::Get().Range(seconds_.x, seconds_.y);
    unit.Mover().Stop();
}

UnitAITask::State UnitAITask_IdleStand::Tick(Unit_AI_ShareData&) {
    return Clock::Get().Now() > until_ ? State::TimeOver : State::Running;
}

}  // namespace fg
