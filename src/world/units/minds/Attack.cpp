#include "engine/frame/Clock.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_Attack.h"
#include "world/units/minds/Unit_AI_TargetSeeker.h"

namespace fg {
namespace {

/// Strikes whoever comes within its reach, until he is dead or away.
class AIBehaviour_Attack : public UnitAIBehaviour {
  public:
    AIBehaviour_Attack() = default;
    AIBehaviour_Attack(TargetSlot target, TargetFilter::Walls walls) : target_(target), walls_(walls) {}

    bool IsPossible() const override { return Unit().AttackAgent(); }
    void Begin() override {
        const float range = Unit().AttackProperty().AttackRange();
        const bool isShooter = Unit().OSOType().unitInfo.attack != Enum_AttackType::Close;
        seeker_.emplace(Unit(), Unit_AI_TargetSeeker::Settings{.slot = target_,
                                                               .searchRadius = range,
                                                               .loseDistance = range,
                                                               .walls = walls_,
                                                               .isWallFirst = isShooter});
    }
    void PreTick() override { seeker_->TrySearch(); }
    bool CanStart() override { return seeker_->HasTarget(); }
    void SwitchIn() override { SwitchToTask(attack_); }
    void SwitchOut() override {
        UnitAIBehaviour::SwitchOut();
        seeker_->ClearTarget();
        seeker_->SearchAtOnce();  // there may be more of them
    }

  private:
    const TargetSlot target_ = TargetSlot::InAttackRange;
    const TargetFilter::Walls walls_ = TargetFilter::Walls::Never;
    std::optional<Unit_AI_TargetSeeker> seeker_;
    UnitAITask_Attack attack_{target_};
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_Attack, "Attack");

/// Strikes a wall within its reach while nobody else is there.
class AIBehaviour_AttackWall final : public AIBehaviour_Attack {
  public:
    AIBehaviour_AttackWall() : AIBehaviour_Attack(TargetSlot::Wall, TargetFilter::Walls::Only) {}

  private:
    void OnTaskFinished(UnitAITask::State state) override {
        if (state == UnitAITask::State::TargetGone) Unit().lastHeldUpTime = Clock::Get().Now();
    }
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_AttackWall, "AttackWall");

}  // namespace
}  // namespace fg
