#include <benchmark/benchmark.h>

#include "engine/base/Random.h"
#include "engine/files/Assets.h"
#include "engine/frame/Clock.h"
#include "engine/frame/Routine.h"
#include "engine/graphics/Window.h"
#include "engine/model/Models.h"
#include "engine/nav/Navigation.h"
#include "engine/net/NetSession.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/passes/SunShadow.h"
#include "world/map/MapGenerator.h"
#include "world/terrain/MapPhysicsBlocks.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

constexpr MapPlan kPlan{MapMode::Defence, 150, 1};
constexpr float kFullView = 38;  // the editor's, from above the middle of the map

/// What a map needs around it, with a camera that sees as much of it as the game ever does.
struct MapStage {
    Window window{{.title = "bench", .size = {1280, 720}, .isHeadless = true}};
    Renderer renderer;
    Clock clock;
    Random random{1};
    Scenes scenes;
    Routines routines;
    Physics physics;
    Navigation navigation;
    NetSession net;
    Models models{[](const std::string& name) { return Assets::Read("models/" + name + ".txt"); }};
    ObjectLoop loop;
    Camera& camera = Node::Make("Main Camera").Add<Camera>();
    Ref<Node> root;
    std::unique_ptr<TerrainService> terrain;

    MapStage() {
        camera.SetSize(kFullView);
        camera.GetNode().SetLocalEuler({50, 45, 0});
        camera.GetNode().SetPosition(Vec3(75, 0, 75) - camera.GetNode().Forward() * 60.0f);
    }
    ~MapStage() {
        terrain.reset();
        loop.Quit();
    }

    void Enter(bool isInstanced) {
        terrain.reset();
        if (root) root->DestroyNow();
        root = &Node::Make("Terrain");
        TerrainSettings settings{.look = {kPlan.mode, isInstanced}, .size = IVec2(kPlan.size)};
        terrain = std::make_unique<TerrainService>(settings, *root, net);
        MapGenerator::Generate(kPlan, terrain->Grid());
        terrain->Show();
        terrain->Tick();
    }
    void RunRoutines() {
        for (int i = 0; i < 5; ++i) {
            clock.Advance(0.02f);
            routines.Update();
        }
    }
};

// --- terrain/enter: all work of entering the largest map: tiles, looks, meshes, physics and the graphs

void Enter(benchmark::State& state) {
    MapStage stage;
    stage.Enter(state.range(0) != 0);  // models are read once in a run of the program
    for (auto _ : state) {
        stage.Enter(state.range(0) != 0);
        StartRoutine(stage.root.Get(), MapPhysicsBlocks::Build(stage.terrain->Grid(), *stage.root));
        StartRoutine(stage.root.Get(), PathfindingSetup::Run(stage.terrain->Grid()));
        stage.RunRoutines();
    }
}
BENCHMARK(Enter)->Name("terrain/enter")->ArgName("instanced")->Arg(1)->Arg(0)->Unit(benchmark::kMillisecond);

// --- terrain/frame: what the processor does for a picture of the full view, and how many draw calls it takes

void Frame(benchmark::State& state) {
    MapStage stage;
    stage.Enter(state.range(0) != 0);
    std::vector<MeshBatches::Visible> shown, casters;
    std::vector<ModelInstance> instances, shadows;
    View sun;
    SunShadow::Fit(stage.camera.GetView(), stage.renderer.light.toSun, 2048, sun);
    for (auto _ : state) {
        stage.renderer.BeginFrame();
        stage.terrain->Tick();
        MeshBatches& meshes = stage.renderer.Meshes();
        meshes.Update();
        meshes.Collect(sun, {.onlyShadowCasters = true}, casters, shadows);
        meshes.Collect(stage.camera.GetView(), {}, shown, instances);
        benchmark::DoNotOptimize(instances.data());
    }
    size_t triangles = 0;
    for (const auto* list : {&shown, &casters}) {
        for (const MeshBatches::Visible& visible : *list)
            triangles += visible.count * visible.batch->mesh->Data().indices.size() / 3;
    }
    state.counters["draws"] = static_cast<double>(shown.size() + casters.size());
    state.counters["triangles"] = static_cast<double>(triangles);
}
BENCHMARK(Frame)->Name("terrain/frame")->ArgName("instanced")->Arg(1)->Arg(0)->Unit(benchmark::kMillisecond);

// --- terrain/stroke: a brush of 15 x 15 tiles turns land into hills and water, and back, in the middle of the map

void Stroke(benchmark::State& state) {
    MapStage stage;
    stage.Enter(state.range(0) != 0);
    int kind = 0;
    for (auto _ : state) {
        ++kind;
        for (int i = 0; i < 25; ++i) {
            IVec2 block(22 + i % 5, 22 + i / 5);
            int ground = kind % 3 == 1 ? BottomLogic::kWater : BottomLogic::kLand;
            int top = kind % 3 == 2 ? TopLogic::kHill : TopLogic::kNothing;
            stage.terrain->Blocks().CopyBottomToBlock(block, {ground, BottomDisplay::kUndecided});
            stage.terrain->Blocks().CopyTopToBlock(block, {top, TopDisplay::kUndecided});
        }
        stage.terrain->ApplyEdits();
        stage.renderer.BeginFrame();
        stage.terrain->Tick();
    }
}
BENCHMARK(Stroke)->Name("terrain/stroke")->ArgName("instanced")->Arg(1)->Arg(0)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace fg
