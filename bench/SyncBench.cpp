#include <benchmark/benchmark.h>

#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "engine/net/NetSession.h"
#include "engine/net/NetTransform.h"
#include "engine/net/Synced.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"

// What 500 moving units cost on the wire, at 20 updates a second, against the bare changed values: x, z and yaw of
// each, four bytes apiece. `sync/exact` sends the same three as they are, without rounding them.

namespace engine {
namespace {

constexpr int kUnits = 500;
constexpr int kBareBytes = kUnits * 3 * sizeof(float);

class ExactPlace : public NetComponent {
  public:
    Synced<float> x{this};
    Synced<float> z{this};
    Synced<float> yaw{this};

    void OnLateUpdate() override {
        Vec3 position = GetNode().Position();
        x = position.x;
        z = position.z;
        yaw = GetNode().Yaw();
    }
};
REGISTER_COMPONENT(ExactPlace);

/// A host with one ready client over TCP, and units that walk in circles.
struct Battle {
    Clock clock;
    Random random{1};
    Templates templates;
    Scenes scenes;
    ObjectLoop loop;
    NetSession host, client;
    std::vector<Node*> units;
    int step = 0;

    explicit Battle(const std::string& component)
        : templates([component](const std::string&) { return "Unit\n    + " + component + "\n"; }) {
        host.SetTemplates({"Unit"});
        client.SetTemplates({"Unit"});
        host.StartHost();
        client.StartClient("127.0.0.1", host.OpenToOthers(47600).value_or(0));
        while (!client.IsConnected()) Frame();
        client.SetReady();
        while (!host.Connections().back()->IsReady()) Frame();
        for (int i = 0; i < kUnits; ++i) {
            units.push_back(Instantiate("Unit"));
            host.Spawn(*units.back());
        }
        for (int i = 0; i < 20; ++i) Frame();
    }
    ~Battle() {
        client.Stop();
        host.Stop();
        loop.Quit();
    }

    void Frame() {
        ++step;
        for (size_t i = 0; i < units.size(); ++i) {
            float angle = static_cast<float>(i) + static_cast<float>(step) * 0.05f;  // radians
            units[i]->SetPosition(Vec3(60 + 2 * std::sin(angle), 0, static_cast<float>(i % 100) + 2 * std::cos(angle)));
            units[i]->SetYaw(angle / kDegrees);
        }
        clock.Advance(1.0f / NetTransform::kUpdatesASecond + 1e-5f);
        host.Receive();
        client.Receive();
        loop.RunStarts();
        loop.RunLateUpdates();
        loop.RunDestruction();
        host.Send();
        client.Send();
    }
};

void Report(benchmark::State& state, double bytesAnUpdate) {
    state.counters["bytes"] = bytesAnUpdate;
    state.SetLabel(fmt::format("{:.2f} times the bare values", bytesAnUpdate / kBareBytes));
}

void Sync(benchmark::State& state, const std::string& component) {
    Battle battle(component);
    uint64_t before = battle.host.BytesSent();
    for (auto _ : state) battle.Frame();
    Report(state, static_cast<double>(battle.host.BytesSent() - before) / static_cast<double>(state.iterations()));
}
BENCHMARK_CAPTURE(Sync, , std::string("NetTransform"))->Name("sync")->Iterations(200);
BENCHMARK_CAPTURE(Sync, , std::string("ExactPlace"))->Name("sync/exact")->Iterations(200);

/// The same values copied behind one another.
void Bare(benchmark::State& state) {
    std::vector<float> values(kUnits * 3, 1.5f);
    std::string bytes;
    for (auto _ : state) {
        bytes.assign(reinterpret_cast<const char*>(values.data()), values.size() * sizeof(float));
        benchmark::DoNotOptimize(bytes.data());
    }
    Report(state, static_cast<double>(bytes.size()));
}
BENCHMARK(Bare)->Name("sync/baseline")->Iterations(200);

}  // namespace
}  // namespace engine
