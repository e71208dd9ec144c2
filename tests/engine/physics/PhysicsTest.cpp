#include "engine/physics/Physics.h"

#include <set>

#include "support/World.h"

namespace engine {
namespace {

class PhysicsTest : public testing::Test {
  protected:
    World world;
    Physics& physics = world.physics;

    template <class Shape = BoxCollider>
    Shape& Put(Vec3 position, const char* layer = "Default") {
        Node& node = Node::Make("thing");
        node.SetPosition(position);
        node.SetLayer(Layers::Index(layer));
        return node.Add<Shape>();
    }

    std::set<Collider*> InCircle(Vec3 center, float radius, uint32_t layers = Layers::kAll) {
        ColliderList found;
        physics.OverlapCircle(center, radius, layers, found);
        return {found.begin(), found.end()};
    }

    std::vector<Collider*> Swept(Vec3 from, Vec3 half, Vec3 direction, float distance) {
        HitList hits;
        physics.SweepBox(from, half, Quat(1, 0, 0, 0), direction, distance, Layers::kAll, hits);
        std::vector<Collider*> colliders;
        for (const Hit& hit : hits) colliders.push_back(hit.collider);
        return colliders;
    }
};

using Found = std::set<Collider*>;

TEST_F(PhysicsTest, ACircleFindsEveryFormAtAnyHeight) {
    Collider& box = Put<BoxCollider>({10, 50, 10});
    Collider& ball = Put<SphereCollider>({14, 0, 10});
    Collider& capsule = Put<CapsuleCollider>({10, 0, 14});
    Collider& hall = Put<BoxCollider>({40, 0, 10});
    static_cast<BoxCollider&>(hall).SetSize({40, 1, 2});

    EXPECT_EQ(InCircle({12, 0, 10}, 1.49f), Found{});
    EXPECT_EQ(InCircle({12, 0, 10}, 1.51f), (Found{&box, &ball}));
    EXPECT_EQ(InCircle({10, 0, 12}, 1.51f), (Found{&box, &capsule}));
    EXPECT_EQ(InCircle({58, 0, 10}, 0), (Found{&hall}));

    box.GetNode().SetYaw(45);  // now a corner points east
    EXPECT_EQ(InCircle({12, 0, 10}, 1.3f), (Found{&box}));
    box.GetNode().SetLocalEuler({0, 0, 45});  // and so it does when it is tilted
    EXPECT_EQ(InCircle({12, 0, 10}, 1.3f), (Found{&box}));
    box.GetNode().SetLocalScale({4, 4, 4});
    EXPECT_EQ(InCircle({13, 0, 10}, 0.2f), (Found{&box}));
}

TEST_F(PhysicsTest, QueriesSeeWhatHasJustHappened) {
    Node& train = Node::Make("train");
    Collider& wagon = Put({0, 0, 0});
    wagon.GetNode().SetParent(&train);
    EXPECT_EQ(InCircle({0, 0, 0}, 1), (Found{&wagon}));

    train.SetPosition({30, 0, 30});
    EXPECT_EQ(InCircle({0, 0, 0}, 1), Found{});
    EXPECT_EQ(InCircle({30, 0, 30}, 1), (Found{&wagon}));
    EXPECT_EQ(wagon.WorldBounds().min, Vec3(29.5f, -0.5f, 29.5f));

    wagon.SetEnabled(false);
    EXPECT_EQ(InCircle({30, 0, 30}, 1), Found{});
    train.SetPosition({0, 0, 0});
    EXPECT_EQ(wagon.ClosestPoint({9, 0, 0}), Vec3(0.5f, 0, 0));
    wagon.SetEnabled(true);
    EXPECT_EQ(InCircle({0, 0, 0}, 1), (Found{&wagon}));

    train.SetLayer(Layers::Index("Gone"));
    EXPECT_EQ(InCircle({0, 0, 0}, 1, Layers::Mask({"Default"})), Found{});
    EXPECT_EQ(InCircle({0, 0, 0}, 1, Layers::Mask({"Gone"})), (Found{&wagon}));

    train.SetPosition({1, 0, 0});
    train.DestroyNow();
    EXPECT_EQ(InCircle({0, 0, 0}, 5), Found{});
}

TEST_F(PhysicsTest, AHitMayKillAndAskAgain) {
    for (int i = 0; i < 200; ++i) Put({i * 0.1f, 0, 0});
    ColliderList blast;
    physics.OverlapCircle({0, 0, 0}, 100, Layers::kAll, blast);
    ASSERT_EQ(blast.size(), 200u);
    int killed = 0;
    for (Collider* hit : blast) {
        if (!hit->IsRunning()) continue;
        ++killed;
        for (Collider* neighbour : InCircle(hit->GetNode().Position(), 0.2f)) neighbour->GetNode().DestroyNow();
    }
    EXPECT_LT(killed, 200);
    EXPECT_EQ(InCircle({0, 0, 0}, 100), Found{});
}

TEST_F(PhysicsTest, ABoxFindsWhatReachesIntoIt) {
    Collider& tower = Put({1, 0, 0});
    Collider& bird = Put<SphereCollider>({0, 3, 0});
    auto inBox = [&](Vec3 half, float yaw) {
        ColliderList found;
        physics.OverlapBox({0, 0, 0}, half, FromEuler({0, yaw, 0}), Layers::kAll, found);
        return Found(found.begin(), found.end());
    };
    EXPECT_EQ(inBox({0.5f, 1, 0.5f}, 0), Found{}) << "neighbouring tiles only touch";
    EXPECT_EQ(inBox({0.5f, 1, 0.5f}, 45), (Found{&tower}));
    EXPECT_EQ(inBox({0.1f, 1, 5}, 0), Found{});
    EXPECT_EQ(inBox({0.1f, 1, 5}, 90), (Found{&tower}));
    EXPECT_EQ(inBox({0.1f, 2.6f, 0.1f}, 0), (Found{&bird}));

    ColliderList found;
    physics.OverlapCollider(bird, Layers::kAll, found);
    EXPECT_TRUE(found.empty());
    bird.GetNode().SetPosition({0.1f, 0.3f, 0});
    physics.OverlapCollider(bird, Layers::kAll, found);
    EXPECT_EQ(Found(found.begin(), found.end()), (Found{&tower}));
}

TEST_F(PhysicsTest, ASweepReportsWhatItMeetsInOrder) {
    Collider& far = Put<SphereCollider>({0, 0, 9});
    Collider& near = Put({0.9f, 20, 4});
    Collider& start = Put<CapsuleCollider>({0, 0, 0});
    Put({0, 0, 13});
    Put({2.1f, 0, 4});

    HitList hits;
    physics.SweepBox({0, 0, 0}, {0.5f, 50, 0.01f}, Quat(1, 0, 0, 0), {0, 0, 1}, 12, Layers::kAll, hits);
    ASSERT_EQ(hits.size(), 3u);
    EXPECT_EQ(hits[0].collider, &start);
    EXPECT_EQ(hits[0].distance, 0);
    EXPECT_EQ(hits[1].collider, &near);
    EXPECT_NEAR(hits[1].distance, 3.49f, 0.01f);
    EXPECT_EQ(hits[2].collider, &far);
    EXPECT_NEAR(hits[2].distance, 8.49f, 0.01f);

    EXPECT_EQ(Swept({0, 0, 0}, {0.5f, 50, 0.01f}, Vec3(0), 0), (std::vector<Collider*>{&start}));
}

TEST_F(PhysicsTest, RaysHitWhatTheyEnter) {
    Collider& box = Put({5, 0, 0});
    Collider& ball = Put<SphereCollider>({10, 0, 0});
    Collider& wide = Put({15, 0, 0}, "Wall");
    static_cast<BoxCollider&>(wide).SetSize({1, 1, 20});

    HitList hits;
    physics.RaycastAll({{0, 0, 0.1f}, {1, 0, 0}}, Physics::kUnlimited, Layers::kAll, hits);
    ASSERT_EQ(hits.size(), 3u);
    EXPECT_EQ(hits[0].collider, &box);
    EXPECT_FLOAT_EQ(hits[0].distance, 4.5f);
    EXPECT_EQ(hits[1].collider, &ball);
    EXPECT_NEAR(hits[1].distance, 9.51f, 0.01f);
    EXPECT_EQ(hits[2].collider, &wide);

    Vec3 eye(5, 3000, -3000);
    std::optional<Hit> tapped = physics.Raycast({eye, glm::normalize(Vec3(5, 0.5f, 0) - eye)});
    ASSERT_TRUE(tapped);
    EXPECT_EQ(tapped->collider, &box);

    EXPECT_EQ(physics.Raycast({{5, 0, 0}, {1, 0, 0}})->collider, &ball) << "one in which the ray begins isn't hit";
    EXPECT_FALSE(physics.Raycast({{0, 0, 0}, {-1, 0, 0}}));
    EXPECT_FALSE(physics.Raycast({{0, 0, 0}, {1, 0, 0}}, 4.4f));
    EXPECT_TRUE(physics.Linecast({0, 0, 9}, {30, 0, 9}, Layers::Mask({"Wall"})));
    EXPECT_FALSE(physics.Linecast({0, 0, 11}, {30, 0, 11}, Layers::Mask({"Wall"})));
    EXPECT_FALSE(physics.Linecast({3, 0, 0}, {3, 0, 0}, Layers::kAll));
}

/// Whatever stands and moves wherever: the cells never hide anything that looking at each one would find.
TEST_F(PhysicsTest, NothingIsLostBetweenTheCells) {
    Random& random = world.random;
    auto anywhere = [&] { return Vec3(random.Range(-120.0f, 300.0f), 0, random.Range(-120.0f, 300.0f)); };
    std::vector<Collider*> all;
    for (int i = 0; i < 300; ++i) {
        BoxCollider& box = Put(anywhere());
        box.SetSize({random.Range(0.1f, i % 20 ? 4.0f : 60.0f), 1, random.Range(0.1f, 4.0f)});
        all.push_back(&box);
    }
    for (int round = 0; round < 200; ++round) {
        for (int i = 0; i < 30; ++i) {
            Node& node = all[random.Index(300)]->GetNode();
            node.SetPosition(anywhere());
            node.SetYaw(random.Range(0.0f, 360.0f));
        }
        Vec3 from = anywhere(), to = anywhere();
        float radius = random.Range(0.0f, 40.0f);
        Ray ray{from, glm::normalize(to - from)};
        Found near, hit;
        for (Collider* collider : all) {
            if (glm::distance(collider->ClosestPoint(from), from) <= radius) near.insert(collider);
            if (CastRay(ray, glm::distance(from, to), collider->Form())) hit.insert(collider);
        }
        EXPECT_EQ(InCircle(from, radius), near);
        HitList hits;
        physics.RaycastAll(ray, glm::distance(from, to), Layers::kAll, hits);
        Found found;
        for (const Hit& each : hits) found.insert(each.collider);
        EXPECT_EQ(found, hit);
    }
}

}  // namespace
}  // namespace engine
