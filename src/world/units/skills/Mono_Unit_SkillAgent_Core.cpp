/*
 * Runs the skill of a unit from the check to the cooldown. CanStart asks whether it may begin,
 * Start plays the clip, and End sets the time of the next cast. A sustained attack acts from
 * OnTick at a steady gap until its duration is over; an instance attack acts when its clip says
 * so, or at the latest when the clip ends. An aimed shot chooses its target in the check and sends
 * a bullet at the trigger. Values come from the property tables under the skill's ID, which
 * OnBegin has to complete first.
 */
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/records/EffectMeta.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/base/Random.h"
#include "engine/base/StringHash.h"
#include "engine/frame/Clock.h"
#include "engine/frame/Delays.h"
#include "engine/model/Clip.h"
#include "engine/net/Wire.h"
#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "services/SettingsStore.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/OSO_CP_Display.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/projectiles/BulletSpawnNetSync.h"
#include "world/units/ActorAnimation.h"
#include "world/units/Unit_AI_ShareData.h"

namespace fg {
namespace {

float OneOf(Vec2 range) {
    return Random::Get().Range(range.x, range.y);
}

}  // namespace

void Mono_Unit_SkillAgent_Core::OnBegin(const OSOInitContext& context) {
    const std::string& unit = Container().MetaID();
    const size_t level = unit.rfind("_Lv");
    // The skill takes the level of its unit: one whose ID ends in "_Lv3" adds "_Lv3" to the
    // skill's ID. An ID without a level leaves it as it is.
    if (level != std::string::npos) skill_ += unit.substr(level);
    ActorConfigTable::Get().Get<SkillMeta>(skill_);  // logs a missing one
    unit_ = Host().TryGetComponent<Unit_AI_ShareData>();
    animation_ = Root().Get<ActorAnimation>();
    // Drawn once, so a unit keeps its range while others of its kind may have a slightly different
    // one.
    range_ = OneOf(Read(Properties::kSkillRange));

    float left = 0;
    const std::string* saved = context.SavedData(SaveKey());
    // The saved value is time left, not a date, as the clock may start anew. It is held to the
    // longest cooldown: 40 saved seconds with a longest of 30 make 30.
    if (saved && ReadWire(*saved, left)) readyAt_ = Clock::Get().Now() + std::min(left, LongestCooldown());
}

/// In how many seconds the skill is ready again; one that is under way counts as used.
std::string Mono_Unit_SkillAgent_Core::SaveData() const {
    const double left = isActive_ ? LongestCooldown() : readyAt_ - Clock::Get().Now();
    // Nothing is saved for a skill that is ready, and OnBegin then leaves readyAt_ alone.
    if (left <= 0) return {};
    WireWriter writer;
    writer(static_cast<float>(left));
    return writer.Take();
}

template <class Value>
typename Value::Type Mono_Unit_SkillAgent_Core::Read(const PropertyKey<Value>& key) const {
    // A property that the skill lacks reads as 0 or as empty text, so callers needn't tell the two
    // cases apart.
    const auto& properties = Services().properties;
    return properties.TryGet(key, Container().OSO_InstanceID(), skill_).value_or(typename Value::Type());
}

float Mono_Unit_SkillAgent_Core::LongestCooldown() const {
    // The cooldown is a range, and y is its upper end.
    return Read(Properties::kSkillCooldown).y;
}

float Mono_Unit_SkillAgent_Core::Duration() const {
    return Read(Properties::kSkillDuration);
}

float Mono_Unit_SkillAgent_Core::ActionGap() const {
    return Read(Properties::kSkillActionGap);
}

float Mono_Unit_SkillAgent_Core::ActionValue() const {
    return Read(Properties::kSkillActionValue);
}

std::string Mono_Unit_SkillAgent_Core::ActionMetaID() const {
    return Read(Properties::kSkillActionMetaID);
}

/// A moment ago at most.
bool Mono_Unit_SkillAgent_Core::IsBeaten() const {
    constexpr float kMoment = 5;
    return Clock::Get().Now() - unit_->lastBeatenTime < kMoment;
}

Vec3 Mono_Unit_SkillAgent_Core::Muzzle() const {
    // Without a named place on the model the effects and shots come from the unit's root.
    return common_.from.empty() ? Root().Position() : animation_->PlaceOf(common_.from);
}

bool Mono_Unit_SkillAgent_Core::IsSkill(ActorTrigger trigger) {
    return trigger == ActorTrigger::Skill || trigger == ActorTrigger::SkillAgain;
}

bool Mono_Unit_SkillAgent_Core::CanStart() {
    constexpr float kCheckInterval = 1;
    const double now = Clock::Get().Now();
    // The cheap questions come first. Only when they are passed does the next line put off the
    // next check, so IsCanCast, which may search the surroundings, runs at most once a second.
    if (now < readyAt_ || now < nextCheckAt_ || (common_.IsSkillOnlyAfterBeaten && !IsBeaten())) return false;
    nextCheckAt_ = now + kCheckInterval;
    return IsCanCast();
}

void Mono_Unit_SkillAgent_Core::Start() {
    isActive_ = true;
    isFinished_ = false;
    Animation().Play(ActorTrigger::Skill);
}

void Mono_Unit_SkillAgent_Core::End() {
    isActive_ = false;
    isFinished_ = true;
    // The cooldown counts from the end of the cast: one that begins at 100 and lasts 4 seconds,
    // with a range of 10 to 12, is ready again between 114 and 116.
    readyAt_ = Clock::Get().Now() + OneOf(Read(Properties::kSkillCooldown));
}

void Mono_Unit_SkillAgent_SustainedAttack::OnBegin(const OSOInitContext& context) {
    Mono_Unit_SkillAgent_Core::OnBegin(context);
    Animation().played.Add(this, &Mono_Unit_SkillAgent_SustainedAttack::OnPlayed);
}

/// Also where the player doesn't look: he may come there while it lasts.
void Mono_Unit_SkillAgent_SustainedAttack::OnPlayed(ActorTrigger trigger) {
    // Any new clip ends the effect, also one that breaks off the skill.
    HideEffect();  // it may have died
    if (!IsSkill(trigger)) return;
    FxSpawner::PlaySoundAt(Common().sound, Root().Position());
    // The sound has been played by now; only the particles depend on the setting.
    if (Common().effect.empty() || SettingsStore::Get().renderSetting.isnotshowparticle()) return;
    effect_ = FGObjectPool::Request<Mono_FG_SmoothRecycle_MonoBehaviour>(Common().effect,
                                                                         {.parent = &Root(), .position = Muzzle()});
    if (!effect_) return;
    Host().GetComponent<OSO_CP_Display>()->OnHung();
    // Here the effect ends by its own delay and not by OnTick, since it follows the animation and
    // not the cast.
    Delays::Get().Call(Duration(), effect_.Get(), &Mono_FG_SmoothRecycle_MonoBehaviour::CallToRecycleSelf);
}

void Mono_Unit_SkillAgent_SustainedAttack::HideEffect() {
    if (effect_) effect_->CallToRecycleSelf();
    // Let go at once, so that it isn't sent back a second time.
    effect_ = nullptr;
}

void Mono_Unit_SkillAgent_SustainedAttack::Start() {
    Mono_Unit_SkillAgent_Core::Start();
    const double now = Clock::Get().Now();
    // If the last cast left a later time for the next act, that one stays: casting again doesn't
    // shorten the gap.
    nextActAt_ = std::max(nextActAt_, now);
    endsAt_ = now + Duration();
    Wake();
}

void Mono_Unit_SkillAgent_SustainedAttack::OnTick() {
    constexpr float kShortestGap = 0.1f;
    if (!IsActive()) return;
    const double now = Clock::Get().Now();
    // Makes up for acts that a late tick has missed: with a gap of 0.5 from 10.0 on, a tick at
    // 11.2 after one at 10.4 acts twice, for 10.5 and 11.0. The end itself is left out, so 2
    // seconds give four acts. The shortest gap keeps a gap of 0 from looping forever.
    for (; nextActAt_ <= now && nextActAt_ < endsAt_; nextActAt_ += std::max(ActionGap(), kShortestGap)) Act();
    if (now >= endsAt_) Finish();
}

void Mono_Unit_SkillAgent_InstanceAttack::OnBegin(const OSOInitContext& context) {
    Mono_Unit_SkillAgent_Core::OnBegin(context);
    Animation().clipEvents.Add(this, &Mono_Unit_SkillAgent_InstanceAttack::OnClipEvent);
}

void Mono_Unit_SkillAgent_InstanceAttack::Start() {
    constexpr float kPatience = 1;
    Mono_Unit_SkillAgent_Core::Start();
    hasActed_ = false;
    // Waits for the end of the clip, but no longer than its length and a second more, so that a
    // clip without that event can't hold the skill open.
    Animation().Await("Attack_Finish", Animation().LengthOf(ActorTrigger::Skill) + kPatience,
                      {this, &Mono_Unit_SkillAgent_InstanceAttack::OnClipEnd});
}

void Mono_Unit_SkillAgent_InstanceAttack::ShowEffect() const {
    FxSpawner::PlaySoundAt(Common().sound, Root().Position());
    Node* shown = FxSpawner::SpawnAtPosition(Common().effect, Muzzle());
    if (shown) shown->SetYaw(Root().Yaw());
}

void Mono_Unit_SkillAgent_InstanceAttack::OnClipEvent(const ClipEvent& event) {
    static const int32_t kTrigger = StringHash("Attack_Trigger");
    // Other clips may send the same event, so the one that is playing must be that of the skill.
    if (event.id != kTrigger || !IsSkill(Animation().Playing())) return;
    ShowEffect();
    // The effect is shown wherever the clip plays; only where the cast itself runs does the skill
    // act.
    if (!IsActive()) return;
    hasActed_ = true;
    OnSkillTrigger();
}

/// A model may lack the clip, or the clip its events.
void Mono_Unit_SkillAgent_InstanceAttack::OnClipEnd() {
    // Without a trigger the skill acts now, before Finish, so that a cast isn't lost.
    if (!hasActed_) OnSkillTrigger();
    Finish();
}

void Mono_Unit_SkillAgent_InstanceAttack::SendBullet(const std::string& shot, const DamageTarget& target,
                                                     float duration, bool hurts) {
    const Vec3 place = target.Position();
    // Turns to the target at its own height, so that it doesn't tilt; a shot at itself has no
    // direction to turn to.
    if (target.UniqueID() != Container().UniqueID()) Root().LookAt({place.x, Root().Position().y, place.z});
    HitInfo hit = Unit().AttackProperty().CreateHitInfo();
    hit.carryBuffMetaID = ActionMetaID();
    // The buff stays on the hit, which makes a shot that only slows or stops somebody.
    if (!hurts) hit.damage = 0;
    GameFacade::Find<BulletSpawnNetSync>()->SendBulletInfo({.resName = shot,
                                                            .start = Muzzle(),
                                                            .end = target.HitPos(),
                                                            .aimTargetUniqueID = target.UniqueID(),
                                                            .duration = duration,
                                                            .hit = hit});
}

bool Mono_Unit_SkillAgent_AimedShot::IsCanCast() {
    // Kept for the trigger, so that the shot goes to the one for whom the cast began.
    target_ = FindTarget();
    return target_.Get();
}

void Mono_Unit_SkillAgent_AimedShot::OnSkillTrigger() {
    // The target may have gone or died during the clip; then no shot is sent and no other target
    // is looked for.
    if (target_ && !target_->IsDead()) SendBullet(shot_, *target_, ShotLasts(), ShotHurts());
}

}  // namespace fg
