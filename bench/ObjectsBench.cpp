/*
 * Times three basic jobs of the object system, each against hand-written code for the same work:
 * updating 10,000 components, running 10,000 tweens, and building 1,000 copies of a tree from a
 * template. BenchWorld holds the parts that nodes need and is made anew for each benchmark that
 * uses one. The template text is a member that the benchmark fills in before it asks for the first
 * copy.
 */
#include <benchmark/benchmark.h>

#include "engine/frame/Clock.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"
#include "engine/tween/Tween.h"

namespace engine {
namespace {

constexpr int kMany = 10'000;

struct BenchWorld {
    Clock clock;
    // Reads the text member only when a template is asked for. It may therefore be declared
    // further down and set later, but it has to be set before the first Instantiate.
    Templates templates{[this](const std::string&) { return std::optional(text); }};
    Scenes scenes;
    Tweens tweens;
    ObjectLoop loop;
    std::string text;
    // Runs before any member is destroyed, so the objects quit while the parts they use still
    // exist.
    ~BenchWorld() { loop.Quit(); }
};

// --- ticks: 10,000 component updates against as many plain virtual calls

class Ticker : public Component {
  public:
    void OnUpdate() override { ++count; }
    int count = 0;
};

struct PlainObject {
    virtual ~PlainObject() = default;
    virtual void Update() = 0;
};

template <int kStep>  // two of them, or the compiler guesses the only one and makes no virtual calls
struct PlainTicker : PlainObject {
    void Update() override { count += kStep; }
    int count = 0;
};

void Ticks(benchmark::State& state) {
    BenchWorld world;
    for (int i = 0; i < kMany; ++i) Node::Make("n").Add<Ticker>();
    for (auto _ : state) world.loop.RunUpdates();
}
BENCHMARK(Ticks)->Name("ticks");

void TicksBaseline(benchmark::State& state) {
    std::vector<std::unique_ptr<PlainObject>> tickers;
    for (int i = 0; i < kMany; ++i) tickers.push_back(std::make_unique<PlainTicker<1>>());
    // One object of the other type joins the 10,000, so the loop makes 10,001 calls.
    tickers.push_back(std::make_unique<PlainTicker<2>>());
    for (auto _ : state) {
        for (auto& ticker : tickers) ticker->Update();
    }
}
BENCHMARK(TicksBaseline)->Name("ticks/baseline");

// --- tweens: 10,000 running ones against a bare loop that interpolates 10,000 vectors

void RunningTweens(benchmark::State& state) {
    BenchWorld world;
    // The tweens last a million seconds, and a pass moves the clock by 0.01. It would take a
    // hundred million passes to finish them, so all of them keep running.
    for (int i = 0; i < kMany; ++i) Tweens::Move(Node::Make("n"), Vec3(1, 2, 3), 1e6f).SetEase(Ease::OutQuad);
    for (auto _ : state) {
        // The clock goes first, so that the tweens see new time on each pass.
        world.clock.Advance(0.01f);
        world.tweens.Update();
    }
}
BENCHMARK(RunningTweens)->Name("tweens");

void TweensBaseline(benchmark::State& state) {
    struct Track {
        Vec3 from, to, value;
        float elapsed, duration;
    };
    // Same way and duration as the tweens above.
    std::vector<Track> tracks(kMany, {Vec3(0), Vec3(1, 2, 3), Vec3(0), 0, 1e6f});
    for (auto _ : state) {
        for (Track& track : tracks) {
            track.elapsed += 0.01f;
            float t = std::min(track.elapsed / track.duration, 1.0f);
            // The OutQuad curve written out: fast at first, slow at the end. Half of the time
            // gives 1 - 0.5 * 0.5 = 0.75 of the way.
            t = 1 - (1 - t) * (1 - t);
            track.value = track.from + (track.to - track.from) * t;
        }
        // Makes the compiler write the values out, although nobody reads them.
        benchmark::ClobberMemory();
    }
}
BENCHMARK(TweensBaseline)->Name("tweens/baseline");

// --- instantiate: 1,000 copies of a 20-node template against building the same trees by hand

constexpr int kCopies = 1'000;

class Plate : public Component {
  public:
    // Connects the names in a template to the members. The text below uses title, order and size;
    // tint is not named there and keeps its default.
    static void DescribeFields(Fields& fields) {
        fields.Add("title", &Plate::title);
        fields.Add("size", &Plate::size);
        fields.Add("tint", &Plate::tint);
        fields.Add("order", &Plate::order);
    }
    std::string title;
    Vec2 size{0};
    Color tint;
    int order = 0;
};
// Makes the component known, so that the line "+ Plate" in a template can create one.
REGISTER_COMPONENT(Plate);

void InstantiateCopies(benchmark::State& state) {
    BenchWorld world;
    // The depth of a line decides where it belongs: children stand four spaces in, and their
    // components eight. The root and 19 children make the 20 nodes.
    world.text = "Root\n    + Plate title=root order=3 size=(4, 5)\n";
    for (int i = 0; i < 19; ++i) {
        world.text += fmt::format("    Child{} position=(1, 2, 3)\n        + Plate title=child size=(4, 5)\n", i);
    }
    for (auto _ : state) {
        for (int i = 0; i < kCopies; ++i) Instantiate("plates")->Destroy();
        // Destroy is part of the measured time, but the clean-up of the 20,000 nodes is not. It
        // still has to happen on each pass, or they would pile up.
        state.PauseTiming();
        world.loop.RunDestruction();
        state.ResumeTiming();
    }
}
BENCHMARK(InstantiateCopies)->Name("instantiate")->Unit(benchmark::kMicrosecond);

// Builds the same tree with the same values in code. The children's order is left at 0, just as
// the template leaves it.
void InstantiateBaseline(benchmark::State& state) {
    BenchWorld world;
    for (auto _ : state) {
        for (int i = 0; i < kCopies; ++i) {
            Node& root = Node::Make("Root");
            Plate& plate = root.Add<Plate>();
            plate.title = "root";
            plate.order = 3;
            plate.size = {4, 5};
            for (int child = 0; child < 19; ++child) {
                Node& node = Node::Make("Child" + std::to_string(child), &root);
                node.SetLocalPosition({1, 2, 3});
                Plate& childPlate = node.Add<Plate>();
                childPlate.title = "child";
                childPlate.size = {4, 5};
            }
            root.Destroy();
        }
        // Leaves out the same clean-up as the benchmark above, so that the two times cover the
        // same work.
        state.PauseTiming();
        world.loop.RunDestruction();
        state.ResumeTiming();
    }
}
BENCHMARK(InstantiateBaseline)->Name("instantiate/baseline")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
