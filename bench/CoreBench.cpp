/*
 * Times two services of the game against the plainest code for the same job: a broadcast by string
 * key against a look-up in a hash map, and a pool of arrows against making and destroying them.
 * CoreBenchWorld sets up the engine parts that nodes and templates need and lives as long as one
 * benchmark. Whatever has to exist beforehand, such as listeners and idle nodes, is made ahead of
 * the timed loop.
 */
#include <benchmark/benchmark.h>

#include "core/events/FarrowgateFacade.h"
#include "core/pool/FGObjectPool.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"
#include "engine/render/SpriteRenderer.h"

namespace fg {
namespace {

// --- broadcast: one listener among 1,000 keys against a bare look-up and call

struct CoreBenchWorld {
    // Built in this order and destroyed in reverse; the destructor quits the loop first, while all
    // the other parts still stand.
    Clock clock;
    // The name is ignored: any template asked for is the arrow.
    Templates templates{[](const std::string&) { return std::optional<std::string>(kArrow); }};
    Scenes scenes;
    ObjectLoop loop;
    ~CoreBenchWorld() { loop.Quit(); }

    // Four nodes, each with a SpriteRenderer: the arrow itself, Tip and Shaft below it, and
    // Feather below Shaft.
    static constexpr const char* kArrow = R"(Arrow
    + SpriteRenderer
    Tip
        + SpriteRenderer
    Shaft
        + SpriteRenderer
        Feather
            + SpriteRenderer
)";
};

constexpr int kKeys = 1'000;
// Equals KeyOf(500), one of the keys from 0 to 999, so it has exactly one listener. It is built
// once, which keeps the making of the string out of the measured time.
const std::string kKey = "ShareBB_1_Economy_500";

std::string KeyOf(int i) {
    return "ShareBB_1_Economy_" + std::to_string(i);
}

struct Counter : Trackable {
    void OnChanged(int by) { count += by; }
    int count = 0;
};

void BroadcastToOne(benchmark::State& state) {
    CoreBenchWorld world;
    Counter counter;
    for (int i = 0; i < kKeys; ++i) FarrowgateFacade::NOTIFY().AddListener(KeyOf(i), &counter, &Counter::OnChanged);
    for (auto _ : state) FarrowgateFacade::NOTIFY().Broadcast(kKey, 1);
    benchmark::DoNotOptimize(counter.count);
}
BENCHMARK(BroadcastToOne)->Name("broadcast");

void BroadcastBaseline(benchmark::State& state) {
    Counter counter;
    std::unordered_map<std::string, std::function<void(int)>> listeners;
    for (int i = 0; i < kKeys; ++i) listeners[KeyOf(i)] = [&counter](int by) { counter.OnChanged(by); };
    // The result of find is used untested, which holds because the loop above has put in key 500.
    for (auto _ : state) listeners.find(kKey)->second(1);
    benchmark::DoNotOptimize(counter.count);
}
BENCHMARK(BroadcastBaseline)->Name("broadcast/baseline");

// --- pool: 100 arrows among 2,000 objects, taken and given back, against made and destroyed

constexpr int kArrows = 100;

void MakeOthers() {
    // These stay idle, so that arrows come and go in a scene that is not empty.
    for (int i = 0; i < 2'000; ++i) Node::Make("Other");
}

void TakeFromPool(benchmark::State& state) {
    CoreBenchWorld world;
    MakeOthers();
    Node* arrows[kArrows];
    for (auto _ : state) {
        // All 100 arrows are out at once before the first goes back, so a pass needs 100 different
        // ones rather than the same arrow again and again.
        for (Node*& arrow : arrows) arrow = FGObjectPool::Request("Arrow");
        for (Node* arrow : arrows) FGObjectPool::Recycle(arrow);
    }
}
BENCHMARK(TakeFromPool)->Name("pool");

void MakeAndDestroy(benchmark::State& state) {
    CoreBenchWorld world;
    MakeOthers();
    Node* arrows[kArrows];
    for (auto _ : state) {
        for (Node*& arrow : arrows) arrow = Instantiate("Arrow");
        for (Node* arrow : arrows) arrow->Destroy();
        // Stands inside the timed loop, so the clean-up that follows Destroy is part of the cost,
        // once for 100 arrows.
        world.loop.RunDestruction();
    }
}
BENCHMARK(MakeAndDestroy)->Name("pool/baseline");

}  // namespace
}  // namespace fg
