#include "world/units/PhysicMove_Cp.h"

#include "core/FGLog.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/records/UnitMeta.h"
#include "engine/frame/Clock.h"
#include "engine/nav/Navigation.h"
#include "engine/objects/ComponentType.h"
#include "engine/physics/Body.h"
#include "render/FxSpawner.h"
#include "world/combat/DamageTarget.h"
#include "world/combat/SideLevels.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/units/OSO_CP_UnitAI.h"
#include "world/units/UnitPathMove_Cp.h"

namespace fg {

void PhysicMove_Cp::OnBegin(const OSOInitContext&) {
    mover_ = Host().TryGetComponent<UnitPathMove_Cp>();
    mind_ = Host().TryGetComponent<OSO_CP_UnitAI>();
}

bool PhysicMove_Cp::IsPushable() const {
    constexpr int kPushable = static_cast<int>(UnitMeta::PhysicType::Pushable);
    return !isThrown_ && !Host().IsDead() && Container().Quick_OSO_Type().unitInfo.IsUseGroundNav() &&
           Host().Property(Properties::kPhysicType).value_or(kPushable) == kPushable;
}

void PhysicMove_Cp::AddInstantForce(Vec3 impulse, Name influence) {
    constexpr float kSpin = 0.5f, kFastest = 15, kDrag = 1;
    if (!Container().IsMasterClient()) return FGLog::LogError("Error_18710");
    if (!IsPushable()) return;
    if (Host().Target()) Host().Target()->SetLastAttacker(influence);
    if (mind_) mind_->Pause();
    if (mover_) mover_->DisablePathAgents();
    thrownFrom_ = Root().Position();
    thrownAt_ = calmSince_ = Clock::Get().Now();
    fellIntoWaterAt_.reset();

    body_ = &Root().GetOrAdd<Body>();
    body_->SetEnabled(true);
    const float leastMass = SideLevels::AreActive() ? 4 : 0.1f;  // forces grow in the endless game
    body_->SetMass(std::max(Host().Property(Properties::kPhysicWeight).value_or(1), leastMass));
    body_->SetFrozen(Vec3(0), {1, 0, 1});
    body_->SetMaxSpeed(kFastest);
    body_->SetDrag(0, kDrag);
    body_->SetVelocity(Vec3(0));
    body_->AddImpulse(impulse);
    body_->AddTorqueImpulse({0, kSpin, 0});
    isThrown_ = true;
    Wake();
}

/// On every peer.
void PhysicMove_Cp::OnThrown(bool, bool now) {
    if (Host().Target()) Host().Target()->SetThrown(now);
}

float PhysicMove_Cp::TickInterval() const {
    constexpr float kLook = 0.1f;
    return body_ ? kLook : kNever;
}

void PhysicMove_Cp::OnTick() {
    constexpr float kWater = -0.5f, kLost = -5, kCalm = 0.3f;
    constexpr double kRest = 0.3, kLongest = 6, kLongestDive = 2;
    if (!body_ || Host().IsDead()) return;
    const Vec3 place = Root().Position();
    const double now = Clock::Get().Now();
    const bool isSinking = place.y < kWater;
    if (isSinking && !fellIntoWaterAt_) {
        fellIntoWaterAt_ = now;
        FxSpawner::SpawnAtPosition("effects/Splash", {place.x, kWater, place.z});
        FxSpawner::PlaySoundAt("Audio_Dead_InWater", place);
    }
    // Something may hold it up down there.
    const bool isDrowned = isSinking && now - *fellIntoWaterAt_ > kLongestDive;
    if (isDrowned || place.y < kLost) return Host().RequestDead(DeadReason::Drowned);
    if (glm::length(body_->Velocity()) > kCalm) calmSince_ = now;
    if (!isSinking && (now - calmSince_ >= kRest || now - thrownAt_ >= kLongest)) Land();
}

void PhysicMove_Cp::Land() {
    const Vec3 place = PlaceToWalkFrom();
    body_->SetEnabled(false);
    body_ = nullptr;
    Root().SetPosition(place);
    if (mover_) mover_->EnablePathAgents();
    if (mind_) mind_->Resume();
    isThrown_ = false;
}

/// Not in a wood without a way out, nor on a roof. Who has flown over a wall stays behind it.
Vec3 PhysicMove_Cp::PlaceToWalkFrom() const {
    Navigation& ways = Navigation::Get();
    const Vec3 here = Root().Position();
    const NavPath back = ways.FindPath(thrownFrom_, here, PathfindingSetup::kLand);
    const Vec3 onLand = back.result == NavPath::Result::Failed ? here : back.end;
    return ways.FindNearest(onLand, PathfindingSetup::kGround).value_or(onLand);
}

void PhysicMove_Cp::OnDead(DeadReason) {
    if (body_) body_->SetEnabled(false);
    body_ = nullptr;
}

void PhysicMove_Cp::OnEnd() {
    OnDead(DeadReason::None);
}

}  // namespace fg
