/*
 * Runs the real game headless and measures two things about one large battle: how long a frame of
 * the host takes, and how many bytes a second a guest is sent. Battle is built on first use and
 * then shared, so each benchmark finds the armies as the earlier ones left them. The baseline of
 * the frame takes the recorded marches and walks them in a crowd of its own on the same mesh. The
 * wire benchmark connects a second session to the host within the same process and drives both
 * ends from one loop. The "fighting" counter tells how many units had a target at the end, so a
 * time from armies that never met can be told apart.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/Game.h"
#include "app/preload/BuiltInContentInstaller.h"
#include "core/scene/GameFacade.h"
#include "data/meta/objects/NetSpawnTemplates.h"
#include "data/schema/InfluenceData.h"
#include "engine/app/Engine.h"
#include "engine/base/Random.h"
#include "engine/nav/Navigation.h"
#include "engine/net/Net.h"
#include "engine/os/System.h"
#include "play/session/TalkBarSpawner.h"
#include "services/maps/DescFileIndex.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/terrain/TerrainService.h"
#include "world/units/OSO_CP_UnitAI.h"
#include "world/units/UnitPathMove_Cp.h"

namespace fg {
namespace {

// Both armies together; the constructor spawns them in pairs, half for each side.
constexpr int kUnits = 1000;
constexpr int kFrames = 120;  // in one measurement
constexpr float kFrame = 1 / 60.0f;
constexpr const char* kMap = "SingleMap_Defence_Lv9_v1";

// Keeps where a unit was spawned and where it was sent, so that the baseline can walk the same
// ways.
struct March {
    Vec3 from, to;
};

/// The real game on a large map: goblins from everywhere march to the home base, soldiers from everywhere towards a
/// portal, and they fight where they meet. Nobody dies, so that it stays as large as it was.
class Battle {
  public:
    // The first call loads the map and spawns the armies, which takes long, so callers ask for it
    // before their timed loop. Later calls return the same battle, which lives until the program
    // ends.
    static Battle& Get() {
        static Battle battle;
        return battle;
    }

    void RunFrame() { engine_.RunFrame(kFrame); }
    const std::vector<March>& Marches() const { return marches_; }
    // An entry may be empty, so the mind itself is tested before its target is read.
    long CountFighting() const {
        return std::count_if(minds_.begin(), minds_.end(),
                             [](const auto& mind) { return mind && mind->currentAttackTarget; });
    }

  private:
    // The engine and the game are members and therefore already exist when this body runs. The
    // order inside matters too: the map is installed before it is looked up, and the scene has to
    // be there before units can be placed in it.
    Battle() {
        BuiltInContentInstaller::InstallOne(kMap);
        TalkBarSpawner::isSilent = true;  // they would stop the game
        SceneSwitcher::Get().GoToGamePlay({.mapProject = DescFileIndex(SceneId::SINGLE_GAME_MAP).FindProject(kMap),
                                           .isFreshStart = true,
                                           .players = {AccountStore::Get().AsPlayer()}},
                                          true);
        // Entering the map goes on over several frames. The loop runs a frame before it first asks
        // whether the switcher is busy, and ends once the map can be used.
        do RunFrame();
        while (SceneSwitcher::Get().IsBusy());
        // Send and SomePlace both go through this pointer, so it is set before the first unit is
        // sent.
        objects_ = GameFacade::Find<OSOServices>();
        // Taking the front needs a map with at least one home base of the good side and, below,
        // one portal of the bad side.
        const Vec3 home = objects_->index.GetHomebases(InfluenceData::kGoodGuy).front()->Root().Position();
        const Vec3 portal = objects_->portals.GetPortals(InfluenceData::kBadGuy).front()->Root().Position();

        const char* goblins[] = {"Goblin_Infentry", "Goblin_Warrior", "Goblin_Bolt", "Goblin_Spear"};
        const char* soldiers[] = {"Infentry_Lv1", "Gunman_Lv1"};
        // Each round sends one goblin and one soldier. With 500 rounds that gives 125 units of
        // each of the four goblin kinds and 250 of each of the two soldier kinds.
        for (int i = 0; i < kUnits / 2; ++i) {
            Send(goblins[i % std::size(goblins)], InfluenceData::kBadGuy, home);
            // The soldiers' goal is the point halfway between home and portal, which lies on the
            // straight line between the two sides.
            Send(soldiers[i % std::size(soldiers)], InfluenceData::kGoodGuy, (home + portal) / 2.0f);
        }
        // About 300 frames, five seconds of game time, pass before anything is measured, so the
        // units are already under way.
        for (int i = 0; i < 5 / kFrame; ++i) RunFrame();
    }

    void Send(const char* metaID, const char* faction, Vec3 goal) {
        constexpr int kManyLives = 1'000'000;
        // The place is chosen for this goal, so each unit starts with a complete path to where it
        // is sent.
        const Vec3 place = SomePlace(goal);
        const OSOHost* unit = objects_->facade.SpawnOnServer(
            {.position = place,
             .metaID = metaID,
             .shili = faction,
             .ext = {.isHaveData = true,
                     .unitAIStrategy = MindType::Marching,
                     .unitAIAttackOrder = {.isHaveData = true, .isHaveFirstPRIPos = true, .firstPRIPos = goal}}});
        minds_.push_back(unit->TryGetComponent<Unit_AI_ShareData>());
        // Maximum and present life are both raised to a million, which keeps the two in step and
        // lets a unit take hits through all benchmarks without dying.
        for (const char* life : {"Property_MaxBlood", "Property_NowBlood"})
            const_cast<OSOHost*>(unit)->OwnProperties().GetOrCreate<ShareBB_Int>(life).SetValue(kManyLives);
        marches_.push_back({place, goal});
    }

    /// From where one can walk there.
    Vec3 SomePlace(Vec3 goal) {
        // Tries random places until one passes both tests. There is no limit on the tries, so the
        // goal must be one that can be reached on foot.
        while (true) {
            // The size of the grid is used directly as a range of world positions, from 0 to size
            // in x and z.
            const Vec2 size(objects_->terrain.Grid().Size());
            const Vec3 place(Random::Get().Range(0, size.x), 0, Random::Get().Range(0, size.y));
            Navigation& navigation = Navigation::Get();
            // This test comes first, so that a path is searched only from places where a unit can
            // stand.
            if (!navigation.IsWalkable(place, PathfindingSetup::kGround)) continue;
            // A path may also end short of the goal; only a complete one counts.
            if (navigation.FindPath(place, goal, PathfindingSetup::kGround).IsComplete()) return place;
        }
    }

    // Members are built from top to bottom and destroyed in reverse, so the engine is there before
    // the game and outlives it. Its data goes to a folder under the system's temporary directory.
    Engine engine_{{.isHeadless = true,
                    .dataFolder = std::filesystem::temp_directory_path() / "farrowgate_bench",
                    .language = "en",
                    .seed = 1,
                    .isFast = true}};
    Game game_;
    OSOServices* objects_ = nullptr;
    std::vector<March> marches_;
    // Holds one entry for each unit sent, in the same order as marches_.
    std::vector<Ref<Unit_AI_ShareData>> minds_;
};

// --- battle: a whole frame of the host with 1,000 units that march, think, look for enemies and fight, against a step
// of as many bare walkers on the same land

void WholeBattle(benchmark::State& state) {
    Battle& battle = Battle::Get();
    for (auto _ : state) battle.RunFrame();
    state.counters["fighting"] = static_cast<double>(battle.CountFighting());
}
// The count is fixed because each iteration moves the shared battle on: 120 frames are two seconds
// of game time, however fast the machine is.
BENCHMARK(WholeBattle)->Name("battle")->Iterations(kFrames)->Unit(benchmark::kMicrosecond);

// All routes are planned before the timed loop, so only the steps of the walkers are measured.
void BattleBaseline(benchmark::State& state) {
    const std::vector<March>& marches = Battle::Get().Marches();
    // The mesh belongs to the loaded map, so Battle::Get in the line above has to come first.
    const NavMesh& land = *Navigation::Get().FindMesh(PathfindingSetup::kGround);
    NavCrowd crowd;
    NavSearch search;
    for (const March& march : marches) {
        // Walkers are added in the order of the marches, and the planning loop below relies on
        // that: it uses a walker's number as the index of its march.
        const int walker = crowd.Add({.maxSpeed = 1.5f, .radius = 0.55f}, &land, {march.from.x, march.from.z});
        crowd.Go(walker, {march.to.x, march.to.z});
    }
    std::vector<int> waiting;
    // Each round collects the walkers that still wish for a route, plans one for each and hands it
    // back with the walker's current ticket. A round without wishes ends the planning.
    do {
        waiting.clear();
        crowd.CollectWishes(waiting);
        for (int walker : waiting) {
            NavRoute route;
            search.FindPath(land, marches[walker].from, marches[walker].to, &route);
            crowd.SetRoute(walker, crowd.At(walker).ticket, std::move(route));
        }
    } while (!waiting.empty());
    for (auto _ : state) crowd.Step(kFrame);
}
BENCHMARK(BattleBaseline)->Name("battle/baseline")->Iterations(kFrames)->Unit(benchmark::kMicrosecond);

// --- wire: the bytes a second that one guest gets of the same battle, against what a slow line has for them

/// Hears all that a guest's game does, and has no map of its own.
class Listener : public Trackable {
  public:
    // Goes through a whole join: the host opens a port, the guest connects, knocks, is admitted
    // and reports ready. Host and guest share one thread, so each wait has to run frames for both,
    // or neither end would get on.
    explicit Listener(Battle& battle) {
        // The guest connects to the port that comes back from the call, not to the number that was
        // asked for.
        const uint16_t port = Net::Get().OpenToOthers(47'700).value_or(0);
        // Answers each request for a node with null and ignores each return, so the guest builds
        // no second set of units beside those of the host.
        guest_.SetPool([](auto&&...) { return nullptr; }, [](Node&) {});
        guest_.SetTemplates(NetSpawnTemplates());
        guest_.StartClient("127.0.0.1", port);
        while (!guest_.IsConnected()) RunFrame(battle);
        // The question and its handler are in place before the guest sends its Knock, so the host
        // can answer it by admitting the guest.
        Net::Get().SetDoorQuestion<Knock>();
        Net::Get().HandleOnServer<Knock>(this, [](NetConnection& guest, const Knock&) { Net::Get().Admit(guest); });
        guest_.SendToServer(Knock{});
        // The wait below looks at the host's side. It checks that there is a remote client before
        // it reads the last connection, which is the one that has just joined.
        guest_.SetReady();
        while (!Net::Get().HasRemoteClients() || !Net::Get().Connections().back()->IsReady()) RunFrame(battle);
        for (int i = 0; i < 1 / kFrame; ++i) RunFrame(battle);  // all that stands there has come
    }

    // One frame for both ends: the host goes first, then the guest takes in what has arrived and
    // sends its own messages.
    void RunFrame(Battle& battle) {
        battle.RunFrame();
        guest_.Receive();
        guest_.Send();
    }

  private:
    struct Knock {};

    // Reads the settings of the running engine, which must therefore exist already; the
    // constructor's Battle parameter sees to that.
    NetSession guest_{{.protocol = Engine::Get().Settings().title + " " + GameVersion()}};
};

void Wire(benchmark::State& state) {
    Battle& battle = Battle::Get();
    Listener listener(battle);
    // Read after the listener has joined and let a second pass, so the burst of messages on
    // joining is left out.
    const uint64_t before = Net::Get().BytesSent();
    for (auto _ : state) listener.RunFrame(battle);
    // This is game time, not time on the clock: 600 iterations of 1/60 s make 10 seconds, by which
    // the bytes are divided.
    const auto seconds = static_cast<double>(state.iterations()) * kFrame;
    state.counters["bytes"] = static_cast<double>(Net::Get().BytesSent() - before) / seconds;
    state.counters["fighting"] = static_cast<double>(battle.CountFighting());
}
BENCHMARK(Wire)->Name("wire")->Iterations(5 * kFrames);

// There is nothing to time here. The benchmark only reports a fixed 50,000 bytes a second under
// the same counter name as "wire", so the two can be set side by side, and one iteration is
// enough.
void WireBaseline(benchmark::State& state) {
    constexpr double kLine = 50'000;
    for (auto _ : state) benchmark::ClobberMemory();
    state.counters["bytes"] = kLine;
}
BENCHMARK(WireBaseline)->Name("wire/baseline")->Iterations(1);

}  // namespace
}  // namespace fg
