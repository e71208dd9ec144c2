/*
 * Moves a unit by tween instead of by pathfinding, so what bars a path doesn't stop it. The path
 * agents are off from SwitchIn to SwitchOut, and the task ends when the tween does.
 */
#include "world/units/minds/UnitAITask_Cross.h"

#include "engine/nav/Navigation.h"
#include "world/objects/OSOHost.h"
#include "world/units/ActorAnimation.h"
#include "world/units/UnitPathMove_Cp.h"

namespace fg {

void UnitAITask_Cross::SwitchIn(Unit_AI_ShareData& unit) {
    constexpr float kLeap = 2.4f;  // over a house
    const Vec3 from = unit.Position(), way = place_ - from;
    // Counts the speed as at least 1, or a unit with speed 0 would divide by zero.
    const float seconds = glm::length(way) / std::max(unit.Mover().MoveSpeed(), 1.0f);
    unit.Mover().DisablePathAgents();
    unit.Animation().Play(ActorTrigger::Move);
    unit.Root().SetYaw(std::atan2(way.x, way.z) / kDegrees);
    if (manner_ == Manner::Through) {
        crossing_ = Tweens::MoveInWorld(unit.Root(), place_, seconds);
    } else {
        crossing_ = Tweens::MoveAlong(unit.Root(), {from, from + way / 2.0f + Vec3(0, kLeap, 0), place_}, seconds);
    }
}

void UnitAITask_Cross::SwitchOut(Unit_AI_ShareData& unit) {
    // Asked before Kill, after which the tween no longer runs.
    const bool isInTheAir = manner_ == Manner::Over && crossing_.IsRunning();
    crossing_.Kill();
    if (isInTheAir)  // he was stopped or killed there: not in the middle of a house
        unit.Root().SetPosition(Navigation::Get().FindNearest(unit.Position(), unit.Graph()).value_or(place_));
    unit.Mover().EnablePathAgents();
}

}  // namespace fg
