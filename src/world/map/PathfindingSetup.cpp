#include "world/map/PathfindingSetup.h"

#include "world/map/GridRegionSearch.h"

namespace fg {
namespace {

constexpr NavMeshSettings kSettings{.cellSize = 0.2f, .agentRadius = 0.8f, .maxSlope = 1};

MeshData GroundWhere(const MapTileGrid& grid, bool (*isWalkable)(const TileInfo&)) {
    auto include = [&](IVec2 at) {
        const TileInfo* tile = grid.TryGetTile(at);
        return tile && isWalkable(*tile);
    };
    return GridRegionSearch::MakeGround(GridRegionSearch::Search(IVec2(0), grid.Size() - 1, include));
}

}  // namespace

bool PathfindingSetup::IsGroundWalkable(const TileInfo& tile) {
    return !tile.IsWater() && !tile.IsHill() && !tile.IsTree();
}

bool PathfindingSetup::IsFlyWalkable(const TileInfo& tile) {
    return tile.IsWater() || (!tile.IsHill() && !tile.IsTree());
}

Routine<> PathfindingSetup::Run(const MapTileGrid& grid) {
    Navigation& navigation = Navigation::Get();
    navigation.RemoveAllGraphs();
    MeshData ground = GroundWhere(grid, IsGroundWalkable);
    for (const char* name : {kGround, kGroundDuringBuild, kLand}) {
        navigation.AddGraph(name, ground, kSettings);
        co_await NextFrame();
    }
    navigation.AddGraph(kFly, GroundWhere(grid, IsFlyWalkable), kSettings);
    co_await NextFrame();
}

}  // namespace fg
