/*
 * Fills the Attractor slot with a recent attacker, if nothing is in it yet, and strikes whoever
 * the slot holds. PreTick does the choosing, CanStart and the attack task read the slot, and
 * SwitchOut empties it. While the behaviour runs, the mover's avoidance is off.
 */
#include "engine/frame/Clock.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_Attack.h"

namespace fg {
namespace {

/// Strikes the decoy that has drawn it, or the one that has just struck it, and lets its companions pass.
class AIBehaviour_AttractedAttack final : public UnitAIBehaviour {
    bool IsPossible() const override { return Unit().AttackAgent(); }
    void PreTick() override {
        constexpr double kJustNow = 0.2;  // two looks of a mind
        // An attractor that is already set keeps its place; being struck by somebody else doesn't
        // draw the unit away from it.
        if (Clock::Get().Now() - Unit().lastBeatenTime > kJustNow || Unit().HasTarget(TargetSlot::Attractor)) return;
        const OSOHost* attacker = Unit().Services().hosts.GetHost(Unit().lastHitInfo.attackerUniqueID);
        DamageTarget* target = attacker ? attacker->Target() : nullptr;
        const TargetFilter enemies{
            .side = Unit().Container().ShiLi_Side(), .flyers = Unit().OSOType().isCanAttackFlyUnit, .unitsOnly = true};
        // The attacker must be an enemy unit that this type can strike, and already within attack
        // range: a shooter hitting from afar is not chased from here.
        if (target && enemies.Admits(*target) &&
            target->DistanceFrom(Unit().Position()) <= Unit().AttackProperty().AttackRange())
            Unit().GetTarget(TargetSlot::Attractor).SetAttackable(target);
    }
    bool CanStart() override { return Unit().HasTarget(TargetSlot::Attractor); }
    void SwitchIn() override {
        SwitchToTask(attack_);
        Unit().Mover().AvoidNothing();
    }
    void SwitchOut() override {
        UnitAIBehaviour::SwitchOut();
        // Undoes AvoidNothing from SwitchIn; without it the unit would go on avoiding nobody in
        // its other behaviours.
        Unit().Mover().RestoreAvoidanceLayers();
        Unit().GetTarget(TargetSlot::Attractor).Clear();
    }

    UnitAITask_Attack attack_{TargetSlot::Attractor};
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_AttractedAttack, "AttractedAttack");

}  // namespace
}  // namespace fg
