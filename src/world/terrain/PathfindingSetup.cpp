/*
 * Decides which tiles can be walked or flown over and makes navigation graphs from them. Run
 * clears the graphs and adds three for the ground, from one mesh and the same settings, then the
 * one for flyers, with a frame's wait after each. RenewGround adds the ground graphs again without
 * waiting and leaves the flyers' one as it is.
 */
#include "world/terrain/PathfindingSetup.h"

#include "core/scene/MapMode.h"
#include "world/map/GridRegionSearch.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

constexpr const char* kGroundGraphs[] = {PathfindingSetup::kGround, PathfindingSetup::kGroundDuringBuild,
                                         PathfindingSetup::kLand};
constexpr NavMeshSettings kSettings{.cellSize = 0.2f, .agentRadius = 0.8f, .maxSlope = 1};

MeshData GroundWhere(const MapTileGrid& grid, bool (*isWalkable)(const TileInfo&)) {
    auto include = [&](IVec2 at) {
        const TileInfo* tile = grid.TryGetTile(at);
        return tile && isWalkable(*tile);
    };
    return GridRegionSearch::MakeGround(GridRegionSearch::Search(IVec2(0), grid.Size() - 1, include));
}

/// On TD maps the road is where goblins go when a way beside it is as long: traps on it expect them.
NavMeshSettings WithRoads(const MapTileGrid& grid) {
    NavMeshSettings settings = kSettings;
    if (CurrentMapMode() != MapMode::TD) return settings;
    const auto isRoad = [&](IVec2 at) { return grid.TryGetTile(at)->IsTrodden(); };
    for (const GridRect& part : GridRegionSearch::Search(IVec2(0), grid.Size() - 1, isRoad)) {
        const Vec2 half = Vec2(part.width, part.height) / 2.0f;
        // Roads are given by middle and half size: 3 by 1 tiles from (4, 2) have their middle at
        // (5.5, 2.5) and half sizes of 1.5 and 0.5.
        settings.roads.push_back({.center = Vec2(part.Min()) + half, .halfSize = half});
    }
    return settings;
}

}  // namespace

bool PathfindingSetup::IsBridge(const OSOHost& host) {
    return host.Container().MetaID() == "Bridge_Wood";
}

bool PathfindingSetup::IsBridged(const TileInfo& tile) {
    // The occupant is tested before it is dereferenced, since water without a building has none.
    return tile.IsWater() && tile.buildingOccupant && IsBridge(*tile.buildingOccupant);
}

bool PathfindingSetup::IsGroundWalkable(const TileInfo& tile) {
    // A bridge lifts only the ban on water; a hill or tree still blocks the tile.
    return (!tile.IsWater() || IsBridged(tile)) && !tile.IsHill() && !tile.IsTree();
}

bool PathfindingSetup::IsFlyWalkable(const TileInfo& tile) {
    return tile.IsWater() || (!tile.IsHill() && !tile.IsTree());
}

Routine<> PathfindingSetup::Run(const MapTileGrid& grid) {
    Navigation& navigation = Navigation::Get();
    navigation.RemoveAllGraphs();
    const MeshData ground = GroundWhere(grid, IsGroundWalkable);
    const NavMeshSettings settings = WithRoads(grid);
    for (const char* name : kGroundGraphs) {
        navigation.AddGraph(name, ground, settings);
        co_await NextFrame();
    }
    // The grid is read once more here, several frames after the start, so it has to live until the
    // routine is over. Roads are left out for flyers.
    navigation.AddGraph(kFly, GroundWhere(grid, IsFlyWalkable), kSettings);
    co_await NextFrame();
}

void PathfindingSetup::RenewGround(const MapTileGrid& grid) {
    const MeshData ground = GroundWhere(grid, IsGroundWalkable);
    const NavMeshSettings settings = WithRoads(grid);
    for (const char* name : kGroundGraphs) Navigation::Get().AddGraph(name, ground, settings);
}

}  // namespace fg
