/*
 * Times 10,000 blasts of radius 3 among 1,000 goblins. HitsWorld puts together the parts of the
 * game that a host needs, spawns the goblins and picks the blast places from a seeded generator,
 * so both benchmarks meet the same world. The game's way finds targets with TargetQuery and passes
 * them a HitInfo. The baseline asks Physics for the same circles and takes one life from a plain
 * number found through a hash map.
 */
#include <benchmark/benchmark.h>

#include "core/scene/GameFacade.h"
#include "data/meta/objects/ObjectTemplates.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/base/Random.h"
#include "engine/files/AssetNames.h"
#include "engine/files/Assets.h"
#include "engine/frame/Clock.h"
#include "engine/frame/Delays.h"
#include "engine/frame/Routine.h"
#include "engine/model/Models.h"
#include "engine/net/NetSession.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"
#include "engine/physics/Physics.h"
#include "engine/tween/Tween.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

constexpr int kObjects = 1'000, kHits = 10'000;
// The life is so large that units outlast the run: by area alone, a unit is hit about a dozen
// times in one pass of 10,000 blasts, for one damage each.
constexpr int kMapSize = 150, kLife = 1'000'000'000;
constexpr float kRadius = 3;

// The order of the members is needed: the services at the end take the root, the terrain, the
// properties and the session by reference, and the root node needs the scenes above it.
struct HitsWorld {
    Clock clock;
    Random random{1};
    Delays delays;
    Tweens tweens;
    // The list of template names is made once and kept in the lambda. A name that is not in it
    // yields no text.
    Templates templates{[names = AssetNames("templates", "*.txt")](const std::string& name) {
        const std::string* path = names.Find(name);
        return path ? Assets::Read(*path) : std::nullopt;
    }};
    Scenes scenes;
    Routines routines;
    Physics physics;
    ObjectLoop loop;
    Models models{[](const std::string& name) {
        // Every model other than the palette is the same white box, so no model file is read.
        return std::optional<std::string>(name == "palette" ? "" : "Box size=1 color=#ffffff");
    }};
    ActorConfigTable tables;
    NetSession net;
    Node& root = Node::Make("OSO");
    TerrainService terrain{{.size = IVec2(kMapSize), .isPlayed = true}, root, net};
    OSOPropertyReader properties;
    OSOServices objects{root, terrain, properties, net};
    std::vector<Vec3> places;

    // The templates are added and the host is started before the first spawn, which needs both.
    HitsWorld() {
        AddObjectTemplates();
        net.StartHost();
        terrain.Grid().FillWithLand(IVec2(kMapSize));
        // Set ahead of the spawning, so that the goblins begin with it; the check at the end of
        // Hits takes kLife for a life that nobody has touched.
        properties.globalTable.GetOrCreate<ShareBB_Int>("Property_MaxBlood").SetValue(kLife);
        for (int i = 0; i < kObjects; ++i)
            objects.facade.SpawnOnServer({.position = Anywhere(), .metaID = "Goblin_Infentry", .shili = "Raiders"});
        objects.hosts.BroadcastGameStarted();
        // Chosen here, so that drawing random numbers is no part of the measured time.
        for (int i = 0; i < kHits; ++i) places.push_back(Anywhere());
    }
    ~HitsWorld() { loop.Quit(); }
    // Stays one unit away from the edges of the map.
    Vec3 Anywhere() { return {random.Range(1.0f, kMapSize - 1.0f), 0, random.Range(1.0f, kMapSize - 1.0f)}; }
};

// --- hits: 10,000 blasts among 1,000 objects, against the same circles and subtractions on plain records

void Hits(benchmark::State& state) {
    HitsWorld world;
    const HitInfo hit{.damage = 1, .attackerInfluenceID = "Defenders"};
    for (auto _ : state) {
        for (const Vec3 place : world.places) {
            TargetList targets;
            // Anybody lets the query take units of any side, as the baseline does, which knows no
            // sides.
            TargetQuery::InCircle(place, kRadius, {.relation = TargetFilter::Relation::Anybody}, targets);
            TargetQuery::HitAll(targets, hit);
        }
    }
    // Takes the first unit as a sample. Its life must have gone down but not run out; otherwise
    // the blasts did not do the work that was to be timed, and an error is reported instead.
    const int left = world.objects.hosts.All().front()->Target()->Blood()->NowBlood();
    if (left <= 0 || left == kLife) state.SkipWithError("nobody was hurt, or somebody died");
}
BENCHMARK(Hits)->Name("hits");

void HitsBaseline(benchmark::State& state) {
    HitsWorld world;
    std::vector<int> lives(kObjects, kLife);
    std::unordered_map<const Collider*, int*> owners;
    // Ties each root collider to its own number in lives. The map holds pointers into the vector,
    // so lives must not grow from here on.
    for (size_t i = 0; i < lives.size(); ++i) owners[world.objects.hosts.All()[i]->Root().Get<Collider>()] = &lives[i];
    for (auto _ : state) {
        for (const Vec3 place : world.places) {
            ColliderList met;
            world.physics.OverlapCircle(place, kRadius, Layers::kAll, met);
            // The look-up is not tested, so each collider that a circle meets has to be the root
            // collider of one of the hosts.
            for (const Collider* collider : met) --*owners.find(collider)->second;
        }
        benchmark::DoNotOptimize(lives.data());
    }
}
BENCHMARK(HitsBaseline)->Name("hits/baseline");

}  // namespace
}  // namespace fg
