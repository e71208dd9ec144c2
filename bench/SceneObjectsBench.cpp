#include <benchmark/benchmark.h>

#include "core/pool/FGObjectPool.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "engine/frame/Routine.h"
#include "engine/net/NetSession.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"
#include "proto_game_core.pb.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

constexpr int kObjects = 1'000;
constexpr int kSlowTicks = 5;  // components of each that do something once a second
constexpr float kFrame = 1 / 60.0f;

int counter = 0;

class EveryFrame final : public OSOComponent {
    float TickInterval() const override { return 0; }
    void OnTick() override { ++counter; }
};

class EverySecond final : public OSOComponent {
    float TickInterval() const override { return 1; }
    void OnTick() override { ++counter; }
};

class Mono_OSO_Bench final : public Mono_OSO_Container_Core {
    void Install(OSOHost& host) override {
        host.AddComponent<EveryFrame>();
        for (int i = 0; i < kSlowTicks; ++i) host.AddComponent<EverySecond>();
    }
};
REGISTER_COMPONENT(Mono_OSO_Bench);

struct SceneObjectsWorld {
    Clock clock;
    Random random{1};
    Templates templates{
        [](const std::string&) { return std::optional<std::string>("House_Lv1\n    + Mono_OSO_Bench"); }};
    Scenes scenes;
    Routines routines;
    ObjectLoop loop;
    ActorConfigTable tables;
    NetSession net;
    Node& root = Node::Make("OSO");
    TerrainService terrain{{.size = {10, 10}, .isPlayed = true}, root, net};
    OSOPropertyReader properties;
    OSOServices objects{root, terrain, properties, net};

    SceneObjectsWorld() {
        net.StartHost();
        terrain.Grid().FillWithLand({10, 10});
        objects.hosts.BroadcastGameStarted();
    }
    ~SceneObjectsWorld() { loop.Quit(); }
};

// --- scene objects: a frame of 1,000 with 6 components that tick, against as many plain calls and looks at the clock

void SceneObjects(benchmark::State& state) {
    SceneObjectsWorld world;
    for (int i = 0; i < kObjects; ++i) {
        Proto_OSO_SaveData_EachObject record;
        record.set_metaid("House_Lv1");
        world.objects.facade.CreateFromSave(record, OSOInitMode::GamePlay_LoadFromSave);
    }
    for (auto _ : state) {
        world.clock.Advance(kFrame);
        world.objects.hosts.Tick();
    }
    benchmark::DoNotOptimize(counter);
}
BENCHMARK(SceneObjects)->Name("scene objects");

void SceneObjectsBaseline(benchmark::State& state) {
    struct Plain {
        double next = 0;
        float interval = 0;
        void (*tick)() = [] { ++counter; };
    };
    std::vector<Plain> plain(kObjects * (1 + kSlowTicks));
    for (size_t i = 0; i < plain.size(); ++i) plain[i].interval = i % (1 + kSlowTicks) ? 1 : 0;
    double now = 0;
    for (auto _ : state) {
        now += kFrame;
        for (Plain& one : plain) {
            if (one.next > now) continue;
            one.next = now + one.interval;
            one.tick();
        }
    }
    benchmark::DoNotOptimize(counter);
}
BENCHMARK(SceneObjectsBaseline)->Name("scene objects/baseline");

}  // namespace
}  // namespace fg
