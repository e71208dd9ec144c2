#include "world/towers/TowerDeck.h"

#include "core/scene/GameFacade.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "world/combat/DamageTarget.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

constexpr float kAimSpeed = 540, kLookSpeed = 60;  ///< degrees a second

}  // namespace

void TowerDeck::OnCreate() {
    if (!deck_) deck_ = GetNode().Find("Model/Deck");
    if (!deck_) SetEnabled(false);
}

void TowerDeck::OnUpdate() {
    const auto* objects = GameFacade::Find<OSOServices>();
    if (target_ == 0) {
        LookAround();
    } else if (const OSOHost* aimed = objects ? objects->hosts.GetHost(target_) : nullptr) {
        const Vec3 way = aimed->Root().Position() - deck_->Position();
        heading_ = glm::degrees(std::atan2(way.x, way.z));
    }
    const float left = std::remainder(heading_ - deck_->Yaw(), 360.0f);
    if (left == 0) return;
    const float most = (target_ != 0 ? kAimSpeed : kLookSpeed) * Clock::Get().Delta();
    deck_->SetYaw(deck_->Yaw() + std::clamp(left, -most, most));
}

/// Now to this side, now to that, with pauses.
void TowerDeck::LookAround() {
    const double now = Clock::Get().Now();
    if (now < nextLookAt_) return;
    const auto chance = [this](float low, float high) {
        return std::uniform_real_distribution<float>(low, high)(random_);
    };
    if (chance(0, 1) > 0.5f) heading_ = GetNode().Yaw() + chance(-90, 90);
    nextLookAt_ = now + chance(1, 3);
}

void TowerDeck::DescribeFields(Fields& fields) {
    fields.Add("deck", &TowerDeck::deck_);
}
REGISTER_COMPONENT(TowerDeck);

}  // namespace fg
