/*
 * Covers the map with still boxes, one for each rectangle of like tiles rather than one a tile.
 * Land gets a floor from -1 up to 0, and a frame later hills and trees get walls from 0 to 10 on
 * top of it. The grid is read again after that wait, so grid and root must outlive the routine.
 */
#include "world/terrain/MapPhysicsBlocks.h"

#include "engine/objects/ComponentType.h"
#include "engine/objects/Layers.h"
#include "engine/physics/Collider.h"
#include "world/map/GridRegionSearch.h"

namespace fg {
namespace {

template <class Include>
void AddBlocks(const char* name, const MapTileGrid& grid, Node& root, float low, float high, Include include) {
    Node& node = Node::Make(name, &root);
    node.SetLayer(Layers::Index(MapPhysicsBlocks::kLayer));
    auto isIncluded = [&](IVec2 at) {
        const TileInfo* tile = grid.TryGetTile(at);
        return tile && include(*tile);
    };
    for (const GridRect& rect : GridRegionSearch::Search(IVec2(0), grid.Size() - 1, isIncluded)) {
        auto& box = node.Add<BoxCollider>();
        // Tile n reaches from n to n + 1, so a rectangle from 3 with a width of 2 has its middle
        // at 4.
        Vec2 size(rect.width, rect.height), middle = Vec2(rect.Min()) + size * 0.5f;
        box.SetCenter({middle.x, (low + high) / 2, middle.y});
        box.SetSize({size.x, high - low, size.y});
    }
}

}  // namespace

Routine<> MapPhysicsBlocks::Build(const MapTileGrid& grid, Node& root) {
    AddBlocks("PhysicLayer_Floor", grid, root, -1, 0, [](const TileInfo& tile) { return tile.IsLand(); });
    co_await NextFrame();
    AddBlocks("PhysicLayer_Hill", grid, root, 0, 10,
              [](const TileInfo& tile) { return tile.IsHill() || tile.IsTree(); });
    co_await NextFrame();
}

}  // namespace fg
