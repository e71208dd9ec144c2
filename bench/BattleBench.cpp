#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/Game.h"
#include "app/preload/BuiltInContentInstaller.h"
#include "core/scene/GameFacade.h"
#include "data/schema/InfluenceData.h"
#include "engine/app/Engine.h"
#include "engine/base/Random.h"
#include "engine/nav/Navigation.h"
#include "services/maps/DescFileIndex.h"
#include "world/map/PathfindingSetup.h"
#include "world/map/TerrainService.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/units/OSO_CP_UnitAI.h"
#include "world/units/UnitPathMove_Cp.h"

namespace fg {
namespace {

constexpr int kUnits = 1000;
constexpr int kFrames = 120;  // in one measurement
constexpr float kFrame = 1 / 60.0f;
constexpr const char* kMap = "SingleMap_Defence_Lv9_v1";

struct March {
    Vec3 from, to;
};

/// The real game on a large map: goblins from everywhere march to the home base, soldiers from everywhere towards a
/// portal, and they fight where they meet. Nobody dies, so that it stays as large as it was.
class Battle {
  public:
    static Battle& Get() {
        static Battle battle;
        return battle;
    }

    void RunFrame() { engine_.RunFrame(kFrame); }
    const std::vector<March>& Marches() const { return marches_; }
    long CountFighting() const {
        return std::count_if(minds_.begin(), minds_.end(),
                             [](const auto& mind) { return mind && mind->currentAttackTarget; });
    }

  private:
    Battle() {
        BuiltInContentInstaller::InstallOne(kMap);
        SceneSwitcher::Get().GoToGamePlay({.mapProject = DescFileIndex(SceneId::SINGLE_GAME_MAP).FindProject(kMap),
                                           .isFreshStart = true,
                                           .players = {AccountStore::Get().AsPlayer()}},
                                          true);
        do RunFrame();
        while (SceneSwitcher::Get().IsBusy());
        objects_ = GameFacade::Find<OSOServices>();
        const Vec3 home = objects_->index.GetHomebases(InfluenceData::kGoodGuy).front()->Root().Position();
        const Vec3 portal = objects_->portals.GetPortals(InfluenceData::kBadGuy).front()->Root().Position();

        const char* goblins[] = {"Goblin_Infentry", "Goblin_Warrior", "Goblin_Bolt", "Goblin_Spear"};
        const char* soldiers[] = {"Infentry_Lv1", "Gunman_Lv1"};
        for (int i = 0; i < kUnits / 2; ++i) {
            Send(goblins[i % std::size(goblins)], InfluenceData::kBadGuy, home);
            Send(soldiers[i % std::size(soldiers)], InfluenceData::kGoodGuy, (home + portal) / 2.0f);
        }
        for (int i = 0; i < 5 / kFrame; ++i) RunFrame();
    }

    void Send(const char* metaID, const char* faction, Vec3 goal) {
        constexpr int kManyLives = 1'000'000;
        const Vec3 place = SomePlace(goal);
        const OSOHost* unit = objects_->facade.SpawnOnServer(
            {.position = place,
             .metaID = metaID,
             .shili = faction,
             .ext = {.isHaveData = true,
                     .unitAIStrategy = static_cast<int>(MindType::Marching),
                     .unitAIAttackOrder = {.isHaveData = true, .isHaveFirstPRIPos = true, .firstPRIPos = goal}}});
        minds_.push_back(unit->TryGetComponent<Unit_AI_ShareData>());
        for (const char* life : {"Property_MaxBlood", "Property_NowBlood"})
            const_cast<OSOHost*>(unit)->OwnProperties().GetOrCreate<ShareBB_Int>(life).SetValue(kManyLives);
        marches_.push_back({place, goal});
    }

    /// From where one can walk there.
    Vec3 SomePlace(Vec3 goal) {
        while (true) {
            const Vec2 size(objects_->terrain.Grid().Size());
            const Vec3 place(Random::Get().Range(0, size.x), 0, Random::Get().Range(0, size.y));
            Navigation& navigation = Navigation::Get();
            if (!navigation.IsWalkable(place, PathfindingSetup::kGround)) continue;
            if (navigation.FindPath(place, goal, PathfindingSetup::kGround).IsComplete()) return place;
        }
    }

    Engine engine_{{.isHeadless = true,
                    .dataFolder = std::filesystem::temp_directory_path() / "farrowgate_bench",
                    .language = "en",
                    .seed = 1,
                    .isFast = true}};
    Game game_;
    OSOServices* objects_ = nullptr;
    std::vector<March> marches_;
    std::vector<Ref<Unit_AI_ShareData>> minds_;
};

// --- battle: a whole frame of the host with 1,000 units that march, think, look for enemies and fight, against a step
// of as many bare walkers on the same land

void WholeBattle(benchmark::State& state) {
    Battle& battle = Battle::Get();
    for (auto _ : state) battle.RunFrame();
    state.counters["fighting"] = static_cast<double>(battle.CountFighting());
}
BENCHMARK(WholeBattle)->Name("battle")->Iterations(kFrames)->Unit(benchmark::kMicrosecond);

void BattleBaseline(benchmark::State& state) {
    const std::vector<March>& marches = Battle::Get().Marches();
    const NavMesh& land = *Navigation::Get().FindMesh(PathfindingSetup::kGround);
    NavCrowd crowd;
    NavSearch search;
    for (const March& march : marches) {
        const int walker = crowd.Add({.maxSpeed = 1.5f, .radius = 0.55f}, &land, {march.from.x, march.from.z});
        crowd.Go(walker, {march.to.x, march.to.z});
    }
    std::vector<int> waiting;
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

}  // namespace
}  // namespace fg
