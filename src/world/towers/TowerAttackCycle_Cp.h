#pragma once
#include "world/objects/Ability.h"
#include "world/towers/TowerTargetSearch.h"

namespace fg {

class ActorAnimation;
class BuildingWorkState_Cp;
class OSO_CP_AttackProperty;
class TowerDeck;

/// How a tower attacks: it waits for a target, attacks, cools down, and begins again, as long as its building works.
/// The abilities in attacks/ say what an attack is. A trap, whose model has a clip for it, rises after that and when it
/// is new, and strikes nobody before.
class TowerAttackCycle_Cp : public Ability {
  public:
    enum class State { Rising, Idle, Attack, Cooldown, NotWorking };

    State GetState() const { return state_; }

    void OnBegin(const OSOInitContext& context) override;
    void OnDead(DeadReason) override;
    void OnEnd() override;
    float TickInterval() const override { return 0; }
    void OnTick() final;

  protected:
    // On the peer that decides for the tower
    /// Ends when FinishAttack is called, which may be at once.
    virtual void OnAttackBegin() = 0;
    /// Every frame of it.
    virtual void OnAttack() {}
    /// It is over, or the building was stopped.
    virtual void OnAttackEnd() {}
    void FinishAttack();

    /// Whom it attacks next; null while there is nobody.
    virtual DamageTarget* FindTarget() { return search_.GetTargetElseSearch(); }

    TowerTargetSearch& TargetSearch() { return search_; }
    const OSO_CP_AttackProperty& AttackProperty() const { return *property_; }
    ActorAnimation& Animation() const { return *animation_; }
    double AttackBegunAt() const { return begunAt_; }  ///< game time

  private:
    void SwitchTo(State state);
    void Aim();

    TowerTargetSearch search_;
    OSO_CP_AttackProperty* property_ = nullptr;
    BuildingWorkState_Cp* workState_ = nullptr;
    ActorAnimation* animation_ = nullptr;
    TowerDeck* deck_ = nullptr;  ///< null for one that doesn't turn
    State state_ = State::Idle;
    double begunAt_ = 0, readyAt_ = 0;  ///< game time, of the attack, and for what comes after this state
};

}  // namespace fg
