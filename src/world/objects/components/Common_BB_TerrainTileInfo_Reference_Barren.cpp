#include "world/objects/components/Common_BB_TerrainTileInfo_Reference_Barren.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "engine/objects/Node.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOServices.h"
#include "world/terrain/TerrainService.h"

namespace fg {

void Common_BB_TerrainTileInfo_Reference_Barren::OnBegin(const OSOInitContext&) {
    FarrowgateFacade::NOTIFY().AddListener(Notices::kMarkBarrenGround, this,
                                           &Common_BB_TerrainTileInfo_Reference_Barren::MarkTiles);
    FarrowgateFacade::NOTIFY().BroadcastAtFrameEnd(Notices::kBarrenGroundMoved);
}

void Common_BB_TerrainTileInfo_Reference_Barren::OnEnd() {
    FarrowgateFacade::NOTIFY().RemoveListener(Notices::kMarkBarrenGround, this,
                                              &Common_BB_TerrainTileInfo_Reference_Barren::MarkTiles);
    FarrowgateFacade::NOTIFY().BroadcastAtFrameEnd(Notices::kBarrenGroundMoved);
}

void Common_BB_TerrainTileInfo_Reference_Barren::MarkTiles() {
    const Vec3 position = Root().Position();
    const Vec2 middle(position.x, position.z);
    const float radius = static_cast<float>(diameter_) / 2;
    const IVec2 from = glm::floor(middle - radius), to = glm::floor(middle + radius);
    Services().terrain.Grid().ForEachTileInRect(GridRect::Between(from, to), [&](TileInfo& tile) {
        if (glm::distance(Vec2(tile.index) + 0.5f, middle) <= radius) tile.inNoBuildZone = true;
    });
}

}  // namespace fg
