/*
 * Times three kinds of work with models: a frame of 2,000 animated units, reading a tower from its
 * text, and painting a portrait of it. All three get their model texts through ReadModel. They
 * have no baselines, so each time stands for itself.
 */
#include <benchmark/benchmark.h>

#include "engine/files/Assets.h"
#include "engine/frame/Clock.h"
#include "engine/model/Animator.h"
#include "engine/model/ModelPainter.h"
#include "engine/model/ModelView.h"
#include "engine/model/Models.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"

namespace engine {
namespace {

// Turns a name into a path: "Goblin_Skinny" is read from models/Goblin_Skinny.txt.
std::optional<std::string> ReadModel(const std::string& name) {
    return Assets::Read("models/" + name + ".txt");
}

/// A frame of 2,000 goblins that walk, without the drawing.
void Animators(benchmark::State& state) {
    Clock clock;
    // Knows no templates at all, as the nodes here are put together by hand.
    Templates templates{[](const std::string&) { return std::nullopt; }};
    Scenes scenes;
    ObjectLoop loop;
    Models models{ReadModel};
    for (int i = 0; i < 2000; ++i) {
        Node& node = Node::Make("Goblin");
        // The model is set before the animator is added and told to play, so the movement finds
        // the parts it is to move.
        node.Add<ModelView>().SetModel("Goblin_Skinny");
        node.Add<Animator>().Play("Move");
    }
    for (auto _ : state) {
        // Time moves on first, so that the updates see the new frame. Starts run before updates,
        // as in a frame of the game; after the first pass no new components are waiting for
        // theirs.
        clock.Advance(1 / 60.0f);
        loop.RunStarts();
        loop.RunUpdates();
    }
    // Ends the objects while the models and scenes they use still exist.
    loop.Quit();
}
BENCHMARK(Animators)->Name("animators of 2,000 units")->Unit(benchmark::kMicrosecond);

void Reading(benchmark::State& state) {
    ModelReader reader(ReadModel);
    for (auto _ : state) benchmark::DoNotOptimize(reader.Read("Tower_Archer_Lv1"));
}
BENCHMARK(Reading)->Name("reading a tower")->Unit(benchmark::kMillisecond);

void Portraits(benchmark::State& state) {
    // Read once ahead of the loop, so only the painting is timed.
    ModelData model = ModelReader(ReadModel).Read("Tower_Archer_Lv1");
    PortraitSettings settings;
    settings.pixels = IVec2(128);
    for (auto _ : state) benchmark::DoNotOptimize(PaintPortrait(model, settings));
}
BENCHMARK(Portraits)->Name("painting a tower for a button")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
