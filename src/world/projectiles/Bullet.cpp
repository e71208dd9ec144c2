/*
 * Moves a projectile along its legs by the clock and ends its flight. Shoot places it and calls
 * Begin, in which a subclass starts the first leg with Fly. OnUpdate then derives the position
 * from the time passed, and at the end of a leg FinishLeg lets Arrive start another or else lands.
 * While isFlying_ is set, endsAt_ is the end of the leg; afterwards it is the end of the fading,
 * when the object recycles itself.
 */
#include "world/projectiles/Bullet.h"

#include "core/scene/GameFacade.h"
#include "engine/frame/GoesOnInPause.h"
#include "engine/model/ModelView.h"
#include "engine/net/NetSession.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/ParticleEmitter.h"
#include "input/GameCameraManager.h"
#include "render/FxSpawner.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {

void Bullet::On_RootGo_FirstInitialize() {
    FG_Recyclable_Mono::On_RootGo_FirstInitialize();
    GetNode().Collect(models_);
    GetNode().Collect(emitters_);
    GetNode().Collect(trails_);
}

void Bullet::Shoot(const BulletInfo& info) {
    info_ = info;
    timeKind_ = TimeOf(GetNode());
    isFlying_ = hasMissed_ = false;
    // Fly begins a leg at endsAt_, so this has to be set before Begin for the first leg to start
    // now.
    endsAt_ = Now();
    GetNode().SetPosition(info.start);
    GetNode().LookAt(info.end);
    // Land has hidden the models without touching isSeen_, and ShowWhereSeen acts only on a
    // change: without this a reused projectile would stay invisible.
    for (ModelView* model : models_) model->SetEnabled(isSeen_);
    ShowWhereSeen();
    FxSpawner::PlaySoundAt(launchSound_, info.start);
    Begin();
    if (!isFlying_) FinishLeg();
}

void Bullet::Fly(Vec3 to, float seconds, float high) {
    isFlying_ = true;
    from_ = GetNode().Position();
    to_ = to;
    high_ = high;
    begunAt_ = endsAt_;  // when the leg before was over, which may have been between two frames
    // Infinite, undefined or negative times count as 0, such as a distance divided by a speed of
    // 0; the leg is then over at once.
    endsAt_ += std::isfinite(seconds) ? std::max(seconds, 0.0f) : 0;
}

void Bullet::FlyPast(float speed) {
    constexpr float kTiles = 5;
    hasMissed_ = true;
    FxSpawner::PlaySoundAt(sound_, GetNode().Position());
    Fly(GetNode().Position() + GetNode().Forward() * kTiles, kTiles / speed);
}

Vec3 Bullet::PlaceAt(float part) const {
    Vec3 place = glm::mix(from_, to_, part);
    // A parabola, 0 at both ends and high_ in the middle: with high_ 2, part 0.5 adds 2 and part
    // 0.25 adds 1.5.
    place.y += 4 * high_ * part * (1 - part);
    return place;
}

void Bullet::OnUpdate() {
    const double now = Now();
    // One slow frame can span several legs. With legs of 0.1 and 0.2 seconds and 0.25 gone, the
    // first ends at its exact end point and the second is at part 0.75.
    while (isFlying_ && now >= endsAt_) {
        GetNode().SetPosition(PlaceAt(1));
        FinishLeg();
    }
    if (isFlying_) {
        // Legs of no length have ended in the loop above, so this doesn't divide by 0.
        const auto part = static_cast<float>((now - begunAt_) / (endsAt_ - begunAt_));
        GetNode().SetPosition(PlaceAt(part));
        ShowWhereSeen();
        OnFly(part);
    } else if (now >= endsAt_) {
        CallToRecycleSelf();
    }
}

