#include "services/backend/MapRatings.h"

#include "core/BackendSettings.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "engine/os/Hash.h"
#include "proto_out_game.pb.h"
#include "services/FileTroubles.h"
#include "services/StoragePaths.h"
#include "services/backend/ApiRequest.h"
#include "services/backend/BackendPostRunner.h"
#include "services/backend/RemoteTableCache.h"

namespace fg {
namespace {

constexpr const char* kFile = StoragePaths::kMapStatisticsFile;
constexpr int kLiked = 1;

Proto_OutGame_MapStatistics_SaveRoot ReadAll() {
    Proto_OutGame_MapStatistics_SaveRoot all;
    FileTroubles::ReadOwn(kFile, all);
    return all;
}

Proto_OutGame_MapStatistics_EachMap* Find(Proto_OutGame_MapStatistics_SaveRoot& all, const std::string& modId) {
    auto& maps = *all.mutable_list();
    const auto found = std::find_if(maps.begin(), maps.end(), [&](const auto& map) { return map.modid() == modId; });
    return found == maps.end() ? nullptr : &*found;
}

void Remember(const std::string& modId) {
    Proto_OutGame_MapStatistics_SaveRoot all = ReadAll();
    auto* map = Find(all, modId);
    if (!map) {
        map = all.add_list();
        map->set_modid(modId);
    }
    map->set_userscore(kLiked);
    Storage::Get().Write(kFile, WriteMessage(all));
}

/// Another service counts them too; the backend's number is the one that players see.
Routine<> TellRankService(std::string modId) {
    std::vector<WebField> like{
        {"token", Md5(modId + BackendSettings::Get().likesSecret)}, {"modID", modId}, {"ac", "operate_like"}};
    try {
        co_await PostToRankService(std::move(like));
    } catch (const NetworkRequestException&) {
        // It is in the log, and nothing that the player could do about.
    }
}

}  // namespace

bool MapRatings::IsLiked(const std::string& modId) {
    Proto_OutGame_MapStatistics_SaveRoot all = ReadAll();
    const auto* map = Find(all, modId);
    return map && map->userscore() == kLiked;
}

std::string MapRatings::Text(const std::string& modId) {
    const Proto_EGM_ModDesc* mod = RemoteTableCache::Get().TryGet(modId);
    return mod && mod->linknum() > 0 ? fmt::format("<icon=heart> {}", mod->linknum()) : "";
}

Routine<bool> MapRatings::Like(std::string modId) {
    ApiRequest request;
    request.path = "/Keldra_Halvex/MapStatistics_User";
    request.fields = {{"modID", modId}, {"key", "CountLikeMap"}};
    const bool isCounted = co_await ApiRequest::Run(std::move(request));
    if (!isCounted) co_return false;
    Remember(modId);
    RemoteTableCache::Get().CountLike(modId);
    co_await TellRankService(modId);
    co_return true;
}

}  // namespace fg
