/*
 * Times how the view of 1,000 soldiers on a map of 150 x 150 tiles is worked out. The game's
 * GridCellTable counts the viewers once and then updates each of the two allied sides from that.
 * The baseline keeps a single table for both and visits the tiles around each viewer. MakeViewers
 * uses a fixed seed, so both work on the same soldiers.
 */
#include <benchmark/benchmark.h>

#include "engine/base/Random.h"
#include "world/fog/GridCellTable.h"

namespace fg {
namespace {

// --- fog: what 1,000 soldiers of two allied sides see and know of 150 x 150 tiles, against a test of each tile around
// each of them

constexpr int kViewers = 1000, kSide = 150;

// The sides alternate, which gives 500 viewers to each.
std::vector<FowViewer> MakeViewers() {
    std::vector<FowViewer> viewers;
    Random random(5);
    for (int i = 0; i < kViewers; ++i)
        viewers.push_back({static_cast<Side>(i % 2), {random.Index(kSide), random.Index(kSide)}, random.Range(5, 9)});
    return viewers;
}

void Fog(benchmark::State& state) {
    const std::vector<FowViewer> viewers = MakeViewers();
    GridCellTable cells{IVec2(kSide)};
    for (auto _ : state) {
        // The counts go in before the updates, which work on them.
        cells.Count(viewers);
        // Each side is updated with both sides in its list, because they are allies and share
        // their sight.
        for (Side side : {0, 1}) cells.Update(side, {0, 1});
        benchmark::DoNotOptimize(cells.GetCell(0, {75, 75}));
    }
}
BENCHMARK(Fog)->Name("fog")->Unit(benchmark::kMicrosecond);

void FogBaseline(benchmark::State& state) {
    // A ring of this width around the sight becomes Gray: with a range of 6, tiles up to 6 away
    // are InView and those up to 11 away Gray.
    constexpr float kBeyondSight = 5;
    const std::vector<FowViewer> viewers = MakeViewers();
    std::vector<FowStatus> tiles(kSide * kSide);
    for (auto _ : state) {
        // What was in view before this pass drops to Gray, and lower states stay. This and the max
        // below rely on InView being ordered above Gray.
        for (FowStatus& tile : tiles) tile = std::min(tile, FowStatus::Gray);
        for (const auto& [side, middle, range] : viewers) {
            // Dropping the fraction loses no tile: of 11.7 remains 11, and a tile 12 rows away
            // would be out of reach anyway.
            const int reach = static_cast<int>(range + kBeyondSight);
            // Cut off at the edges of the map: a viewer in row 3 with a reach of 11 visits the
            // rows 0 to 14.
            for (int y = std::max(middle.y - reach, 0); y <= std::min(middle.y + reach, kSide - 1); ++y) {
                for (int x = std::max(middle.x - reach, 0); x <= std::min(middle.x + reach, kSide - 1); ++x) {
                    const float distance = glm::length(Vec2(IVec2(x, y) - middle));
                    if (distance > range + kBeyondSight) continue;
                    FowStatus& tile = tiles[static_cast<size_t>(y) * kSide + x];
                    // The higher state wins, so a tile that one soldier sees is not turned Gray by
                    // another who is farther away.
                    tile = std::max(tile, distance > range ? FowStatus::Gray : FowStatus::InView);
                }
            }
        }
        benchmark::DoNotOptimize(tiles.data());
    }
}
BENCHMARK(FogBaseline)->Name("fog/baseline")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace fg
