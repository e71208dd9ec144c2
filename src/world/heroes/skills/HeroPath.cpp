#include "world/heroes/skills/HeroPath.h"

#include "data/meta/FGCommonUtil.h"
#include "world/map/MapTileGrid.h"
#include "world/terrain/PathfindingSetup.h"

namespace fg {

Vec3 StraightWayEnd(const MapTileGrid& grid, Vec3 from, Vec3 towards, float length, bool isFlown) {
    constexpr float kStep = 0.5f;
    const auto isFree = isFlown ? PathfindingSetup::IsFlyWalkable : PathfindingSetup::IsGroundWalkable;
    const Vec3 way(towards.x - from.x, 0, towards.z - from.z);
    const float distance = glm::length(way);
    if (distance <= 0) return from;
    Vec3 end = from;
    for (float gone = kStep; gone < length; gone += kStep) {
        const Vec3 next = from + way * (gone / distance);
        const TileInfo* tile = grid.TryGetTile(FGCommonUtil::CellKey(next));
        if (!tile || !isFree(*tile)) break;
        end = next;
    }
    return end;
}

}  // namespace fg
