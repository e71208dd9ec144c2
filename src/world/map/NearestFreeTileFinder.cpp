#include "world/map/NearestFreeTileFinder.h"

#include <queue>
#include <set>

namespace fg {

std::vector<IVec2> NearestFreeTileFinder::FindNearestFreeTiles(const MapTileGrid& grid, IVec2 cell, int count) {
    struct Candidate {
        int distance;  // squared
        int order;     // who was found first goes first among equally near ones
        IVec2 cell;
        bool operator>(const Candidate& other) const {
            return std::pair(distance, order) > std::pair(other.distance, other.order);
        }
    };
    std::priority_queue<Candidate, std::vector<Candidate>, std::greater<>> open;
    std::set<std::pair<int, int>> known{{cell.x, cell.y}};
    open.push({0, 0, cell});
    std::vector<IVec2> found;
    do {
        IVec2 nearest = open.top().cell;
        open.pop();
        found.push_back(nearest);
        for (IVec2 step : {IVec2(-1, 0), IVec2(1, 0), IVec2(0, -1), IVec2(0, 1)}) {
            IVec2 next = nearest + step, way = next - cell;
            const TileInfo* tile = grid.TryGetTile(next);
            if (!tile || !tile->IsLand() || tile->buildingOccupant) continue;
            if (!known.insert({next.x, next.y}).second) continue;
            open.push({way.x * way.x + way.y * way.y, static_cast<int>(known.size()), next});
        }
    } while (static_cast<int>(found.size()) < count && !open.empty());
    return found;
}

}  // namespace fg
