/*
 * Alternates between walking to the target in the PlayerTarget slot and striking it. Arrived leads
 * to the attack, OutOfRange back to the walk. TooFar remembers the target and a time for the next
 * try, and CanStart turns that target down until then.
 */
#include "engine/frame/Clock.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_Attack.h"
#include "world/units/minds/UnitAITask_WalkOrLeap.h"

namespace fg {
namespace {

/// Goes for whom its player or a script has chosen, wherever he runs. While it can't get at him it has time for others.
class AIBehaviour_AttackSpecifiedTarget final : public UnitAIBehaviour {
    bool IsPossible() const override { return Unit().AttackAgent(); }
    void Begin() override {
        constexpr float kWellInReach = 0.1f;
        const float range = Unit().AttackProperty().AttackRange();
        // It stops a little inside its reach, at 1.9 for a range of 2, so that a small step of the
        // target doesn't put it out of range at once.
        walk_.emplace(UnitAITask_MoveToAimPos::Settings{.target = TargetSlot::PlayerTarget,
                                                        .arriveDistance = range - kWellInReach});
    }
    bool CanStart() override {
        const DamageTarget* target = Unit().AttackableIn(TargetSlot::PlayerTarget);
        // The pause holds for the one target that was beyond reach. If another is chosen
        // meanwhile, it starts on that one without waiting.
        return target && (target != beyondReach_.Get() || Clock::Get().Now() >= nextTry_);
    }
    void SwitchIn() override { SwitchToTask(*walk_); }
    void OnTaskFinished(UnitAITask::State state) override {
        constexpr double kPause = 3;
        if (state == UnitAITask::State::Arrived) SwitchToTask(attack_);
        if (state == UnitAITask::State::OutOfRange) SwitchToTask(*walk_);
        if (state != UnitAITask::State::TooFar) return;
        beyondReach_ = Unit().AttackableIn(TargetSlot::PlayerTarget);
        nextTry_ = Clock::Get().Now() + kPause;
    }

    std::optional<UnitAITask_WalkOrLeap> walk_;
    UnitAITask_Attack attack_{TargetSlot::PlayerTarget};
    Ref<DamageTarget> beyondReach_;  ///< when it last tried
    double nextTry_ = 0;
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_AttackSpecifiedTarget, "AttackSpecifiedTarget");

}  // namespace
}  // namespace fg
