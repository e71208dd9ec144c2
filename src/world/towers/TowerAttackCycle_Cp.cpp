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

float TowerAttackCycle_Cp::Period() const {
    return property_->AttackDuration() * Host().Buffs().cooldownFactor + property_->Cooldown();
}

float TowerAttackCycle_Cp::RiseTime() const {
    constexpr float kMost = 1 / 3.0f;  // of the period, for those that strike in quick succession
    return std::min(animation_->LengthOf(ActorTrigger::Rise), Period() * kMost);
}

void TowerAttackCycle_Cp::OnTick() {
    if (Host().IsDead()) return;
    const double now = Clock::Get().Now();
    if (!workState_->IsWorking()) {
        SwitchTo(State::NotWorking);
    } else if (state_ == State::NotWorking || (state_ == State::Cooldown && now >= risesAt_)) {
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
    switch (state) {
        case State::Rising:
            return Rise();
        case State::Idle:
            return animation_->Play(ActorTrigger::TowerIdle);
        case State::NotWorking:
            readyAt_ = 0;
            return animation_->Play(ActorTrigger::Cooldown);
        case State::Cooldown:
            return animation_->Play(ActorTrigger::Cooldown);
        case State::Attack:
            return BeginAttack();
    }
}

void TowerAttackCycle_Cp::Rise() {
    const Clock& clock = Clock::Get();
    const float seconds = RiseTime();
    const bool isInTime = readyAt_ > clock.Now() + seconds - clock.Delta();
    if (!isInTime) readyAt_ = clock.Now() + seconds;
    if (seconds <= 0) return;
    animation_->SetSpeed(animation_->LengthOf(ActorTrigger::Rise) / seconds);
    animation_->Play(ActorTrigger::Rise);
}

void TowerAttackCycle_Cp::BeginAttack() {
    // Ready since the last frame: it was due then, and only now is there time for it.
    const Clock& clock = Clock::Get();
    const bool isInRhythm = readyAt_ <= clock.Now() && readyAt_ > clock.Now() - clock.Delta();
    begunAt_ = isInRhythm ? readyAt_ : clock.Now();
    SetReadyAt(begunAt_ + Period());
    OnAttackBegin();
}

void TowerAttackCycle_Cp::FinishAttack() {
    if (state_ == State::Attack) SwitchTo(State::Cooldown);
}

void TowerAttackCycle_Cp::CoolDownFromNow() {
    SetReadyAt(Clock::Get().Now() + property_->Cooldown());
}

void TowerAttackCycle_Cp::SetReadyAt(double time) {
    readyAt_ = time;
    risesAt_ = time - RiseTime();
}

}  // namespace fg
