#include "services/backend/RemoteTableCache.h"

#include <limits>

#include "core/FGLog.h"
#include "data/meta/FGCommonUtil.h"
#include "data/schema/MessageIO.h"
#include "db_mod.pb.h"
#include "services/FromElsewhere.h"
#include "services/backend/ApiRequest.h"
#include "services/backend/BackendPostRunner.h"
#include "services/backend/RemoteFlagGate.h"
#include "services/maps/BuiltInMaps.h"

namespace fg {
namespace {

constexpr size_t kMostMaps = 50'000;

Proto_EGM_ModDesc DescOf(const ProtoEachMapInfo& map) {
    Proto_EGM_ModDesc desc;
    desc.set_mod_id(map.modid());
    desc.set_authorgid(map.userid());
    desc.set_mod_tile(FGCommonUtil::ShortName(map.title()));
    desc.set_mod_desc(Shortened(map.desc(), kLongestText));
    desc.set_state(map.state());
    desc.set_version(map.version());
    desc.set_authornickname(FGCommonUtil::ShortName(map.author()));
    desc.set_encrypttype(map.encrypttype());
    desc.set_mod_mapsize_x(map.mapsizex());
    desc.set_mod_mapsize_y(map.mapsizey());
    desc.set_mod_maptype(map.maptype());
    desc.set_lastupdatetime(map.updatetime());
    desc.set_ishaverank(MapHotValue::HasRank(map));
    desc.set_hotvalue(MapHotValue::HotValue(map));
    desc.set_linknum(map.countlikemap());
    return desc;
}

}  // namespace

Routine<bool> RemoteTableCache::Load(bool isInBackground) {
    const std::string name = RemoteFlagGate::Get().ModTableName();
    if (name == loadedName_) co_return true;
    const bool isLoaded = co_await TryOnline(Fetch(name), isInBackground, "Error_28020");
    co_return isLoaded;
}

/// One download at a time: on a slow line two at once would take twice as long.
Routine<> RemoteTableCache::Fetch(std::string name) {
    while (!fetching_.expired()) co_await NextFrame();
    if (name == loadedName_) co_return;
    const auto fetching = std::make_shared<int>();
    fetching_ = fetching;
    Read(co_await ModTableFetch(name));
    loadedName_ = name;
}

void RemoteTableCache::Read(const std::string& table) {
    ProtoMapInfoWrap maps;
    if (ReadStoredMessage(table, maps, "the table of maps") == StoredState::Unreadable)
        throw std::runtime_error("the table of maps is damaged");
    LogLimit limit;
    const LogLimit::Use limited(limit);
    all_.clear();
    placeById_.clear();
    tooNew_.clear();
    const std::vector<std::string> ours = BuiltInMaps::List();  // nobody can replace them
    for (const ProtoEachMapInfo& map : maps.list()) {
        if (all_.size() + tooNew_.size() == kMostMaps) break;
        if (map.mapversion() > kMapVersion) {
            tooNew_.insert(map.modid());
            continue;
        }
        const bool isOurs = std::ranges::find(ours, map.modid()) != ours.end();
        if (isOurs || !IsSafeId(map.modid()) || !placeById_.emplace(map.modid(), all_.size()).second) {
            FGLog::LogError("a published map with an id that can't be used is left out: " + map.modid());
            continue;
        }
        all_.push_back(DescOf(map));
    }
}

const Proto_EGM_ModDesc* RemoteTableCache::TryGet(const std::string& modId) const {
    const auto found = placeById_.find(modId);
    return found == placeById_.end() ? nullptr : &all_[found->second];
}

bool RemoteTableCache::CanBeHad(const Proto_EGM_ModDesc& mod) {
    switch (mod.state()) {
        case kPublished:
            return true;
        case kUnderReview:
            return RemoteFlagGate::Get().CanSeeReviewMods();
        case kNotSubmitted:
        case kTakenOff:
            return false;
        default:
            FGLog::LogError("Error_81780: {}", mod.state());
            return false;
    }
}

bool RemoteTableCache::IsGone(const std::string& modId) const {
    const Proto_EGM_ModDesc* mod = TryGet(modId);
    return !loadedName_.empty() && !tooNew_.contains(modId) && (!mod || mod->state() == kTakenOff);
}

void RemoteTableCache::CountLike(const std::string& modId) {
    const auto found = placeById_.find(modId);
    if (found == placeById_.end()) return;
    Proto_EGM_ModDesc& mod = all_[found->second];
    mod.set_linknum(mod.linknum() + 1);
}

bool MapHotValue::HasRank(const ProtoEachMapInfo& map) {
    constexpr int kEnoughProofs = 3;
    return int{map.authorfinishnormalgame()} + int{map.authorkillpass()} + int{map.authorgametotaltimepass()} +
               int{map.authorhelltimepass()} >=
           kEnoughProofs;
}

int MapHotValue::HotValue(const ProtoEachMapInfo& map) {
    constexpr int64_t kForFinish = 20, kForRank = 1785, kForEndlessPass = 15, kForgivenDislikes = 5;
    const int64_t value = kForFinish * map.countfinishnormalgame() + (HasRank(map) ? kForRank : 0) +
                          map.countlikemap() +
                          kForEndlessPass * (int64_t{map.countgametotaltimepass()} + map.counthelltimepass()) -
                          std::max<int64_t>(0, map.countdislikemap() - kForgivenDislikes);
    return static_cast<int>(
        std::clamp<int64_t>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

}  // namespace fg
