/*
 * Rocks a raft's model and draws its rope anew in each update. Only the id of the one it holds is
 * synced, and each peer works out the rest for itself.
 */
#include "world/towers/water/RaftLooks.h"

#include "core/scene/GameFacade.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/LineRenderer.h"
#include "world/combat/DamageTarget.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {

void RaftLooks::OnCreate() {
    model_ = GetNode().Find("Model");
    // Read before the first Rock, which overwrites the local position and needs a fixed height to
    // swing around.
    height_ = model_->LocalPosition().y;
    rope_ = GetNode().Find("Rope")->Get<LineRenderer>();
}

void RaftLooks::OnUpdate() {
    Rock();
    ShowRope();
}

/// Each for itself, by the place where it lies.
void RaftLooks::Rock() {
    constexpr float kRises = 0.05f, kTilts = 2.5f, kSpeed = 2.2f;
    const Vec3 place = GetNode().Position();
    // Wrapped at a full turn while still a double, so that the float stays precise however long
    // the game runs.
    const auto wave = static_cast<float>(std::fmod(Clock::Get().Now() * kSpeed, 2.0 * kPi)) + place.x + place.z;
    model_->SetLocalPosition({0, height_ + kRises * std::sin(wave), 0});
    model_->SetLocalEuler({kTilts * std::cos(wave), model_->LocalEuler().y, kTilts * std::sin(wave)});
}

void RaftLooks::ShowRope() {
    constexpr Vec3 kCrane{0, 0.9f, 0};
    const auto* objects = GameFacade::Find<OSOServices>();
    // Looked up again each time, so the rope vanishes when no host is found for the id.
    const OSOHost* held = held_ != 0 && objects ? objects->hosts.GetHost(held_) : nullptr;
    rope_->GetNode().SetActive(held && held->Target());
    if (held && held->Target()) rope_->points = {GetNode().Position() + kCrane, held->Target()->HitPos()};
}
REGISTER_COMPONENT(RaftLooks);

}  // namespace fg
