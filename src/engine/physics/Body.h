#pragma once
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class btRigidBody;

namespace engine {

class Collider;

/// Gives the colliders of its tree weight: forces move the node. It can be added and removed at any time. A collider
/// whose node is moved within the tree keeps its old place in the body until one of the two is enabled anew.
///
/// One of two moves the node. Mostly it is the simulation, which writes the node's place after every step; whoever sets
/// the place in between, or that of a parent, teleports the body with its speeds and impulses. A kinematic body leaves
/// the node to somebody else, follows it and pushes what is in its way. Vectors are in the world's space.
class Body final : public Component {
  public:
    /// mass, gravity, linearDrag, angularDrag, maxSpeed, frozenMoves, frozenTurns, kinematic
    static void DescribeFields(class Fields& fields);
    Body();
    ~Body() override;

    void SetMass(float mass);
    void SetGravity(bool hasGravity);
    /// The part of its speed that it loses in a second.
    void SetDrag(float linear, float angular);
    void SetMaxSpeed(float unitsPerSecond) { maxSpeed_ = unitsPerSecond; }
    /// 1 for each axis of the world along which it can't move, and around which it can't turn.
    void SetFrozen(Vec3 moves, Vec3 turns);

    bool IsKinematic() const { return isKinematic_; }
    void SetKinematic(bool isKinematic);  ///< a change stops it

    Vec3 Velocity() const;
    void SetVelocity(Vec3 velocity);
    Vec3 AngularVelocity() const;  ///< radians a second
    void SetAngularVelocity(Vec3 velocity);

    void AddImpulse(Vec3 impulse);  ///< changes the speed at once, by impulse / mass
    void AddTorqueImpulse(Vec3 impulse);
    void AddForce(Vec3 force);  ///< for the next step only: call it in every OnFixedUpdate

    /// It has come to rest; a push, a teleport or the loss of what it lay on wakes it.
    bool IsAsleep() const;

    void OnEnable() override;
    void OnMoved() override;
    void OnDisable() override;

  private:
    friend class Collider;
    friend class Contacts;
    friend class Simulation;

    struct Solid;

    btRigidBody& Rigid() const;

    void Adopt(Collider& collider);
    void Release(Collider& collider);

    btRigidBody& Awake();
    void SetUp();
    void ReadPlace();
    void WritePlace();
    void Stop();
    void LimitSpeed();

    std::unique_ptr<Solid> solid_;
    std::vector<Collider*> colliders_;  // the running ones
    float mass_ = 1;
    float linearDrag_ = 0;
    float angularDrag_ = 0.05f;
    float maxSpeed_ = 100;
    Vec3 frozenMoves_{0};
    Vec3 frozenTurns_{0};
    bool hasGravity_ = true;
    bool isKinematic_ = false;
    bool isChanged_ = true;     // the simulation has to take it in anew
    bool isTeleported_ = true;  // somebody else has moved the node
    bool isWriting_ = false;
};

}  // namespace engine
