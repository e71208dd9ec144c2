/*
 * Times the physics in three situations: asking what stands within a circle, moving many colliders
 * before such a question, and stepping loose bodies through a crowd. Crowd sets up the engine
 * parts and scatters the colliders with a seeded generator. Only the circle query has a baseline,
 * a plain scan over positions. It draws these from the same generator in the same order, so both
 * versions ask at the same places about the same spots.
 */
#include "engine/physics/Physics.h"

#include <benchmark/benchmark.h>

#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"
#include "engine/physics/Body.h"

namespace engine {
namespace {

constexpr int kColliders = 1'000;
constexpr float kMapSize = 150;
constexpr float kRadius = 8;  // a tower's

struct Crowd {
    // All members, though declared further down, are built before this body makes its first node.
    // Every fourth node gets a box and the others a capsule: 250 boxes and 750 capsules for a
    // count of 1,000.
    explicit Crowd(int count) {
        for (int i = 0; i < count; ++i) {
            Node& node = Node::Make("n");
            // The node is moved before it gets its collider, so the collider starts out in the
            // right place.
            node.SetPosition(Anywhere());
            if (i % 4 == 0) {
                node.Add<BoxCollider>().SetSize({2, 2, 2});
            } else {
                node.Add<CapsuleCollider>();
            }
            nodes.push_back(&node);
        }
    }
    ~Crowd() { loop.Quit(); }
    // Draws x first and then z, as the values in braces are worked out from left to right. The
    // sequence of places therefore depends only on the seed.
    Vec3 Anywhere() { return {random.Range(0.0f, kMapSize), 0, random.Range(0.0f, kMapSize)}; }

    Physics physics;
    Random random{1};
    Clock clock;
    Templates templates{[](const std::string&) { return std::nullopt; }};
    Scenes scenes;
    ObjectLoop loop;
    std::vector<Node*> nodes;
};

/// Where the towers stand that ask, one after the other.
std::vector<Vec3> Places(Crowd& crowd) {
    // Drawn after the places of the crowd, from the same generator, and ahead of the timed loop.
    std::vector<Vec3> places(256);
    for (Vec3& place : places) place = crowd.Anywhere();
    return places;
}

// --- ground-query: what stands within a tower's range, against a bare scan over all positions

void GroundQuery(benchmark::State& state) {
    Crowd crowd(kColliders);
    std::vector<Vec3> places = Places(crowd);
    size_t i = 0;
    for (auto _ : state) {
        ColliderList found;
        // The index goes up before it is used, so the queries begin with place 1 and come round to
        // place 0 after 255.
        crowd.physics.OverlapCircle(places[++i % places.size()], kRadius, Layers::kAll, found);
        benchmark::DoNotOptimize(found.size());
    }
}
BENCHMARK(GroundQuery)->Name("ground-query");

void GroundQueryBaseline(benchmark::State& state) {
    // No colliders are needed, only the generator. The 1,000 positions drawn next are those that
    // GroundQuery gives to its nodes, and the 256 places after them are the same as well.
    Crowd crowd(0);
    std::vector<Vec3> positions(kColliders);
    for (Vec3& position : positions) position = crowd.Anywhere();
    std::vector<Vec3> places = Places(crowd);
    // Lives outside the loop, so that clear keeps its memory from one pass to the next.
    std::vector<int> found;
    size_t i = 0;
    for (auto _ : state) {
        found.clear();
        Vec3 place = places[++i % places.size()];
        for (int at = 0; at < kColliders; ++at) {
            float x = positions[at].x - place.x, z = positions[at].z - place.z;
            // Compares squares, with 64 as the limit, and so needs no root.
            if (x * x + z * z <= kRadius * kRadius) found.push_back(at);
        }
        benchmark::DoNotOptimize(found.size());
    }
}
BENCHMARK(GroundQueryBaseline)->Name("ground-query/baseline");

// --- ground-move: a frame in which 2,000 units take a step, then the first query

void GroundMove(benchmark::State& state) {
    Crowd crowd(2'000);
    float step = 0.05f;
    for (auto _ : state) {
        // The sign of the step flips on each pass, so the units swing by 0.05 to and fro and do
        // not drift off the map.
        for (Node* node : crowd.nodes) node->SetLocalPosition(node->LocalPosition() + Vec3(step, 0, step));
        step = -step;
        ColliderList found;
        // Belongs to the measured frame: whatever the physics puts off until it is asked is paid
        // for here.
        crowd.physics.OverlapCircle({75, 0, 75}, kRadius, Layers::kAll, found);
    }
}
BENCHMARK(GroundMove)->Name("ground-move")->Unit(benchmark::kMicrosecond);

// --- bodies: a physics step with 100 pieces of debris that bounce through a crowd

void Debris(benchmark::State& state) {
    Crowd crowd(kColliders);
    Node& ground = Node::Make("ground");
    // The box is 1 high and its middle lies at -0.5, so its top is at height 0. In x and z it
    // covers 0 to 150, the whole map.
    ground.SetPosition({75, -0.5f, 75});
    ground.Add<BoxCollider>().SetSize({150, 1, 150});
    std::vector<Body*> pieces;
    for (int i = 0; i < 100; ++i) {
        Node& piece = Node::Make("piece");
        // The pieces start 4 above the ground, so they have a way to fall.
        piece.SetPosition(crowd.Anywhere() + Vec3(0, 4, 0));
        piece.Add<BoxCollider>().SetSize(Vec3(0.3f));
        pieces.push_back(&piece.Add<Body>());
    }
    int step = 0;
    for (auto _ : state) {
        // Pushes all pieces upwards at step 0 and then every 50 steps, which is once a second at
        // 0.02 s a step. Without it the debris could come to rest, and the steps would no longer
        // measure moving bodies.
        if (step++ % 50 == 0) {
            for (Body* piece : pieces) piece->AddImpulse({0, 5, 0});
        }
        crowd.physics.Step(0.02f);
    }
}
BENCHMARK(Debris)->Name("bodies")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
