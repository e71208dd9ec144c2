#include "services/MapStatisticsStore.h"

#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "services/FileTroubles.h"
#include "services/StoragePaths.h"

namespace fg {
namespace {

Proto_OutGame_MapStatistics_SaveRoot ReadAll() {
    Proto_OutGame_MapStatistics_SaveRoot all;
    FileTroubles::ReadOwn(StoragePaths::kMapStatisticsFile, all);
    return all;
}

Proto_OutGame_MapStatistics_EachMap& PlaceOf(const std::string& modId, Proto_OutGame_MapStatistics_SaveRoot& all) {
    auto& maps = *all.mutable_list();
    const auto known = std::find_if(maps.begin(), maps.end(), [&](const auto& map) { return map.modid() == modId; });
    if (known != maps.end()) return *known;
    auto& map = *maps.Add();
    map.set_modid(modId);
    return map;
}

}  // namespace

Proto_OutGame_MapStatistics_EachMap MapStatisticsStore::Find(const std::string& modId) {
    Proto_OutGame_MapStatistics_SaveRoot all = ReadAll();
    return PlaceOf(modId, all);
}

void MapStatisticsStore::Put(const Proto_OutGame_MapStatistics_EachMap& map) {
    Proto_OutGame_MapStatistics_SaveRoot all = ReadAll();
    PlaceOf(map.modid(), all) = map;
    Storage::Get().Write(StoragePaths::kMapStatisticsFile, WriteMessage(all));
}

void MapStatisticsStore::MarkScore(const std::string& modId, int score) {
    Proto_OutGame_MapStatistics_EachMap map = Find(modId);
    if (map.bestscore() >= score) return;
    map.set_bestscore(score);
    Put(map);
}

}  // namespace fg
