#include "world/tracks/TrackFiles.h"

#include "core/FGLog.h"
#include "data/meta/FGCommonUtil.h"
#include "data/schema/InfluenceData.h"
#include "engine/objects/Node.h"
#include "proto_game_core.pb.h"
#include "services/maps/saves/RuntimeSaveLoader.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"
#include "world/tracks/OSO_CP_Track.h"

namespace fg {
namespace {

template <class Lists>
Lists ListPieces(const OSOServices& services, std::string_view kind) {
    Lists lists;
    for (const OSOHost* host : services.hosts.All()) {
        const std::string& metaID = host->Container().MetaID();
        if (!metaID.starts_with(kind) || !OSO_CP_Track::IsPiece(metaID)) continue;
        const IVec2 tile = FGCommonUtil::CellKey(host->Root().Position());
        auto& piece = *lists.add_list();
        piece.set_metaid(metaID);
        piece.set_tilex(tile.x);
        piece.set_tiley(tile.y);
        piece.set_rotation((TrackEnd::QuartersOf(host->Root().Yaw()) % 4 + 4) % 4 * 90);
    }
    return lists;
}

template <class Lists>
void LayMissing(OSOServices& services, TrackLayer& layer, const char* file, std::string_view kind) {
    Lists lists;
    SaveCoordinator::Get().ReadState(file, lists);
    for (const auto& piece : lists.list()) {
        const IVec2 tile(piece.tilex(), piece.tiley());
        if (layer.WithMiddle(tile)) continue;
        if (!services.terrain.Grid().TryGetTile(tile) || !piece.metaid().starts_with(kind)) {
            FGLog::LogError("{}: {} can't lie at ({}, {})", file, piece.metaid(), tile.x, tile.y);
            continue;
        }
        services.facade.SpawnOnServer({.position = FGCommonUtil::CellCentre(tile),
                                       .rotationY = static_cast<float>(piece.rotation()),
                                       .metaID = piece.metaid(),
                                       .shili = InfluenceData::kGoodGuy});
    }
}

template <class Lists>
void OpenFile(OSOServices& services, TrackLayer& layer, const char* file, const char* kind) {
    if (services.IsEdited()) {
        SaveCoordinator::Get().Keep(file, &services,
                                    [kind](const OSOServices& objects) { return ListPieces<Lists>(objects, kind); });
    } else if (RuntimeSaveLoader::IsNewGame()) {
        LayMissing<Lists>(services, layer, file, kind);
    }
}

}  // namespace

void TrackFiles::Open(OSOServices& services) {
    OpenFile<Proto_TrainSystem_SaveData>(services, services.rails, "TrainSystem.init", "TrainTrack_");
    OpenFile<Proto_WaterPanelSystem_SaveData>(services, services.channels, "WaterPanelSystem.init", "WaterPanelTrack_");
}

}  // namespace fg
