#include "world/units/trains/TrainCollision_Cp.h"

#include "core/AppConstants.h"
#include "engine/physics/Physics.h"
#include "render/FxSpawner.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/PhysicMove_Cp.h"
#include "world/units/trains/TrainWagon_Cp.h"
#include "world/units/trains/Train_Cp.h"

namespace fg {

REGISTER_ABILITY(TrainCollision_Cp);

void TrainCollision_Cp::OnBegin(const OSOInitContext&) {
    train_ = Host().GetComponent<Train_Cp>();
    wagon_ = Host().TryGetComponent<TrainWagon_Cp>();
    attack_ = Host().GetComponent<OSO_CP_AttackProperty>();
    blood_ = Host().GetComponent<OSO_CP_Blood>();
}

void TrainCollision_Cp::OnTick() {
    constexpr float kStep = 0.5f;
    const Train_Cp::State state = train_->Now();
    if (Host().IsDead() || (state != Train_Cp::State::OnTrack && state != Train_Cp::State::OffTrack)) return;
    if (glm::distance(Root().Position(), checkedAt_) < kStep) return;
    checkedAt_ = Root().Position();
    Touch();
}

void TrainCollision_Cp::Touch() {
    constexpr float kCost = 0.05f;  // of its life, each time that somebody flies off
    const HitInfo hit = attack_->CreateHitInfo();
    DamageTarget* tooHeavy = nullptr;
    bool hasThrown = false;
    TargetList touched;
    FindTouched(touched);
    for (DamageTarget* target : touched) {
        auto* body = target->Host().TryGetComponent<PhysicMove_Cp>();
        if (settings_.explodes) return CrashInto(*target);
        if (body && body->IsThrown()) continue;
        if (body && body->IsPushable()) {
            Throw(*target, *body);
            hasThrown = true;
        } else {
            tooHeavy = target;
            target->OnReceiveHitInfo(hit);
        }
    }
    if (tooHeavy) return CrashInto(*tooHeavy);
    if (!hasThrown || Host().IsDead()) return;
    const float loss = std::ceil(static_cast<float>(blood_->MaxBlood()) * kCost);
    blood_->ChangeBlood(-static_cast<int>(loss), BloodChangeReason::Buff);
}

/// By the engine or the wagon.
void TrainCollision_Cp::FindTouched(TargetList& touched) const {
    const uint32_t layers = AppConstants::GetLayerMask(LayerKind::OSO_Fight);
    const auto add = [&](const ColliderList& found) {
        for (const Collider* collider : found) {
            DamageTarget* target = DamageTarget::Of(*collider);
            if (target && !target->IsDead() && IsInWay(*target)) touched.Add(target);
        }
    };
    ColliderList byEngine, byWagon;
    Physics::Get().OverlapCollider(*Host().Target()->GetCollider(), layers, byEngine);
    add(byEngine);
    if (!wagon_) return;
    wagon_->Overlap(layers, byWagon);
    add(byWagon);
}

/// On its rails it passes all buildings, and off them those that it has just left.
bool TrainCollision_Cp::IsInWay(const DamageTarget& target) const {
    if (&target == Host().Target()) return false;
    if (target.IsUnit()) return true;
    const bool isAhead = glm::dot(target.Position() - Root().Position(), train_->Heading()) > 0;
    return train_->Now() == Train_Cp::State::OffTrack && isAhead;
}

/// Not so high that they would leave the picture.
void TrainCollision_Cp::Throw(const DamageTarget& target, PhysicMove_Cp& body) const {
    constexpr float kAside = 0.65f, kFastest = 9;
    const Vec3 way = target.Position() - Root().Position();
    const Vec3 away = SafeNormalize({way.x, 0, way.z});
    const float power = std::min(attack_->PhysicForcePower(), kFastest * body.Mass());
    FxSpawner::SpawnAtPosition("effects/Hit", target.HitPos());
    body.AddInstantForce(glm::normalize(away * kAside + Vec3(0, 1, 0)) * power, Name(Container().ShiLi_String()));
}

void TrainCollision_Cp::CrashInto(const DamageTarget& other) {
    Burst();
    if (auto* train = other.Host().TryGetComponent<TrainCollision_Cp>()) train->Burst();
}

/// That is nobody's merit.
void TrainCollision_Cp::Burst() {
    constexpr float kReach = 4;
    if (Host().IsDead()) return;
    const HitInfo hit = attack_->CreateHitInfo();
    Host().RequestDead(DeadReason::Dismissed);
    if (!settings_.explodes) return;
    FxSpawner::SpawnAtPosition("effects/Explosion", Root().Position());
    TargetList near;
    TargetQuery::InCircle(Root().Position(), kReach, {.side = Container().ShiLi_Side()}, near);
    TargetQuery::HitAll(near, hit);
}

}  // namespace fg
