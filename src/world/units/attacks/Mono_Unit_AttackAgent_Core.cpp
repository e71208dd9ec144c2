/*
 * Turns events of the attack clip into a strike. MasterOnly_SwitchIn keeps the target and awaits
 * two events: the trigger leads to the kind's own Hit, the finish ends the strike unless
 * EndsWithClip says that it goes on. OnClipEvent is a second path beside this one; it plays the
 * sound and calls ShowHit without looking at the target. OnBegin has to run before all of them,
 * since animation_ and property_ are used without a check.
 */
#include "world/units/attacks/Mono_Unit_AttackAgent_Core.h"

#include "engine/base/StringHash.h"
#include "engine/model/ModelData.h"
#include "engine/sound/Sounds.h"
#include "render/FxSpawner.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/ActorAnimation.h"

namespace fg {
namespace {

constexpr float kLongestStrike = 3;  ///< seconds

/// Its own, or that of its kind: Goblin_Warrior_RedEye sounds like Goblin_Warrior, and that like Goblin.
std::string AttackSoundOf(std::string metaID) {
    while (!metaID.empty()) {
        std::string sound = "Audio_Attack_" + metaID;
        if (Sounds::Exists() && Sounds::Get().Has(sound)) return sound;
        const size_t lastWord = metaID.rfind('_');
        // Without an underscore left the ID becomes empty, which ends the loop and yields an empty
        // sound name.
        metaID.resize(lastWord == std::string::npos ? 0 : lastWord);
    }
    return {};
}

}  // namespace

void Mono_Unit_AttackAgent_Core::OnBegin(const OSOInitContext&) {
    animation_ = &Root().GetOrAdd<ActorAnimation>();
    animation_->clipEvents.Add(this, &Mono_Unit_AttackAgent_Core::OnClipEvent);
    property_ = Host().GetComponent<OSO_CP_AttackProperty>();
    sound_ = AttackSoundOf(Container().MetaID());
}

void Mono_Unit_AttackAgent_Core::OnEnd() {
    animation_->clipEvents.Remove(this, &Mono_Unit_AttackAgent_Core::OnClipEvent);
}

void Mono_Unit_AttackAgent_Core::MasterOnly_SwitchIn(DamageTarget& target) {
    target_ = &target;
    isFinished_ = false;
    animation_->Await("Attack_Trigger", kLongestStrike, {this, &Mono_Unit_AttackAgent_Core::OnTrigger});
    animation_->Await("Attack_Finish", kLongestStrike, {this, &Mono_Unit_AttackAgent_Core::OnClipEnd});
}

void Mono_Unit_AttackAgent_Core::OnTrigger() {
    // A trigger that comes after MasterOnly_SwitchOut finds isFinished_ set, so a strike that was
    // broken off does no harm.
    if (isFinished_ || Host().IsDead()) return;
    if (target_ && target_->IsAttackable_Regular()) Hit(*target_);
}

void Mono_Unit_AttackAgent_Core::OnClipEnd() {
    if (EndsWithClip()) Finish();
}

/// Skills have the same event, but a sound and a flash of their own.
void Mono_Unit_AttackAgent_Core::OnClipEvent(const ClipEvent& event) {
    static const int32_t kTrigger = StringHash("Attack_Trigger");
    const ActorTrigger playing = animation_->Playing();
    const bool isStrike = playing == ActorTrigger::Attack || playing == ActorTrigger::AttackAgain;
    if (event.id != kTrigger || !isStrike || Host().IsDead()) return;
    FxSpawner::PlaySoundAt(sound_, Root().Position());
    ShowHit();
}

bool Mono_Unit_AttackAgent_Core::HasDodged(const DamageTarget& target) const {
    constexpr float kNearlyOut = 0.1f;
    // Measured when the strike lands, not when it began. With a range of 1.5, a hero at 1.55 is
    // still hit and one at 1.7 has got away.
    return target.OSO_Type().unitInfo.IsHero() &&
           target.DistanceFrom(Root().Position()) > property_->AttackRange() + kNearlyOut;
}

HitInfo Mono_Unit_AttackAgent_Core::CreateHitInfo() const {
    return property_->CreateHitInfo();
}

}  // namespace fg
