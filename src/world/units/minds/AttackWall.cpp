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
        // "Attack" comes first and has taken all other buildings.
        Target().SetAttackable(Unit().StopsAtWalls() ? Unit().FindWeakestBuildingInReach() : nullptr);
    }
    bool CanStart() override { return Unit().HasTarget(TargetSlot::Wall); }
    void SwitchIn() override { SwitchToTask(attack_); }
    void Tick() override {
        constexpr int kPatience = 200;  // ticks, also when others or a skill come in between
        if (++ticksThere_ > kPatience) Target().Clear();
        UnitAIBehaviour::Tick();
    }
    void OnTaskFinished(UnitAITask::State state) override {
        if (state != UnitAITask::State::TargetGone) return;
        ticksThere_ = 0;
        Unit().PassWalls();
    }
    void SwitchOut() override {
        UnitAIBehaviour::SwitchOut();
        Target().Clear();
    }

    Unit_AI_Target& Target() const { return Unit().GetTarget(TargetSlot::Wall); }

    UnitAITask_Attack attack_{TargetSlot::Wall};
    double nextLook_ = 0;
    int ticksThere_ = 0;
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_AttackWall, "AttackWall");

}  // namespace
}  // namespace fg
