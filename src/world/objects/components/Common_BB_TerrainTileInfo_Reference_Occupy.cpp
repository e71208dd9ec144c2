#include "world/objects/components/Common_BB_TerrainTileInfo_Reference_Occupy.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {

bool Common_BB_TerrainTileInfo_Reference_Occupy::IsNeededBy(const Struct_OSO_Type& type, std::string_view metaID,
                                                            bool isEdited) {
    if (metaID == "TD_TowerFoundation") return false;
    const std::string& tag = ActorConfigTable::Get().BuildTagOf(metaID);
    if (type.Quick_BuildType() == BuildType::Env && tag == "WaterPanelTrap") return false;
    // Of track, walls may stand right beside its way; those tiles know of it by TileInfo::rails.
    if (!isEdited && (tag == "TrainTrack" || tag == "WaterPanelTrack")) return false;
    return isEdited || type.category == Struct_OSO_Type::Category::Build;
}

template <class Action>
void Common_BB_TerrainTileInfo_Reference_Occupy::ForEachTile(Action action) {
    const IVec2 size = Container().BuildSize();
    const float yaw = Root().Yaw();
    BuildFootprint::ForEachCell(Services().terrain.Grid(), size,
                                FGCommonUtil::FootprintOffset(size, Root().Position(), yaw), yaw,
                                [&](IVec2, IVec2 index, TileInfo* tile) { action(index, tile); });
    FarrowgateFacade::NOTIFY().BroadcastAtFrameEnd(Notices::kTilesTaken);
}

void Common_BB_TerrainTileInfo_Reference_Occupy::OnBegin(const OSOInitContext&) {
    ForEachTile([&](IVec2 index, TileInfo* tile) {
        if (!tile) return FGLog::LogError("Error_68839: ({}, {}) isn't on the map", index.x, index.y);
        if (const OSOHost* before = (tile->*slot_).Get())
            FGLog::LogError("the tile is taken already by " + before->Container().MetaID());
        tile->*slot_ = &Host();
    });
}

void Common_BB_TerrainTileInfo_Reference_Occupy::OnEnd() {
    ForEachTile([&](IVec2, TileInfo* tile) {
        if (tile && tile->*slot_ == &Host()) tile->*slot_ = nullptr;
    });
}

}  // namespace fg
