/*
 * Measures how much time the main thread gives to a new wall, from adding its NavCut until the
 * navigation has nothing left to rebuild. Only the calls wrapped in the measuring lambda are added
 * up; the waiting between them is left out. The sum goes to the benchmark as manual time. Walls
 * are not removed, so the ground fills up as the iterations go on.
 */
#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "engine/frame/Clock.h"
#include "engine/nav/NavCut.h"
#include "engine/nav/Navigation.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"

namespace engine {
namespace {

// --- cut: what the main thread spends until a new wall stands in the ground of a 150 x 150 map with three graphs

constexpr float kMapSize = 150;
constexpr float kFrame = 1.0f / 60;

MeshData MakeField() {
    MeshData field;
    for (Vec2 corner : {Vec2(0, 0), Vec2(kMapSize, 0), Vec2(0, kMapSize), Vec2(kMapSize, kMapSize)}) {
        field.vertices.emplace_back().position = {corner.x, 0, corner.y};
    }
    // Two triangles over the four corners, split along the diagonal from corner 0 to corner 3.
    field.indices = {0, 2, 3, 0, 3, 1};
    return field;
}

void Cut(benchmark::State& state) {
    using Time = std::chrono::steady_clock;
    Clock clock;
    Navigation navigation;
    Scenes scenes;
    ObjectLoop loop;
    for (const char* name : {"Ground", "Plan", "Sky"}) navigation.AddGraph(name, MakeField());
    int walls = 0;
    for (auto _ : state) {
        Time::duration spent{};
        auto measure = [&](auto&& work) {
            auto begin = Time::now();
            work();
            spent += Time::now() - begin;
        };
        Node& wall = Node::Make("Wall");
        // Places the walls in rows of 48 with gaps of 3, from 3 to 144, so they stay inside the
        // map. Wall 50 stands at x = 9, z = 6. The 200 iterations reach only the fifth row, so no
        // place is used twice.
        wall.SetPosition({3 + walls % 48 * 3, 0, 3 + walls / 48 % 48 * 3});
        ++walls;
        // The wall is made and moved beforehand, so the cut is added where it belongs and only its
        // adding is timed.
        measure([&] { wall.Add<NavCut>(); });
        while (navigation.IsRebuilding()) {
            measure([&] { navigation.Update(kFrame, kFrame); });
            // Leaves the rebuild time to go on without the main thread, and is not counted.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        state.SetIterationTime(std::chrono::duration<double>(spent).count());
    }
    // Quits while the scenes, the navigation and the clock still exist.
    loop.Quit();
}
BENCHMARK(Cut)->Name("cut")->Iterations(200)->UseManualTime()->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
