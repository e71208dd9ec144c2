#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_Attack.h"
#include "world/units/minds/UnitAITask_WalkOrLeap.h"

namespace fg {
namespace {

/// Goes for whom its player or a script has chosen, wherever he runs.
class AIBehaviour_AttackSpecifiedTarget final : public UnitAIBehaviour {
    bool IsPossible() const override { return Unit().AttackAgent(); }
    void Begin() override {
        constexpr float kWellInReach = 0.1f;
        const float range = Unit().AttackProperty().AttackRange();
        walk_.emplace(UnitAITask_MoveToAimPos::Settings{.target = TargetSlot::PlayerTarget,
                                                        .arriveDistance = range - kWellInReach});
    }
    bool CanStart() override { return Unit().HasTarget(TargetSlot::PlayerTarget); }
    void SwitchIn() override { SwitchToTask(*walk_); }
    void OnTaskFinished(UnitAITask::State state) override {
        if (state == UnitAITask::State::Arrived) SwitchToTask(attack_);
        if (state == UnitAITask::State::OutOfRange) SwitchToTask(*walk_);
    }

    std::optional<UnitAITask_WalkOrLeap> walk_;
    UnitAITask_Attack attack_{TargetSlot::PlayerTarget};
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_AttackSpecifiedTarget, "AttackSpecifiedTarget");

}  // namespace
}  // namespace fg
