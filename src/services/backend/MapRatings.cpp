#include "services/backend/MapRatings.h"

#include "core/BackendSettings.h"
#include "engine/os/Hash.h"
#include "engine/web/WebTransport.h"
#include "services/MapStatisticsStore.h"
#include "services/backend/BackendPostRunner.h"
#include "services/backend/MapStatsRequest.h"
#include "services/backend/RemoteTableCache.h"

namespace fg {
namespace {

/// Another service counts likes too; the backend's number is the one that players see.
Routine<> TellBackend(std::string modId, bool isLiked) {
    const bool isCounted = co_await MapStatsRequest::SendAsPlayer(modId, isLiked ? "CountLikeMap" : "CountDislikeMap");
    if (!isCounted || !isLiked) co_return;
    std::vector<WebField> like{
        {"token", Md5(modId + BackendSettings::Get().likesSecret)}, {"modID", modId}, {"ac", "operate_like"}};
    try {
        co_await PostToRankService(std::move(like));
    } catch (const NetworkRequestException&) {
        // It has been logged, and the player can do nothing about it.
    }
}

}  // namespace

MapRating MapRatings::Of(const std::string& modId) {
    return static_cast<MapRating>(MapStatisticsStore::Find(modId).userscore());
}

void MapRatings::Rate(const std::string& modId, MapRating rating) {
    Proto_OutGame_MapStatistics_EachMap map = MapStatisticsStore::Find(modId);
    map.set_userscore(static_cast<int>(rating));
    MapStatisticsStore::Put(map);
    const bool isLiked = rating == MapRating::Liked;
    if (isLiked) RemoteTableCache::Get().CountLike(modId);
    StartRoutine(&RemoteTableCache::Get(), TellBackend(modId, isLiked));
}

std::string MapRatings::Text(const std::string& modId) {
    const Proto_EGM_ModDesc* mod = RemoteTableCache::Get().TryGet(modId);
    return mod && mod->linknum() > 0 ? fmt::format("<icon=heart> {}", mod->linknum()) : "";
}

}  // namespace fg
