#include "engine/physics/Simulation.h"

#include <map>

#include "engine/objects/Node.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/ColliderGrid.h"

namespace engine {
namespace {

constexpr float kGravity = 9.81f;
constexpr float kNear = 0.1f;  // what is closer may come into contact within a step
constexpr float kSecondsToSleep = 0.5f;

struct Box {
    btVector3 min, max;
    bool Touches(const Box& other) const { return TestAabbAgainstAabb2(min, max, other.min, other.max); }
};

Box BoxAround(const btCollisionObject& object, float margin) {
    Box box;
    object.getCollisionShape()->getAabb(object.getWorldTransform(), box.min, box.max);
    btVector3 more(margin, margin, margin);
    return {box.min - more, box.max + more};
}

}  // namespace

std::unique_ptr<btConvexShape> MakeShape(const RoundedBox& form) {
    if (form.radius == 0) return std::make_unique<btBoxShape>(ToBullet(form.half));
    if (form.half == Vec3(0)) return std::make_unique<btSphereShape>(form.radius);
    return std::make_unique<btCapsuleShape>(form.radius, 2 * form.half.y);
}

/// A collider without a body, while there is a body near.
struct Simulation::Obstacle {
    btCollisionObject object;
    std::unique_ptr<btConvexShape> shape;
    RoundedBox form;
    uint32_t neededIn = 0;  // the last step that did
};

struct Simulation::World {
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld bullet{&dispatcher, &broadphase, &solver, &configuration};
    std::map<int, Obstacle> obstacles;  // by the collider's id, since the order decides how contacts are solved
};

Simulation::Simulation() : world_(std::make_unique<World>()) {
    gDeactivationTime = kSecondsToSleep;
    world_->bullet.setGravity({0, -kGravity, 0});
    std::fill(std::begin(layers_), std::end(layers_), ~0u);
}

Simulation::~Simulation() {
    for (auto& [id, obstacle] : world_->obstacles) world_->bullet.removeCollisionObject(&obstacle.object);
}

void Simulation::Add(Body& body) {
    bodies_.push_back(&body);
}

void Simulation::Remove(Body& body) {
    std::erase(bodies_, &body);
    world_->bullet.removeRigidBody(&body.Rigid());
}

void Simulation::Renew(Body& body) {
    world_->bullet.removeRigidBody(&body.Rigid());
    body.SetUp();
    if (!body.IsRunning()) return;
    int layer = body.GetNode().Layer();
    world_->bullet.addRigidBody(&body.Rigid(), static_cast<int>(1u << layer), static_cast<int>(layers_[layer]));
}

void Simulation::SetCollides(int layerA, int layerB, bool collides) {
    if (((layers_[layerA] >> layerB & 1) != 0) == collides) return;
    auto set = [&](int layer, int other) {
        layers_[layer] = collides ? layers_[layer] | 1u << other : layers_[layer] & ~(1u << other);
    };
    set(layerA, layerB);
    set(layerB, layerA);
    for (Body* body : bodies_) Renew(*body);
}

void Simulation::Step(float seconds, const ColliderGrid& grid) {
    if (bodies_.empty()) return;
    ++step_;
    for (Body* body : bodies_) Prepare(*body, seconds);
    for (Body* body : bodies_) {
        if (!body->IsKinematic()) PlaceObstaclesAround(*body, seconds, grid);
    }
    DropObstacles();
    world_->bullet.stepSimulation(seconds, 0);
    for (Body* body : bodies_) {
        body->LimitSpeed();
        body->WritePlace();
    }
}

void Simulation::Prepare(Body& body, float seconds) {
    if (body.isChanged_) Renew(body);
    if (body.isTeleported_) body.ReadPlace();
    if (body.IsAsleep()) return;
    btRigidBody& rigid = body.Rigid();
    rigid.setLinearVelocity(rigid.getLinearVelocity() * std::max(1 - body.linearDrag_ * seconds, 0.0f));
    rigid.setAngularVelocity(rigid.getAngularVelocity() * std::max(1 - body.angularDrag_ * seconds, 0.0f));
    body.LimitSpeed();
}

void Simulation::PlaceObstaclesAround(const Body& body, float seconds, const ColliderGrid& grid) {
    const btRigidBody& rigid = body.Rigid();
    Box box = BoxAround(rigid, kNear + rigid.getLinearVelocity().length() * seconds);
    Vec3 center = FromBullet((box.min + box.max) * 0.5f), half = FromBullet((box.max - box.min) * 0.5f);
    uint32_t layers = layers_[body.GetNode().Layer()];
    grid.VisitNear({center.x, center.z}, glm::length(Vec2(half.x, half.z)), layers, [&](const auto& entry, float) {
        const Collider& collider = *entry.collider;
        Bounds bounds = collider.WorldBounds();
        if (collider.GetBody() || collider.IsTrigger() || !box.Touches({ToBullet(bounds.min), ToBullet(bounds.max)})) {
            return;
        }
        auto [found, isNew] = world_->obstacles.try_emplace(collider.Id());
        Obstacle& obstacle = found->second;
        obstacle.neededIn = step_;
        if (!isNew && obstacle.form == collider.Form()) return;

        if (!isNew) {
            WakeAround(obstacle);
            world_->bullet.removeCollisionObject(&obstacle.object);
        }
        obstacle.form = collider.Form();
        obstacle.shape = MakeShape(obstacle.form);
        obstacle.object.setCollisionShape(obstacle.shape.get());
        obstacle.object.setWorldTransform(ToBullet(obstacle.form.axes, obstacle.form.center));
        int layer = collider.GetNode().Layer();
        world_->bullet.addCollisionObject(&obstacle.object, static_cast<int>(1u << layer),
                                          static_cast<int>(layers_[layer]));
    });
}

void Simulation::DropObstacles() {
    for (auto each = world_->obstacles.begin(); each != world_->obstacles.end();) {
        Obstacle& obstacle = each->second;
        if (obstacle.neededIn == step_) {
            ++each;
            continue;
        }
        WakeAround(obstacle);
        world_->bullet.removeCollisionObject(&obstacle.object);
        each = world_->obstacles.erase(each);
    }
}

/// What lies on something that moves or goes away must not hang in the air.
void Simulation::WakeAround(const Obstacle& obstacle) {
    Box box = BoxAround(obstacle.object, kNear);
    for (Body* body : bodies_) {
        if (BoxAround(body->Rigid(), 0).Touches(box)) body->Rigid().activate();
    }
}

}  // namespace engine
