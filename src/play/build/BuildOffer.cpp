#include "play/build/BuildOffer.h"

#include "core/scene/GameFacade.h"
#include "data/meta/MapMode.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "world/objects/OSOServices.h"

namespace fg {

std::vector<std::string> BuildOffer::Buildings(const PlayerVo& who) {
    std::vector<std::string> offered;
    const auto* objects = GameFacade::Find<OSOServices>();
    if (!objects || CurrentMapMode() != MapMode::Defence) return offered;
    const int level = objects->index.GetMaxHomebaseLevel(who.influenceID);
    for (const EconomyBuildMeta& building : ActorConfigTable::Get().Tables().economyBuilds) {
        if (building.Level() > 1) continue;  // it is built up to that
        const int needed =
            objects->properties.TryGet<int>("Property_NeedHomebaseLevel", "", building.metaID).value_or(0);
        if (needed >= 1 && level >= needed) offered.push_back(building.metaID);
    }
    return offered;
}

bool BuildOffer::Has(const PlayerVo& who, const std::string& metaID) {
    const auto contains = [&](const std::vector<std::string>& offered) {
        return std::find(offered.begin(), offered.end(), metaID) != offered.end();
    };
    return contains(Towers(who)) || contains(Buildings(who));
}

int BuildOffer::Stored(const PlayerVo& who, const std::string& metaID) {
    int count = 0;
    for (const PlayerItemEntry& entry : who.storageArray) count += entry.metaID == metaID ? entry.num : 0;
    return count;
}

}  // namespace fg
