#include "world/towers/TowerAttackCycle_Cp.h"

#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/BuildingWorkState_Cp.h"
#include "world/towers/TowerDeck.h"
#include "world/units/ActorAnimation.h"

namespace fg {

void TowerAttackCycle_Cp::OnBegin(const OSOInitContext&) {
    property_ = Host().TryGetComponent<OSO_CP_AttackProperty>();
    if (!property_) property_ = &Host().AddComponent<OSO_CP_AttackProperty>();  // what only pushes hits nobody
    workState_ = Host().GetComponent<BuildingWorkState_Cp>();
    animation_ = Root().Get<ActorAnimation>();
    deck_ = Root().Get<TowerDeck>();
    search_.Init(Host(), *property_);
    if (!IsDriven()) return;
    animation_->SetSpeed(1);
    animation_->Play(ActorTrigger::TowerIdle);
}

void TowerAttackCycle_Cp::OnDead(DeadReason) {
    if (IsDriven()) SwitchTo(State::NotWorking);
}

void TowerAttackCycle_Cp::OnEnd() {
    if (IsDriven()) SwitchTo(State::NotWorking);
}

void TowerAttackCycle_Cp::OnTick() {
    if (Host().IsDead()) return;
    const double now = Clock::Get().Now();
    if (!workState_->IsWorking()) {
        SwitchTo(State::NotWorking);
    } else if (state_ == State::NotWorking || (state_ == State::Cooldown && now >= readyAt_)) {
        SwitchTo(State::Rising);
    }
    if (state_ == State::Rising && now >= readyAt_) SwitchTo(State::Idle);
    DamageTarget* target = state_ == State::Idle ? FindTarget() : nullptr;
    if (target) {
        search_.Choose(*target);
        SwitchTo(State::Attack);
    }
    if (state_ == State::Attack) OnAttack();
    Aim();
}

/// An attack that has lost its target goes on to where that was.
void TowerAttackCycle_Cp::Aim() {
    if (!deck_) return;
    const DamageTarget* target = state_ == State::NotWorking ? nullptr : search_.GetValidTarget();
    if (target || state_ != State::Attack) deck_->AimAt(target ? target->UniqueID() : 0);
}

void TowerAttackCycle_Cp::SwitchTo(State state) {
    const State before = std::exchange(state_, state);
    if (before == state) return;
    if (before == State::Attack) OnAttackEnd();
    animation_->SetSpeed(Host().Buffs().speedFactor);
    const double now = Clock::Get().Now();
    switch (state) {
        case State::Rising:
            readyAt_ = now + animation_->LengthOf(ActorTrigger::Rise);
            if (readyAt_ > now) animation_->Play(ActorTrigger::Rise);
            return;
        case State::Idle:
            return animation_->Play(ActorTrigger::TowerIdle);
        case State::NotWorking:
            return animation_->Play(ActorTrigger::Cooldown);
        case State::Cooldown:
            readyAt_ = now + property_->Cooldown();
            return animation_->Play(ActorTrigger::Cooldown);
        case State::Attack:
            begunAt_ = now;
            return OnAttackBegin();
    }
}

void TowerAttackCycle_Cp::FinishAttack() {
    if (state_ == State::Attack) SwitchTo(State::Cooldown);
}

}  // namespace fg
