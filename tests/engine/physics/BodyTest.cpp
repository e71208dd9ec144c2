#include "engine/physics/Body.h"

#include "engine/physics/Contacts.h"
#include "engine/physics/Physics.h"
#include "support/World.h"

namespace engine {
namespace {

constexpr float kStep = 0.02f;

/// A ground at height 0 and a cube of one tile that falls on it.
class BodyTest : public testing::Test {
  protected:
    World world;
    Physics& physics = world.physics;
    BoxCollider& ground = PutBox("ground", {0, -0.5f, 0}, {100, 1, 100});

    BoxCollider& PutBox(const char* name, Vec3 position, Vec3 size = Vec3(1)) {
        Node& node = Node::Make(name);
        node.SetPosition(position);
        BoxCollider& box = node.Add<BoxCollider>();
        box.SetSize(size);
        return box;
    }
    Body& PutBody(Vec3 position) { return PutBox("body", position).GetNode().Add<Body>(); }

    void Steps(int count) {
        for (int i = 0; i < count; ++i) {
            world.loop.RunFixedUpdates();
            physics.Step(kStep);
        }
    }
};

TEST_F(BodyTest, FallsOnWhatLiesBelowAndFallsAsleep) {
    Node& unit = Node::Make("unit");  // with its feet at its node's place
    unit.SetPosition({3, 5, 0});
    unit.Add<CapsuleCollider>().SetCenter({0, 1, 0});
    Body& body = unit.Add<Body>();
    body.SetFrozen(Vec3(0), {1, 0, 1});
    Steps(25);
    EXPECT_NEAR(unit.Position().y, 5 - 9.81f * 0.25f / 2, 0.1f);
    Steps(150);
    EXPECT_NEAR(unit.Position().y, 0, 0.02f);
    EXPECT_TRUE(body.IsAsleep());

    ColliderList found;
    physics.OverlapBox({3, 0.5f, 0}, Vec3(0.4f), Quat(1, 0, 0, 0), Layers::kAll, found);
    EXPECT_EQ(found.size(), 1u) << "queries see where it landed";

    ground.SetEnabled(false);
    Steps(25);
    EXPECT_LT(unit.Position().y, -0.5f) << "nothing hangs in the air";
}

TEST_F(BodyTest, ATemplateSaysHowItMoves) {
    world.texts["sled"] = R"(
Sled
    + Body mass=2 gravity=false linearDrag=0 angularDrag=0 maxSpeed=3 frozenMoves=(0, 1, 0) frozenTurns=1 kinematic=false
    Seat position=(0, 1, 0)
        + BoxCollider center=(0, 1, 0) size=(2, 1, 2)
        + SphereCollider center=(0, 2, 0) radius=0.5 trigger=true
        + CapsuleCollider radius=0.5 height=3
)";
    Node& sled = *Instantiate("sled");
    Body& body = *sled.Get<Body>();
    sled.SetPosition({0, 20, 0});
    body.AddImpulse({4, 4, 0});
    EXPECT_EQ(body.Velocity(), Vec3(2, 0, 0));
    Steps(50);
    EXPECT_NEAR(glm::distance(sled.Position(), {2, 20, 0}), 0, 0.01f);
    EXPECT_EQ(sled.Find("Seat")->Get<BoxCollider>()->WorldBounds().max.y, 22.5f);
}

TEST_F(BodyTest, PushesChangeItsSpeedByItsMass) {
    Body& body = PutBody({0, 20, 0});
    body.SetMass(4);
    body.SetGravity(false);
    body.AddImpulse({8, 0, 0});
    EXPECT_EQ(body.Velocity(), Vec3(2, 0, 0));
    Steps(50);
    EXPECT_NEAR(body.GetNode().Position().x, 2, 0.01f);

    for (int i = 0; i < 50; ++i) {
        body.AddForce({0, 0, 4});
        Steps(1);
    }
    EXPECT_NEAR(body.Velocity().z, 1, 0.01f) << "a force lasts for one step";

    body.SetMaxSpeed(15);
    body.AddImpulse({0, 0, 4000});
    Steps(1);
    EXPECT_NEAR(glm::length(body.Velocity()), 15, 0.001f);

    LogCapture log;
    body.AddForce({0, std::numeric_limits<float>::quiet_NaN(), 0});
    EXPECT_TRUE(log.Has("body was pushed by"));

    body.SetDrag(1, 0);
    Steps(50);
    EXPECT_NEAR(glm::length(body.Velocity()), 15 * std::exp(-1.0f), 0.2f);
}

TEST_F(BodyTest, TurnsClockwiseSeenFromAboveUnlessFrozen) {
    Body& body = PutBody({0, 20, 0});
    body.SetGravity(false);
    body.SetDrag(0, 0);
    body.AddTorqueImpulse({0, 0.5f, 0});
    Steps(5);
    EXPECT_NEAR(body.GetNode().Yaw(), body.AngularVelocity().y * 5 * kStep / kDegrees, 0.1f);
    EXPECT_GT(body.GetNode().Yaw(), 5);
    EXPECT_LT(body.GetNode().Yaw(), 90);

    body.SetAngularVelocity(Vec3(0));
    body.SetFrozen({0, 1, 0}, {1, 1, 1});
    float yaw = body.GetNode().Yaw();
    body.AddTorqueImpulse({1, 1, 1});
    body.AddImpulse({1, 1, 1});
    Steps(5);
    EXPECT_NEAR(body.GetNode().Yaw(), yaw, 0.001f);
    EXPECT_EQ(body.GetNode().Position().y, 20);
    EXPECT_GT(body.GetNode().Position().x, 0.05f);
}

TEST_F(BodyTest, MovingItsParentTeleportsItWithItsImpulses) {
    Node& pile = Node::Make("pile");
    Body& body = PutBody({0, 20, 0});
    body.GetNode().SetParent(&pile);
    body.SetGravity(false);
    Steps(3);
    body.AddImpulse({0, 0, 5});
    pile.SetPosition({50, 0, 0});
    Steps(10);
    EXPECT_NEAR(body.GetNode().Position().x, 50, 0.001f);
    EXPECT_NEAR(body.GetNode().Position().z, 1, 0.01f);
}

TEST_F(BodyTest, AKinematicBodyIsMovedByItsNodeAndPushesOthers) {
    Body& plough = PutBody({0, 0.5f, 0});
    Body& stone = PutBody({0, 0.5f, 1.5f});
    plough.SetKinematic(true);
    for (int i = 0; i < 100; ++i) {
        plough.GetNode().SetPosition({0, 0.5f, i * 0.05f});
        Steps(1);
    }
    EXPECT_FLOAT_EQ(plough.GetNode().Position().z, 4.95f);
    EXPECT_GT(stone.GetNode().Position().z, 5.8f);

    plough.SetKinematic(false);
    EXPECT_EQ(plough.Velocity(), Vec3(0));
    plough.DestroyNow();  // and nothing moves the node any more
    plough.GetNode().SetPosition({0, 9, 0});
    Steps(10);
    EXPECT_EQ(plough.GetNode().Position(), Vec3(0, 9, 0));
}

TEST_F(BodyTest, APartWithABodyOfItsOwnFallsOff) {
    Body& cart = PutBody({0, 0.5f, 0});
    Collider& load = PutBox("load", {0, 1.5f, 0});
    load.GetNode().SetParent(&cart.GetNode());
    load.SetEnabled(false);
    load.SetEnabled(true);
    EXPECT_EQ(load.GetBody(), &cart);
    Body& own = load.GetNode().Add<Body>();
    EXPECT_EQ(load.GetBody(), &own);
    own.AddImpulse({5, 0, 0});
    Steps(100);
    EXPECT_NEAR(load.GetNode().Position().y, 0.5f, 0.02f);
    EXPECT_NEAR(cart.GetNode().Position().x, 0, 0.5f);
}

TEST_F(BodyTest, LayersCanPassThroughEachOther) {
    Body& ghost = PutBody({0, 3, 0});
    ghost.GetNode().SetLayer(Layers::Index("Ghost"));
    physics.SetCollides(Layers::Index("Ghost"), Layers::Index("Default"), false);
    Steps(100);
    EXPECT_LT(ghost.GetNode().Position().y, -3);
}

class Ears : public Component, public ContactListener {
  public:
    void OnTouchBegin(Collider&, Collider& other) override { heard += "+" + other.GetNode().Name() + " "; }
    void OnTouch(Collider&, Collider&) override { ++touches; }
    void OnTouchEnd(Collider&, Collider& other) override { heard += "-" + other.GetNode().Name() + " "; }
    std::string heard;
    int touches = 0;
};

TEST_F(BodyTest, ListenersHearWhatTouches) {
    BoxCollider& gate = PutBox("gate", {0, 2, 0}, {1, 0.5f, 1});
    gate.SetTrigger(true);
    Ears& gateEars = gate.GetNode().Add<Ears>();
    Body& body = PutBody({0, 5, 0});
    Ears& bodyEars = body.GetNode().Add<Ears>();

    Steps(20);
    EXPECT_EQ(gateEars.heard, "");
    Steps(100);
    EXPECT_EQ(gateEars.heard, "+body -body ") << "it falls through";
    EXPECT_EQ(bodyEars.heard, "+gate -gate +ground ");
    int before = bodyEars.touches;
    Steps(10);
    EXPECT_EQ(bodyEars.touches, before + 10);

    body.GetNode().Get<Collider>()->SetEnabled(false);
    Steps(1);
    EXPECT_EQ(bodyEars.heard, "+gate -gate +ground -ground ");
}

class Bomb : public Component, public ContactListener {
  public:
    void OnTouchBegin(Collider& own, Collider& other) override {
        other.GetNode().DestroyNow();
        own.GetNode().DestroyNow();
    }
};

TEST_F(BodyTest, AListenerMayDestroyBoth) {
    Ref<Collider> struck(&ground);
    for (int i = 0; i < 4; ++i) PutBody({i * 0.9f, 0.5f, 0}).GetNode().Add<Bomb>();
    Steps(2);
    world.Frame();
    Steps(2);
    EXPECT_FALSE(struck);
}

}  // namespace
}  // namespace engine
