/*
 * Keeps looking for a target within attack range and strikes it for as long as it is there.
 * PreTick lets the seeker fill the InAttackRange slot, CanStart asks whether it holds somebody,
 * and the attack task reads the same slot. Begin must come before these, because it creates the
 * seeker from the unit's attack range.
 */
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_Attack.h"
#include "world/units/minds/Unit_AI_TargetSeeker.h"

namespace fg {
namespace {

/// Strikes whoever comes within its reach, until he is dead or away.
class AIBehaviour_Attack final : public UnitAIBehaviour {
    bool IsPossible() const override { return Unit().AttackAgent(); }
    void Begin() override {
        const float range = Unit().AttackProperty().AttackRange();
        // Any attack type other than Close counts as a shooter here, and shooters ask the seeker
        // to prefer walls.
        const bool isShooter = Unit().OSOType().unitInfo.attack != Enum_AttackType::Close;
        seeker_.emplace(Unit(), Unit_AI_TargetSeeker::Settings{.slot = TargetSlot::InAttackRange,
                                                               .searchRadius = range,
                                                               .loseDistance = range,
                                                               .isWallFirst = isShooter});
    }
    void PreTick() override { seeker_->TrySearch(); }
    bool CanStart() override { return seeker_->HasTarget(); }
    void SwitchIn() override { SwitchToTask(attack_); }
    void SwitchOut() override {
        UnitAIBehaviour::SwitchOut();
        // The slot is emptied after the base has switched out, so the next search starts without
        // the old target.
        seeker_->ClearTarget();
        seeker_->SearchAtOnce();  // there may be more of them
    }

    std::optional<Unit_AI_TargetSeeker> seeker_;
    UnitAITask_Attack attack_{TargetSlot::InAttackRange};
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_Attack, "Attack");

}  // namespace
}  // namespace fg
