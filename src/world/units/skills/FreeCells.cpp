/*
 * Lists the tiles on which something can be put, in a rectangle or a circle. The circle takes the
 * square around it from FreeCellsIn and then strikes out what lies too far off.
 */
#include "world/units/skills/FreeCells.h"

#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "world/terrain/TerrainService.h"

namespace fg {

std::vector<IVec2> FreeCellsIn(IVec2 first, IVec2 last) {
    std::vector<IVec2> free;
    auto* terrain = GameFacade::Find<TerrainService>();
    if (!terrain) return free;
    // Both corners belong to it: from (2, 2) to (4, 3) six tiles are looked at.
    for (int z = first.y; z <= last.y; ++z) {
        for (int x = first.x; x <= last.x; ++x) {
            const TileInfo* tile = terrain->Grid().TryGetTile({x, z});
            if (tile && tile->IsOpenLand() && !tile->buildingOccupant && !tile->foundationOccupant)
                free.emplace_back(x, z);
        }
    }
    return free;
}

std::vector<IVec2> FreeCellsAround(Vec3 center, float radius) {
    std::vector<IVec2> free =
        FreeCellsIn(FGCommonUtil::CellKey(center - radius), FGCommonUtil::CellKey(center + radius));
    // The height of the centre must not count as distance.
    const Vec3 ground(center.x, 0, center.z);
    std::erase_if(free, [&](IVec2 cell) { return glm::distance(FGCommonUtil::CellCentre(cell), ground) >= radius; });
    return free;
}

}  // namespace fg
