#include "world/units/UnitPathMove_Cp.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_Attack.h"

namespace fg {
namespace {

/// Strikes the decoy that has drawn it, and lets its companions pass.
class AIBehaviour_AttractedAttack final : public UnitAIBehaviour {
    bool IsPossible() const override { return Unit().AttackAgent(); }
    bool CanStart() override { return Unit().HasTarget(TargetSlot::Attractor); }
    void SwitchIn() override {
        SwitchToTask(attack_);
        Unit().Mover().AvoidNothing();
    }
    void SwitchOut() override {
        UnitAIBehaviour::SwitchOut();
        Unit().Mover().RestoreAvoidanceLayers();
        Unit().GetTarget(TargetSlot::Attractor).Clear();
    }

    UnitAITask_Attack attack_{TargetSlot::Attractor};
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_AttractedAttack, "AttractedAttack");

}  // namespace
}  // namespace fg
