#include "engine/physics/Body.h"

#include "engine/objects/ComponentType.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Simulation.h"

namespace engine {
namespace {

constexpr float kLeastMass = 0.001f;
constexpr float kRestingSpeed = 0.1f;  // slower for half a second, and it falls asleep
constexpr float kRestingTurn = 0.2f;
constexpr float kFriction = 0.6f;

/// A push that isn't a number would spoil the place of all that it reaches.
btVector3 Checked(Vec3 push, const Node& node) {
    if (std::isfinite(push.x + push.y + push.z)) return ToBullet(push);
    Log::Error("{} was pushed by ({}, {}, {})", node.Path(), push.x, push.y, push.z);
    return {0, 0, 0};
}

}  // namespace

struct Body::Solid {
    btCompoundShape shape;
    std::vector<std::unique_ptr<btConvexShape>> parts;
    btRigidBody body{btRigidBody::btRigidBodyConstructionInfo(1, nullptr, &shape)};
    Vec3 center{0};  // of mass, seen from the node
};

Body::Body() : solid_(std::make_unique<Solid>()) {
    Rigid().setSleepingThresholds(kRestingSpeed, kRestingTurn);
    Rigid().setFriction(kFriction);
}

Body::~Body() = default;

btRigidBody& Body::Rigid() const {
    return solid_->body;
}

void Body::OnEnable() {
    std::vector<Collider*> colliders;
    GetNode().Collect(colliders);
    for (Collider* collider : colliders) {
        if (collider->IsRunning() && collider->GetNode().GetAbove<Body>() == this) Adopt(*collider);
    }
    isChanged_ = isTeleported_ = true;
    Physics::Get().GetSimulation().Add(*this);
}

void Body::OnDisable() {
    Physics::Get().GetSimulation().Remove(*this);
    while (!colliders_.empty()) Release(*colliders_.back());
    Stop();
}

void Body::OnMoved() {
    if (!isWriting_) isTeleported_ = true;
}

void Body::Adopt(Collider& collider) {
    if (collider.body_) collider.body_->Release(collider);  // this one is nearer
    collider.body_ = this;
    colliders_.push_back(&collider);
    isChanged_ = true;
}

void Body::Release(Collider& collider) {
    collider.body_ = nullptr;
    std::erase(colliders_, &collider);
    isChanged_ = true;
}

/// Shape, mass and freedoms; the simulation must not hold it while they change.
void Body::SetUp() {
    Solid& solid = *solid_;
    while (solid.shape.getNumChildShapes()) solid.shape.removeChildShapeByIndex(solid.shape.getNumChildShapes() - 1);
    solid.parts.clear();

    std::vector<const RoundedBox*> forms;
    Vec3 middle(0);
    for (const Collider* collider : colliders_) {
        if (collider->IsTrigger()) continue;
        forms.push_back(&collider->Form());
        middle += forms.back()->center;
    }
    Vec3 position = GetNode().Position();
    glm::mat3 toLocal = glm::transpose(glm::mat3_cast(GetNode().Rotation()));
    middle = forms.empty() ? position : middle / static_cast<float>(forms.size());
    solid.center = toLocal * (middle - position);
    for (const RoundedBox* form : forms) {
        solid.parts.push_back(MakeShape(*form));
        btTransform place = ToBullet(toLocal * form->axes, toLocal * (form->center - middle));
        solid.shape.addChildShape(place, solid.parts.back().get());
    }

    float mass = isKinematic_ ? 0 : std::max(mass_, kLeastMass);
    btVector3 inertia(mass, mass, mass);  // for a body without a form
    if (!forms.empty()) solid.shape.calculateLocalInertia(mass, inertia);
    solid.body.setMassProps(mass, inertia);
    int flags = solid.body.getCollisionFlags() &
                ~(btCollisionObject::CF_STATIC_OBJECT | btCollisionObject::CF_KINEMATIC_OBJECT);
    solid.body.setCollisionFlags(isKinematic_ ? flags | btCollisionObject::CF_KINEMATIC_OBJECT : flags);
    solid.body.setLinearFactor(ToBullet(Vec3(1) - frozenMoves_));
    solid.body.setAngularFactor(ToBullet(Vec3(1) - frozenTurns_));
    solid.body.setFlags(hasGravity_ ? 0 : BT_DISABLE_WORLD_GRAVITY);
    solid.body.setGravity(btVector3(0, 0, 0));  // the simulation gives it the world's when it takes it in
    ReadPlace();
    isChanged_ = false;
}

void Body::ReadPlace() {
    GetNode().WorldMatrix();  // or OnMoved wouldn't tell of the next change
    Quat rotation = GetNode().Rotation();
    Vec3 position = GetNode().Position() + rotation * solid_->center;
    Rigid().setCenterOfMassTransform(ToBullet(glm::mat3_cast(rotation), position));
    Rigid().activate(true);
    isTeleported_ = false;
}

void Body::WritePlace() {
    if (isKinematic_ || IsAsleep()) return;
    btQuaternion turn = Rigid().getOrientation();
    Quat rotation(turn.w(), turn.x(), turn.y(), turn.z());
    isWriting_ = true;
    if (frozenTurns_ != Vec3(1)) GetNode().SetRotation(rotation);
    GetNode().SetPosition(FromBullet(Rigid().getCenterOfMassPosition()) - rotation * solid_->center);
    GetNode().WorldMatrix();  // see ReadPlace
    isWriting_ = false;
}

void Body::LimitSpeed() {
    float speed = Rigid().getLinearVelocity().length();
    if (speed > maxSpeed_) Rigid().setLinearVelocity(Rigid().getLinearVelocity() * (maxSpeed_ / speed));
}

void Body::Stop() {
    Rigid().clearForces();
    Rigid().setLinearVelocity({0, 0, 0});
    Rigid().setAngularVelocity({0, 0, 0});
}

/// With what was set last, ready for a push.
btRigidBody& Body::Awake() {
    if (isChanged_) Physics::Get().GetSimulation().Renew(*this);
    Rigid().activate();
    return Rigid();
}

// --- What the game sets

void Body::SetMass(float mass) {
    mass_ = mass;
    isChanged_ = true;
}

void Body::SetGravity(bool hasGravity) {
    hasGravity_ = hasGravity;
    isChanged_ = true;
}

void Body::SetDrag(float linear, float angular) {
    linearDrag_ = linear;
    angularDrag_ = angular;
}

void Body::SetFrozen(Vec3 moves, Vec3 turns) {
    frozenMoves_ = moves;
    frozenTurns_ = turns;
    isChanged_ = true;
}

void Body::SetKinematic(bool isKinematic) {
    if (isKinematic == isKinematic_) return;
    isKinematic_ = isKinematic;
    isChanged_ = true;
    Stop();
}

Vec3 Body::Velocity() const {
    return FromBullet(Rigid().getLinearVelocity());
}

void Body::SetVelocity(Vec3 velocity) {
    Awake().setLinearVelocity(Checked(velocity, GetNode()));
}

Vec3 Body::AngularVelocity() const {
    return FromBullet(Rigid().getAngularVelocity());
}

void Body::SetAngularVelocity(Vec3 velocity) {
    Awake().setAngularVelocity(Checked(velocity, GetNode()));
}

void Body::AddImpulse(Vec3 impulse) {
    Awake().applyCentralImpulse(Checked(impulse, GetNode()));
}

void Body::AddTorqueImpulse(Vec3 impulse) {
    Awake().applyTorqueImpulse(Checked(impulse, GetNode()));
}

void Body::AddForce(Vec3 force) {
    Awake().applyCentralForce(Checked(force, GetNode()));
}

bool Body::IsAsleep() const {
    return !Rigid().isActive();
}

void Body::DescribeFields(Fields& fields) {
    fields.Add("mass", &Body::mass_);
    fields.Add("gravity", &Body::hasGravity_);
    fields.Add("linearDrag", &Body::linearDrag_);
    fields.Add("angularDrag", &Body::angularDrag_);
    fields.Add("maxSpeed", &Body::maxSpeed_);
    fields.Add("frozenMoves", &Body::frozenMoves_);
    fields.Add("frozenTurns", &Body::frozenTurns_);
    fields.Add("kinematic", &Body::isKinematic_);
}
REGISTER_COMPONENT(Body);

}  // namespace engine
