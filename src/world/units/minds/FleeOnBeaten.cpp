/*
 * Makes a unit run from its attacker shortly after it was struck. CanStart looks at the time of
 * the last blow, SwitchIn works out a point on the far side of the threat and puts it into the
 * FleePoint slot, and the run task goes there for up to 3 seconds. SwitchOut empties the slot
 * again.
 */
#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_MoveToAimPos.h"

namespace fg {
namespace {

/// Runs some steps from whoever has just hurt it.
class AIBehaviour_FleeOnBeaten final : public UnitAIBehaviour {
    bool CanStart() override {
        constexpr double kAtOnce = 0.2;  // two looks of a mind
        return Clock::Get().Now() - Unit().lastBeatenTime < kAtOnce;
    }
    void SwitchIn() override {
        constexpr float kSteps = 5;
        const Vec3 away = Unit().Position() - Threat();
        // Normalizing a zero vector would give NaN. When both stand on the same spot, the flee
        // point is the unit's own position.
        const Vec3 direction = glm::length(away) > 1e-5f ? glm::normalize(away) : Vec3(0);
        // A threat 2 to the north sends it 5 to the south; the distance to the threat doesn't
        // change the length of the run.
        Unit().GetTarget(TargetSlot::FleePoint).SetPosition(Unit().Position() + direction * kSteps);
        SwitchToTask(run_);
    }
    void SwitchOut() override {
        UnitAIBehaviour::SwitchOut();
        Unit().GetTarget(TargetSlot::FleePoint).Clear();
    }

    Vec3 Threat() const {
        constexpr float kAround = 5;
        if (const OSOHost* attacker = Unit().Services().hosts.GetHost(Unit().lastHitInfo.attackerUniqueID))
            return attacker->Root().Position();
        // If the attacker can't be found any more, a random point around the unit stands in for
        // him, so it still runs somewhere.
        Random& random = Random::Get();
        return Unit().Position() + Vec3{random.Range(-kAround, kAround), 0, random.Range(-kAround, kAround)};
    }

    UnitAITask_MoveToAimPos run_{{.target = TargetSlot::FleePoint, .timeLimit = 3}};
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_FleeOnBeaten, "FleeOnBeaten");

}  // namespace
}  // namespace fg
