/*
 * Times one step of 1,000 agents in the engine's NavCrowd and in Detour's dtCrowd. Both walk the
 * same marches over the same flat land with holes in it, with equal speed, acceleration and
 * radius. Each benchmark sees to the routes ahead of its timed loop, so that the loop holds
 * nothing but steps.
 */
#include <DetourCrowd.h>
#include <benchmark/benchmark.h>

#include "engine/base/Random.h"
#include "engine/nav/Navigation.h"

namespace engine {
namespace {

// --- crowd: a step of 1,000 units that cross each other's ways, against Detour's own crowd

constexpr int kUnits = 1000;
// At 1/60 s a step this is about 3.3 seconds, in which a unit of speed 3 gets about 10 units far.
// The shortest march is 33 long, so the units are still walking when the measurement ends.
constexpr int kSteps = 200;
constexpr float kFrame = 1.0f / 60;
constexpr float kSpeed = 3, kAcceleration = 20, kRadius = 0.6f;
constexpr int kMapSize = 150;

struct March {
    Vec2 start, goal;
};

/// A block of units of which each quarter wants to get to another side of the map.
std::vector<March> MakeMarches() {
    std::vector<March> marches;
    for (int i = 0; i < kUnits; ++i) {
        // A block 32 wide with gaps of 2, from 43 to 105 both ways. Unit 33 has column 1 and row 1
        // and starts at (45, 45).
        Vec2 start = Vec2(43, 43) + Vec2(i % 32, i / 32) * 2.0f;
        // Each goal keeps one coordinate of the start, so a unit wants to go straight left, right,
        // down or up.
        const Vec2 goals[] = {{10, start.y}, {140, start.y}, {start.x, 10}, {start.x, 140}};
        // Neighbours get different goals: units 0, 1, 2 and 3 take goals 0, 3, 2 and 1, and each
        // row is shifted by one. This is what makes the ways cross.
        marches.push_back({start, goals[(i * 7 + i / 32) % 4]});
    }
    return marches;
}

/// Land with trees all over it.
MeshData MakeLand() {
    // The fixed seed gives both benchmarks the same trees.
    Random random(3);
    MeshData land;
    // Adds a rectangle one tile deep from x to end, with four vertices of its own.
    auto addStrip = [&](int x, int end, int z) {
        auto base = static_cast<uint32_t>(land.vertices.size());
        for (Vec2 corner : {Vec2(x, z), Vec2(end, z), Vec2(x, z + 1), Vec2(end, z + 1)}) {
            land.vertices.emplace_back().position = {corner.x, 0, corner.y};
        }
        // The corners are numbered from 0 within the strip, so the count of earlier vertices is
        // added: with base 8 the triangles are 8, 10, 11 and 8, 11, 9.
        for (uint32_t index : {0, 2, 3, 0, 3, 1}) land.indices.push_back(base + index);
    };
    for (int z = 0; z < kMapSize; ++z) {
        int start = 0;
        for (int x = 0; x <= kMapSize; ++x) {
            // The column past the edge counts as a tree, which closes the last strip of the row.
            // It is tested first, so no random number is drawn for it.
            bool isTree = x == kMapSize || random.Index(200) == 0;
            if (!isTree) continue;
            // Skips the empty gap between trees that touch. With trees at 40 and 41 the row gets
            // the strips 0 to 40 and 42 to 150.
            if (x > start) addStrip(start, x, z);
            start = x + 1;
        }
    }
    return land;
}

// The mesh is found inside the given navigation, which must outlive the use of the reference.
const NavMesh& Land(Navigation& navigation) {
    navigation.AddGraph("Land", MakeLand());
    return *navigation.FindMesh("Land");
}

void Crowd(benchmark::State& state) {
    Navigation navigation(Navigation::Answers::NextUpdate);
    const NavMesh& mesh = Land(navigation);
    NavCrowd& crowd = navigation.Crowd();
    for (const March& march : MakeMarches()) {
        NavAgentSettings settings;
        settings.maxSpeed = kSpeed;
        settings.acceleration = kAcceleration;
        settings.radius = kRadius;
        crowd.Go(crowd.Add(settings, &mesh, march.start), march.goal);
    }
    // Makes 20 calls, one for each 50 units, with no time passing.
    for (int i = 0; i < kUnits; i += 50) navigation.Update(0, 0);  // plans routes, some at a time
    for (auto _ : state) crowd.Step(kFrame);
}
BENCHMARK(Crowd)->Name("crowd")->Iterations(kSteps)->Unit(benchmark::kMicrosecond);

void CrowdBaseline(benchmark::State& state) {
    Navigation navigation;
    const NavMesh& mesh = Land(navigation);
    // Detour allocates the crowd itself, so it must be freed by its own function and not by
    // delete.
    std::unique_ptr<dtCrowd, void (*)(dtCrowd*)> crowd(dtAllocCrowd(), dtFreeCrowd);
    crowd->init(kUnits, kRadius, const_cast<dtNavMesh*>(&mesh.Detour()));
    dtCrowdAgentParams params{};
    params.radius = kRadius;
    params.height = 1;
    params.maxAcceleration = kAcceleration;
    params.maxSpeed = kSpeed;
    // Both ranges grow with the radius: 0.6 gives 7.2 here and 18 for the path optimization.
    params.collisionQueryRange = kRadius * 12;
    params.pathOptimizationRange = kRadius * 30;
    params.updateFlags = DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OBSTACLE_AVOIDANCE | DT_CROWD_SEPARATION |
                         DT_CROWD_OPTIMIZE_VIS | DT_CROWD_OPTIMIZE_TOPO;
    params.separationWeight = 2;

    dtNavMeshQuery& query = const_cast<dtNavMeshQuery&>(*crowd->getNavMeshQuery());
    for (const March& march : MakeMarches()) {
        Vec3 start(march.start.x, mesh.Height(), march.start.y), goal(march.goal.x, mesh.Height(), march.goal.y);
        // The search box reaches 2 units sideways and 1 up and down from the goal. A goal that
        // falls into a tree's hole is so moved to the nearest land.
        Vec3 reach(2, 1, 2), nearest(0);
        dtPolyRef polygon = 0;
        query.findNearestPoly(&goal.x, &reach.x, crowd->getFilter(0), &polygon, &nearest.x);
        crowd->requestMoveTarget(crowd->addAgent(&start.x, &params), polygon, &nearest.x);
    }
    auto isPlanning = [&] {
        // The crowd was empty and has room for exactly kUnits, so the agents hold the slots 0 to
        // 999.
        for (int i = 0; i < kUnits; ++i) {
            if (crowd->getAgent(i)->targetState != DT_CROWDAGENT_TARGET_VALID) return true;
        }
        return false;
    };
    // Lets Detour plan while the agents hardly move: even 5,000 updates of a millionth of a second
    // add up to only 0.005 s. The limit ends the wait if some target never becomes valid.
    for (int i = 0; i < 5000 && isPlanning(); ++i) crowd->update(1e-6f, nullptr);
    for (auto _ : state) crowd->update(kFrame, nullptr);
}
BENCHMARK(CrowdBaseline)->Name("crowd/baseline")->Iterations(kSteps)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
