#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_Attack.h"

namespace fg {
namespace {

/// Strikes a wall within its reach while nobody else is there. Whoever is too weak for it goes on after a while.
class AIBehaviour_AttackWall final : public UnitAIBehaviour {
    bool IsPossible() const override { return Unit().Strikes(); }
    void PreTick() override {
        const double now = Clock::Get().Now();
        if (now < nextLook_) return;
        nextLook_ = now + Random::Get().Range(1.0f, 1.1f);
        Target().SetAttackable(Unit().StopsAtWalls() ? Unit().FindWeakestBuildingInReach() : nullptr);
    }
    bool CanStart() override { return Unit().HasTarget(TargetSlot::Wall); }
    void SwitchIn() override {
        startTime_ = Clock::Get().Now();
        SwitchToTask(attack_);
    }
    void Tick() override {
        constexpr double kPatience = 20;
        if (Clock::Get().Now() - startTime_ > kPatience) Target().Clear();  // as if it had fallen
        UnitAIBehaviour::Tick();
    }
    void OnTaskFinished(UnitAITask::State state) override {
        if (state != UnitAITask::State::TargetGone) return;
        Unit().lastHeldUpTime = Clock::Get().Now();
        Unit().GetTarget(TargetSlot::InView).Clear();  // the next wall, perhaps
    }
    void SwitchOut() override {
        UnitAIBehaviour::SwitchOut();
        Target().Clear();
    }

    Unit_AI_Target& Target() const { return Unit().GetTarget(TargetSlot::Wall); }

    UnitAITask_Attack attack_{TargetSlot::Wall};
    double nextLook_ = 0, startTime_ = 0;
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_AttackWall, "AttackWall");

}  // namespace
}  // namespace fg
