/*
 * Ties the course of an attack to animation events. OnAttackBegin starts the clip and a wait for
 * its end, OnClipEvent turns triggers into blows, and OnClipEnd closes the attack. They share
 * hasStruck_, which tells the end whether a blow is still owed.
 */
#include "world/towers/attacks/Mono_Tower_Attack_Logic_UserAnimator.h"

#include "engine/base/StringHash.h"
#include "engine/model/Clip.h"
#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/objects/OSOHost.h"
#include "world/units/ActorAnimation.h"

namespace fg {

void Mono_Tower_Attack_Logic_UserAnimator::OnBegin(const OSOInitContext& context) {
    TowerAttackCycle_Cp::OnBegin(context);
    Animation().clipEvents.Add(this, &Mono_Tower_Attack_Logic_UserAnimator::OnClipEvent);
}

void Mono_Tower_Attack_Logic_UserAnimator::OnAttackBegin() {
    constexpr float kLeast = 0.1f, kPatience = 0.2f;
    const float length = Animation().LengthOf(ActorTrigger::Attack);
    const BuffEffectSum& buffs = Host().Buffs();
    // Neither factor counts as less than 0.1, so the division holds. Factors of 1.5 for speed and
    // 0.5 for cooldown give 3, and a clip of 1.2 seconds is then awaited for 1.2 / 3 + 0.2 = 0.6.
    const float speed = std::max(buffs.speedFactor, kLeast) / std::max(buffs.cooldownFactor, kLeast);
    hasStruck_ = false;
    Animation().SetSpeed(speed);
    Animation().Play(ActorTrigger::Attack);
    Animation().Await("Attack_Finish", length / speed + kPatience,
                      {this, &Mono_Tower_Attack_Logic_UserAnimator::OnClipEnd});
}

void Mono_Tower_Attack_Logic_UserAnimator::OnClipEvent(const ClipEvent& event) {
    static const int32_t kTrigger = StringHash("Attack_Trigger");
    if (event.id != kTrigger) return;
    FxSpawner::PlaySoundAt(sound_, Root().Position());
    AllClient_OnAttackTrigger();
    // Only the peer that drives the tower strikes, and an event that arrives outside the attack
    // state strikes nobody.
    if (!IsDriven() || GetState() != State::Attack) return;
    hasStruck_ = true;
    MasterOnly_OnAttackTrigger();
}

/// A model may lack the clip, or the clip its events: then the blow falls now.
void Mono_Tower_Attack_Logic_UserAnimator::OnClipEnd() {
    if (!hasStruck_) MasterOnly_OnAttackTrigger();
    FinishAttack();
}

}  // namespace fg
