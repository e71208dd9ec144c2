#include "world/towers/TowerDeck.h"

#include "core/scene/GameFacade.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "world/combat/DamageTarget.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/units/ActorAnimation.h"

namespace fg {
namespace {

constexpr float kAimSpeed = 540;  ///< degrees a second

}  // namespace

void TowerDeck::OnCreate() {
    deck_ = GetNode().Find("Model/Deck");
    animation_ = GetNode().Get<ActorAnimation>();
    if (!deck_) SetEnabled(false);
}

void TowerDeck::OnUpdate() {
    const auto* objects = GameFacade::Find<OSOServices>();
    const OSOHost* aimed = target_ != 0 && objects ? objects->hosts.GetHost(target_) : nullptr;
    if (aimed && aimed->Target()) Watch(aimed->Target()->HitPos());
    if (target_ == 0 && animation_->Playing() == ActorTrigger::TowerIdle) LookAround();
    Turn((target_ != 0 ? kAimSpeed : rotateSpeed_) * Clock::Get().Delta());
}

void TowerDeck::Face(Vec3 place) {
    constexpr float kAllAround = 360;
    if (!deck_) return;
    Watch(place);
    Turn(kAllAround);
}

void TowerDeck::Watch(Vec3 place) {
    constexpr double kPatience = 1;
    const Vec3 way = place - deck_->Position();
    heading_ = glm::degrees(std::atan2(way.x, way.z));
    if (tilts_) slope_ = glm::degrees(std::atan2(-way.y, glm::length(Vec2(way.x, way.z))));
    nextLookAt_ = Clock::Get().Now() + kPatience;
}

/// Now to this side, now to that, with pauses.
void TowerDeck::LookAround() {
    const double now = Clock::Get().Now();
    if (now < nextLookAt_) return;
    const auto between = [](Vec2 range) { return std::uniform_real_distribution(range.x, range.y)(random_); };
    if (between({0, 1}) > 0.5f) heading_ = between(rotateAngle_);
    slope_ = 0;
    nextLookAt_ = now + between(waitTime_);
}

/// By at most so many degrees.
void TowerDeck::Turn(float most) {
    const float aside = std::remainder(heading_ - deck_->Yaw(), 360.0f), down = slope_ - tilt_;
    if (aside == 0 && down == 0) return;
    deck_->SetYaw(deck_->Yaw() + std::clamp(aside, -most, most));
    tilt_ += std::clamp(down, -most, most);
    if (tilt_ != 0) deck_->SetLocalEuler({tilt_, deck_->LocalEuler().y, 0});
}

void TowerDeck::DescribeFields(Fields& fields) {
    fields.Add("tilts", &TowerDeck::tilts_);
    fields.Add("RotateSpeed", &TowerDeck::rotateSpeed_);
    fields.Add("WaitTime", &TowerDeck::waitTime_);
    fields.Add("RotateAngle", &TowerDeck::rotateAngle_);
}
REGISTER_COMPONENT(TowerDeck);

}  // namespace fg
