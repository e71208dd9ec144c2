#include "world/units/skills/FreeCells.h"

#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "world/terrain/TerrainService.h"

namespace fg {

std::vector<IVec2> FreeCellsAround(Vec3 center, float radius) {
    std::vector<IVec2> free;
    auto* terrain = GameFacade::Find<TerrainService>();
    if (!terrain) return free;
    const IVec2 first = FGCommonUtil::CellKey(center - radius), last = FGCommonUtil::CellKey(center + radius);
    for (int z = first.y; z <= last.y; ++z) {
        for (int x = first.x; x <= last.x; ++x) {
            const TileInfo* tile = terrain->Grid().TryGetTile({x, z});
            if (!tile || !tile->IsOpenLand() || tile->buildingOccupant || tile->foundationOccupant) continue;
            if (glm::distance(FGCommonUtil::CellCentre({x, z}), Vec3(center.x, 0, center.z)) < radius)
                free.emplace_back(x, z);
        }
    }
    return free;
}

}  // namespace fg
