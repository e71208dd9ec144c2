#include "play/construction/BuildOffer.h"

#include "core/scene/GameFacade.h"
#include "core/scene/MapMode.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "world/objects/OSOServices.h"

namespace fg {

namespace {

/// Those whose first level needs a home base of a level that fits.
template <class Condition>
std::vector<std::string> BuildingsWhere(Condition fits) {
    std::vector<std::string> found;
    const auto* objects = GameFacade::Find<OSOServices>();
    if (!objects || CurrentMapMode() != MapMode::Defence) return found;
    for (const EconomyBuildMeta& building : ActorConfigTable::Get().Tables().economyBuilds) {
        if (building.Level() > 1) continue;  // it is built up to that
        const int needed = objects->properties.TryGet(Properties::kNeedHomebaseLevel, "", building.metaID).value_or(0);
        if (needed >= 1 && fits(needed)) found.push_back(building.metaID);
    }
    return found;
}

/// They drift in channels, and only some maps have these.
void AddWaterTraps(std::vector<std::string>& offered) {
    const auto* objects = GameFacade::Find<OSOServices>();
    if (objects && !objects->channels.All().empty()) offered.emplace_back("Env_WaterPanel_Hook");
}

}  // namespace

std::vector<std::string> BuildOffer::Buildings(const PlayerVo& who) {
    std::vector<std::string> offered = BuildingsWhere([&](int needed) {
        return GameFacade::Find<OSOServices>()->index.GetMaxHomebaseLevel(who.influenceID) >= needed;
    });
    if (CurrentMapMode() == MapMode::Defence) AddWaterTraps(offered);
    return offered;
}

std::vector<std::string> BuildOffer::Towers(const PlayerVo& who) {
    std::vector<std::string> offered = who.carryTowerArray;
    if (CurrentMapMode() == MapMode::TD) AddWaterTraps(offered);
    return offered;
}

std::vector<std::string> BuildOffer::NewBuildings(int homebaseLevel) {
    return BuildingsWhere([&](int needed) { return homebaseLevel == needed; });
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
