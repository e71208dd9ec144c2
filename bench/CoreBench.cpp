#include <benchmark/benchmark.h>

#include "core/FarrowgateFacade.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"

namespace fg {
namespace {

// --- broadcast: one listener among 1,000 keys against a bare look-up and call

constexpr int kKeys = 1'000;
const std::string kKey = "ShareBB_1_Economy_500";

std::string KeyOf(int i) {
    return "ShareBB_1_Economy_" + std::to_string(i);
}

struct Counter : Trackable {
    void OnChanged(int by) { count += by; }
    int count = 0;
};

void BroadcastToOne(benchmark::State& state) {
    Clock clock;
    Scenes scenes;
    ObjectLoop loop;
    Counter counter;
    for (int i = 0; i < kKeys; ++i) FarrowgateFacade::NOTIFY().AddListener(KeyOf(i), &counter, &Counter::OnChanged);
    for (auto _ : state) FarrowgateFacade::NOTIFY().Broadcast(kKey, 1);
    benchmark::DoNotOptimize(counter.count);
    loop.Quit();
}
BENCHMARK(BroadcastToOne)->Name("broadcast");

void BroadcastBaseline(benchmark::State& state) {
    Counter counter;
    std::unordered_map<std::string, std::function<void(int)>> listeners;
    for (int i = 0; i < kKeys; ++i) listeners[KeyOf(i)] = [&counter](int by) { counter.OnChanged(by); };
    for (auto _ : state) listeners.find(kKey)->second(1);
    benchmark::DoNotOptimize(counter.count);
}
BENCHMARK(BroadcastBaseline)->Name("broadcast/baseline");

}  // namespace
}  // namespace fg
