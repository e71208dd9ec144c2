#pragma once
#include "world/objects/Ability.h"
#include "world/towers/TowerTargetSearch.h"

namespace fg {

class ActorAnimation;
class BuildingWorkState_Cp;
class OSO_CP_AttackProperty;
class TowerDeck;

/// How a tower attacks: it waits for a target, attacks, cools down, and begins again, as long as its building works.
/// The abilities in attacks/ say what an attack is. From the beginning of one attack to that of the next pass its
/// attack time and its cooldown, at every frame rate. A trap, whose model has a clip for it, rises at the end of that
/// time and when it is new, and strikes nobody before.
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
    /// For an attack that may end long before its time: the next one is due one cooldown from now.
    void CoolDownFromNow();

    /// Whom it attacks next; null while there is nobody.
    virtual DamageTarget* FindTarget() { return search_.GetTargetElseSearch(); }

    TowerTargetSearch& TargetSearch() { return search_; }
    const OSO_CP_AttackProperty& AttackProperty() const { return *property_; }
    ActorAnimation& Animation() const { return *animation_; }
    /// From one attack to the next: all of it is shorter where somebody drives the tower on.
    float Period() const;
    /// Seconds in which a trap comes up from where it lies in wait. They belong to the period.
    float RiseTime() const;
    /// Game time; up to a frame ago.
    double AttackBegunAt() const { return begunAt_; }

  private:
    void SwitchTo(State state);
    void Rise();
    void BeginAttack();
    void SetReadyAt(double time);
    void Aim();

    TowerTargetSearch search_;
    OSO_CP_AttackProperty* property_ = nullptr;
    BuildingWorkState_Cp* workState_ = nullptr;
    ActorAnimation* animation_ = nullptr;
    TowerDeck* deck_ = nullptr;  ///< null for one that doesn't turn
    State state_ = State::Idle;
    double begunAt_ = 0, risesAt_ = 0, readyAt_ = 0;  ///< game time
};

}  // namespace fg