void Bullet::ShowWhereSeen() {
    constexpr float kSize = 3;  // tiles, with its trail
    const auto* view = GameFacade::Find<GameCameraManager>();
    // Without a camera manager, or on a preview's stage, it counts as seen.
    const bool isSeen = !view || IsPreview() || view->IsShown(GetNode().Position(), kSize);
    if (isSeen == std::exchange(isSeen_, isSeen)) return;
    for (ModelView* model : models_) model->SetEnabled(isSeen);
    for (FlatRenderer* trail : trails_) trail->SetEnabled(isSeen);
}

void Bullet::FinishLeg() {
    // Cleared before Arrive, so that afterwards a set flag can only mean that Arrive has begun
    // another leg.
    isFlying_ = false;
    if (!hasMissed_) Arrive();
    if (!isFlying_) Land();
}

void Bullet::Land() {
    isFlying_ = false;
    // Fading counts from now, not from when the leg was due. Trails are left as they are until the
    // object is recycled.
    endsAt_ = Now() + fadeTime_;
    for (ModelView* model : models_) model->SetEnabled(false);
    for (ParticleEmitter* emitter : emitters_) emitter->Stop();
}

bool Bullet::IsHost() {
    const auto* objects = GameFacade::Find<OSOServices>();
    return objects && objects->net.IsServer();
}

bool Bullet::IsPreview() const {
    return FxSpawner::StageAt(GetNode().Position()) != nullptr;
}

DamageTarget* Bullet::AimedTarget(float reach) const {
    const auto* objects = GameFacade::Find<OSOServices>();
    const OSOHost* aimed = objects ? objects->hosts.GetHost(info_.aimTargetUniqueID) : nullptr;
    DamageTarget* target = aimed ? aimed->Target() : nullptr;
    // A distance of exactly `reach` still counts as a hit.
    return target && !target->IsDead() && target->DistanceFrom(GetNode().Position()) <= reach ? target : nullptr;
}

void Bullet::Hit(DamageTarget& target, const HitInfo& hit) const {
    if (IsHost()) target.OnReceiveHitInfo(hit);
}

void Bullet::HitAround(float radius, const HitInfo& hit) const {
    if (!IsHost() || hit.attackerInfluenceID.IsEmpty()) return;
    TargetList targets;
    TargetQuery::InCircle(GetNode().Position(), radius, {.side = hit.AttackerSide(), .flyers = hit.isCanAttackFlyUnit},
                          targets);
    TargetQuery::HitAll(targets, hit);
}

void Bullet::ShowImpact(bool isOnGround) const {
    const Vec3 place = PlaceOfImpact();
    FxSpawner::PlaySoundAt(sound_, place);
    FxSpawner::SpawnAtPosition(impact_, isOnGround ? Vec3(place.x, 0, place.z) : place);
    if (timeKind_ == TimeKind::Game) FxSpawner::SpawnAtPosition(pieces_, place);  // else they would never fall
}

Vec3 Bullet::PlaceOfImpact() const {
    const DamageTarget* target = AimedTarget(0);
    // With a reach of 0 the target counts only if the projectile is at no distance from it. For a
    // building the effect then moves to the point closest to the middle of the leg, on the side it
    // came from.
    return target && !target->IsUnit() ? target->ClosestPoint(PlaceAt(0.5f)) : GetNode().Position();
}

// Templates set the values under these keys, which differ from the members' names: a member can be
// renamed alone, a key can't.
void Bullet::DescribeFields(Fields& fields) {
    fields.Add("damageRange", &Bullet::damageRange_);
    fields.Add("aimTargetMaxDistance", &Bullet::reach_);
    fields.Add("SoundFx_RealKey_OnStart", &Bullet::launchSound_);
    fields.Add("Fx_MoveEnd", &Bullet::impact_);
    fields.Add("Fx_MoveEnd_DeadPiece", &Bullet::pieces_);
    fields.Add("SoundFx_RealKey", &Bullet::sound_);
    fields.Add("waitRecycleTime", &Bullet::fadeTime_);
}

}  // namespace fg
