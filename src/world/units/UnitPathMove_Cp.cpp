#include "world/units/UnitPathMove_Cp.h"

#include "core/scene/MapMode.h"
#include "data/meta/objects/Properties.h"
#include "engine/nav/NavMover.h"
#include "engine/physics/Collider.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/units/ActorAnimation.h"

namespace fg {
namespace {

constexpr uint32_t kIsolatedLayer = 1u << 30;

float RadiusOf(const Node& unit) {
    constexpr float kUsual = 0.65f, kSmallest = 0.55f;
    const auto* collider = unit.Get<Collider>();
    if (CurrentMapMode() != MapMode::Defence || !collider) return kUsual;
    const Vec3 size = collider->WorldBounds().max - collider->WorldBounds().min;
    return std::max(std::min(size.x, size.z) / 2, kSmallest);
}

}  // namespace

void UnitPathMove_Cp::OnBegin(const OSOInitContext&) {
    const Struct_OSO_Type_UnitInfo& unit = Container().Quick_OSO_Type().unitInfo;
    animation_ = Root().Get<ActorAnimation>();
    moveSpeed_ = std::max(Host().Property(Properties::kMoveSpeed).value_or(1), 0.0f);
    layers_ = 1u << unit.rvoLayer;

    mover_ = &Root().GetOrAdd<NavMover>();
    mover_->SetRadius(RadiusOf(Root()));
    mover_->SetMaxSpeed(moveSpeed_);
    mover_->SetSearchingAtOnce(unit.IsHero());
    mover_->SetReplanning(!unit.IsHero());
    mover_->SetGraph(unit.IsUseGroundNav() ? PathfindingSetup::kGround : PathfindingSetup::kFly);
    RestoreAvoidanceLayers();
    mover_->SetEnabled(Services().hosts.IsGameStarted());  // before that they would only push each other about
    EnablePathAgents();
}

void UnitPathMove_Cp::OnSceneStarted() {
    mover_->SetEnabled(true);
}

void UnitPathMove_Cp::OnEnd() {
    mover_->SetEnabled(false);
}

void UnitPathMove_Cp::OnDead(DeadReason) {
    DisablePathAgents();
}

void UnitPathMove_Cp::OnTick() {
    if (Host().IsDead()) return;
    const float factor = std::max(Host().Buffs().speedFactor, 0.0f);
    if (factor != std::exchange(speedFactor_, factor)) ApplySpeed();
    if (!animation_) return;
    const ActorTrigger shown = animation_->Playing();
    if (shown == ActorTrigger::Move || shown == ActorTrigger::Idle) ShowGait();
}

void UnitPathMove_Cp::ApplySpeed() {
    constexpr float kHurry = 10;
    mover_->SetMaxSpeed((isHurrying_ ? kHurry : moveSpeed_) * speedFactor_);
}

void UnitPathMove_Cp::SetHurrying(bool isHurrying) {
    if (std::exchange(isHurrying_, isHurrying) == isHurrying) return;
    ApplySpeed();
    isHurrying ? AvoidNothing() : RestoreAvoidanceLayers();
}

/// Whoever is carried off struggles.
void UnitPathMove_Cp::ShowGait() {
    constexpr float kWalking = 0.3f;  // units a second
    const bool isMoving = !mover_->IsWalking() || GetSpeed() >= kWalking;
    if (animation_) animation_->Play(isMoving ? ActorTrigger::Move : ActorTrigger::Idle);
}

// --- Orders

void UnitPathMove_Cp::MoveTo(Vec3 destination) {
    mover_->MoveTo(destination);
    ShowGait();
}

void UnitPathMove_Cp::Stop(bool hold) {
    mover_->Stop(hold);
    if (!hold) ShowGait();
}

void UnitPathMove_Cp::Push(Vec3 step) {
    mover_->Push(step);
}

bool UnitPathMove_Cp::HasArrived() const {
    return mover_->HasArrived();
}

std::optional<Vec3> UnitPathMove_Cp::WayEndTo(Vec3 destination) const {
    return mover_->IsSentTo(destination) ? mover_->WayEnd() : std::nullopt;
}

float UnitPathMove_Cp::GetSpeed() const {
    return mover_->Speed();
}

// --- Who else moves it

void UnitPathMove_Cp::DisablePathAgents() {
    mover_->Stop();
    mover_->SetWalking(false);
    mover_->SetAvoiding(false);
    mover_->SetSeeking(false);
}

void UnitPathMove_Cp::EnablePathAgents() {
    mover_->SetWalking(true);
    mover_->SetAvoiding(true);
    mover_->SetSeeking(true);
    mover_->Stop();
}

void UnitPathMove_Cp::AvoidNothing() {
    mover_->SetLayers(kIsolatedLayer, 0);
}

void UnitPathMove_Cp::RestoreAvoidanceLayers() {
    mover_->SetLayers(layers_, layers_);
}

void UnitPathMove_Cp::IsolateAvoidanceLayer() {
    layers_ = kIsolatedLayer;
    RestoreAvoidanceLayers();
}

}  // namespace fg
