#include "world/combat/deaths/Mono_DeadPiece_Root.h"

#include <random>

#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/tween/Tween.h"
#include "world/terrain/MapPhysicsBlocks.h"

namespace fg {
namespace {

/// Not the game's own chance: whoever looks elsewhere must get the same game.
float Between(Vec2 range) {
    static std::minstd_rand chance;
    return std::uniform_real_distribution(range.x, range.y)(chance);
}

/// Pieces bump into the land and into nothing else.
int LayerOfPieces() {
    const int layer = Layers::Index("DeadPiece"), land = Layers::Index(MapPhysicsBlocks::kLayer);
    for (int other = 0; other < 32; ++other) Physics::Get().SetCollides(layer, other, other == land);
    return layer;
}

}  // namespace

void Mono_DeadPiece_Root::On_RootGo_FirstInitialize() {
    FG_Recyclable_Mono::On_RootGo_FirstInitialize();
    GetNode().SetLayer(LayerOfPieces());
    std::vector<Body*> bodies;
    GetNode().Collect(bodies);
    for (Body* body : bodies) {
        const Node& node = body->GetNode();
        pieces_.push_back({body, node.LocalPosition(), node.LocalRotation()});
    }
}

void Mono_DeadPiece_Root::On_RootGo_RequestFromPool() {
    constexpr float kLongestFall = 5;
    FG_Recyclable_Mono::On_RootGo_RequestFromPool();
    sunkCount_ = 0;
    const Node* center = GetNode().Find("Center");
    for (Piece& piece : pieces_) Burst(piece, center ? center->LocalPosition() : Vec3(0));
    recycleDeadline_ = Clock::Get().Now() + holdTime.y + kLongestFall;
}

void Mono_DeadPiece_Root::Burst(Piece& piece, Vec3 center) {
    Node& node = piece.body->GetNode();
    node.SetLocalPosition(piece.position);
    node.SetLocalRotation(piece.rotation);
    node.SetActive(true);
    piece.body->SetKinematic(false);
    const Vec3 away = piece.position - center;
    const Vec3 direction = glm::length(away) > 0 ? glm::normalize(away) : Vec3(0);
    piece.body->AddImpulse(direction * Between(forcePower));
    piece.body->AddTorqueImpulse(direction * Between(rotatePower));
    piece.holdUntil = Clock::Get().Now() + Between(holdTime);
    piece.isFlying = true;
}

void Mono_DeadPiece_Root::OnUpdate() {
    const double now = Clock::Get().Now();
    for (Piece& piece : pieces_) {
        if (piece.isFlying && piece.holdUntil < now && piece.body->IsAsleep()) Sink(piece);
    }
    if (sunkCount_ == pieces_.size() || recycleDeadline_ < now) CallToRecycleSelf();
}

void Mono_DeadPiece_Root::Sink(Piece& piece) {
    constexpr float kDepth = -5, kSeconds = 2;
    piece.isFlying = false;
    piece.body->SetKinematic(true);
    Tweens::MoveAxis(piece.body->GetNode(), 1, kDepth, kSeconds).Relative().OnDone(this, &Mono_DeadPiece_Root::OnSunk);
}

void Mono_DeadPiece_Root::OnSunk() {
    ++sunkCount_;
}

void Mono_DeadPiece_Root::DescribeFields(Fields& fields) {
    fields.Add("forcePower", &Mono_DeadPiece_Root::forcePower);
    fields.Add("rotatePower", &Mono_DeadPiece_Root::rotatePower);
    fields.Add("holdTime", &Mono_DeadPiece_Root::holdTime);
}
REGISTER_COMPONENT(Mono_DeadPiece_Root);

}  // namespace fg
