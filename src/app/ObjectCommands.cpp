#include "app/ObjectCommands.h"

#include <nlohmann/json.hpp>

#include "core/FGCommonUtil.h"
#include "core/scene/GameFacade.h"
#include "data/schema/InfluenceData.h"
#include "engine/drive/Drive.h"
#include "world/map/TerrainService.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

using Words = Drive::Words;

OSOServices& Objects() {
    auto* objects = GameFacade::Find<OSOServices>();
    if (!objects) throw DriveError("there is no map here");
    return *objects;
}

IVec2 Tile(const Words& words, size_t index) {
    return {Drive::Number(words, index), Drive::Number(words, index + 1)};
}

Routine<> Create(Words words) {
    const IVec2 tile = Tile(words, 1);
    const std::string influence = words.size() > 3 ? words[3] : InfluenceData::kGoodGuy;
    const OSOHost* made = Objects().facade.SpawnOnServer(
        {.position = FGCommonUtil::CellCentre(tile), .metaID = words[0], .shili = influence});
    if (!made) throw DriveError(words[0] + " can't be created there");
    co_return;
}

Routine<> Remove(Words words) {
    const IVec2 tile = Tile(words, 0);
    const TileInfo* found = Objects().terrain.Grid().TryGetTile(tile);
    if (!found || !found->buildingOccupant) throw DriveError("nothing stands there");
    Objects().facade.Remove(*found->buildingOccupant);
    co_return;
}

/// {"Default_GoodGuy": {"House_Lv1": 2}}
void TellObjects(nlohmann::json& state) {
    const auto* objects = GameFacade::Find<OSOServices>();
    if (!objects) return;
    nlohmann::json& counts = state["objects"] = nlohmann::json::object();
    for (const OSOHost* host : objects->hosts.All()) {
        nlohmann::json& count = counts[host->Container().ShiLi_String()][host->Container().MetaID()];
        count = count.is_null() ? 1 : count.get<int>() + 1;
    }
}

}  // namespace

void AddObjectCommands() {
    Drive::Get().AddCommand("create META_ID X Z [FACTION]", Create);
    Drive::Get().AddCommand("remove X Z", Remove);
    Drive::Get().AddState(TellObjects);
}

}  // namespace fg
