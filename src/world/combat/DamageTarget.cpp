#include "world/combat/DamageTarget.h"

#include "core/FGLog.h"
#include "engine/objects/Node.h"
#include "engine/physics/Collider.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/OSO_CP_BuildState.h"

namespace fg {

DamageTarget* DamageTarget::Of(const Collider& collider) {
    const auto* container = collider.GetNode().Get<Mono_OSO_Container_Core>();
    return container && container->Host() ? container->Host()->Target() : nullptr;
}

void DamageTarget::OnBegin(const OSOInitContext&) {
    type_ = &Container().Quick_OSO_Type();
    isWall_ = MetaID().starts_with("Wall");
    collider_ = Root().Get<Collider>();
    if (collider_) {
        collider_->SetEnabled(true);
    } else {
        FGLog::LogError("当前DamageSystem的Proxy上面找不到Collider Go:" + Root().Name() + " MetaID:" + MetaID());
    }
    blood_ = Host().TryGetComponent<OSO_CP_Blood>();
    building_ = Host().TryGetComponent<OSO_CP_BuildState>();
    Host().target_ = this;
}

void DamageTarget::OnSceneStarted() {
    listeners_.clear();
    Host().ForEachComponent<IOnBeatenListener>([&](IOnBeatenListener& listener) { listeners_.push_back(&listener); });
}

void DamageTarget::OnEnd() {
    Host().target_ = nullptr;
}

bool DamageTarget::IsAttackable_Regular() const {
    return !IsDead();
}

void DamageTarget::OnReceiveHitInfo(HitInfo hit) {
    constexpr int kDuringBuild = 3, kMost = std::numeric_limits<int>::max() / kDuringBuild;
    if (IsDead()) return;
    if (building_ && building_->IsUnderConstruction()) hit.damage = std::min(hit.damage, kMost) * kDuringBuild;
    Apply(hit);
}

void DamageTarget::Apply(const HitInfo& hit) {
    if (hit.damage > 0) {
        lastAttacker_ = hit.attackerInfluenceID;
        if (blood_ && Container().IsMasterClient()) blood_->ChangeBlood(-hit.damage, BloodChangeReason::Beaten);
    }
    if (IsDead()) return;
    for (size_t i = 0; i < listeners_.size() && !IsDead(); ++i)
        Guarded("OnBeaten", [&] { listeners_[i]->OnBeaten(hit); });
}

bool DamageTarget::IsDead() const {
    return Host().IsDead();
}

uint32_t DamageTarget::UniqueID() const {
    return Container().UniqueID();
}

int32_t DamageTarget::ShiLi_Int() const {
    return Container().ShiLi_Int();
}

const std::string& DamageTarget::ShiLi_String() const {
    return Container().ShiLi_String();
}

const std::string& DamageTarget::MetaID() const {
    return Container().MetaID();
}

Vec3 DamageTarget::Position() const {
    return Root().Position();
}

Vec3 DamageTarget::HitPos() const {
    if (!collider_) return Position();
    const Bounds bounds = collider_->WorldBounds();
    return (bounds.min + bounds.max) / 2.0f;
}

Vec3 DamageTarget::ClosestPoint(Vec3 point) const {
    return collider_ ? collider_->ClosestPoint(point) : Position();
}

float DamageTarget::DistanceFrom(Vec3 point) const {
    const Vec3 edge = ClosestPoint(point);
    return glm::distance(Vec2(edge.x, edge.z), Vec2(point.x, point.z));
}

}  // namespace fg
