#include <benchmark/benchmark.h>

#include "engine/graphics/Window.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Renderer.h"

namespace engine {
namespace {

constexpr int kKinds = 10, kUnits = 2000;

/// What a unit is doing in a frame.
struct UnitState {
    Vec3 position;
    float yaw;
    ModelPose pose;
};

UnitState StateAt(int unit, int frame) {
    return {Vec3(unit % 50, 0, unit / 50) + 0.01f * static_cast<float>(frame % 50),
            static_cast<float>(frame % 360),
            {static_cast<uint16_t>(frame % 30), static_cast<uint16_t>((frame + 1) % 30), 0.5f}};
}

// --- submit: a frame of 2,000 animated units of ten kinds, all moving and all in view, from their new places to the
// instances that ten draw calls read; against a bare loop that writes the same instances from a plain array

void Submit(benchmark::State& state) {
    Window window{{.title = "bench", .size = {1280, 720}, .isHeadless = true}};
    Renderer renderer;
    Scenes scenes;
    ObjectLoop loop;
    Camera& camera = Node::Make("Main Camera").Add<Camera>();
    camera.SetSize(40);
    camera.GetNode().SetPosition({25, 60, 20});
    camera.GetNode().SetLocalEuler({90, 0, 0});
    std::vector<MeshRenderer*> units;
    std::vector<std::shared_ptr<Mesh>> kinds;
    for (int i = 0; i < kKinds; ++i) kinds.push_back(std::make_shared<Mesh>());
    for (int i = 0; i < kUnits; ++i) {
        units.push_back(&Node::Make("Unit").Add<MeshRenderer>());
        units.back()->SetMesh(kinds[static_cast<size_t>(i % kKinds)]);
    }
    std::vector<MeshBatches::Visible> batches;
    std::vector<ModelInstance> instances;
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (int i = 0; i < kUnits; ++i) {
            UnitState now = StateAt(i, frame);
            units[i]->GetNode().SetLocalPosition(now.position);
            units[i]->GetNode().SetYaw(now.yaw);
            units[i]->SetPose(now.pose);
        }
        renderer.Meshes().Update();
        renderer.Meshes().Collect(camera.GetView(), {}, batches, instances);
        benchmark::DoNotOptimize(instances.data());
        benchmark::ClobberMemory();
    }
    if (batches.size() != kKinds) state.SkipWithError("not all kinds are in view");
    loop.Quit();
}
BENCHMARK(Submit)->Name("submit");

void SubmitBaseline(benchmark::State& state) {
    std::vector<ModelInstance> instances(kUnits);
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (int kind = 0, next = 0; kind < kKinds; ++kind) {
            for (int i = kind; i < kUnits; i += kKinds) {
                UnitState now = StateAt(i, frame);
                Mat4 place = glm::mat4_cast(FromEuler({0, now.yaw, 0}));
                place[3] = Vec4(now.position, 1);
                instances[next].SetPlace(place);
                instances[next++].pose = now.pose;
            }
        }
        benchmark::DoNotOptimize(instances.data());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(SubmitBaseline)->Name("submit/baseline");

}  // namespace
}  // namespace engine
