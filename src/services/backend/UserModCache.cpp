/*
 * Keeps one account's maps in memory and changes them in step with the backend's answers.
 * RefreshIfStale replaces the whole list when its time has run out or the account has changed;
 * CreateNew, TakeOff and Delete send their own request and then mend the list in place instead of
 * fetching it again. When TakeOff or Delete isn't confirmed, the list is marked stale, so that the
 * next refresh asks what really happened. TryGetByModId points into the list, so don't keep its
 * result across a change or a wait.
 */
#include "services/backend/UserModCache.h"

#include <cstdlib>
#include <nlohmann/json.hpp>

#include "data/meta/FGCommonUtil.h"
#include "engine/frame/Clock.h"
#include "engine/ui/text/Texts.h"
#include "services/AccountStore.h"
#include "services/ChannelManager.h"
#include "services/FromElsewhere.h"
#include "services/backend/ApiRequest.h"
#include "services/backend/RecordList.h"
#include "services/backend/RemoteTableCache.h"
#include "services/maps/FileEntry.h"
#include "ui/help/WikiDialog.h"

namespace fg {
namespace {

using nlohmann::json;

// ModID, Version, FileType and State must be there, as at() throws without them. The others fall
// back to an empty text or 0 when the key is missing, but value() still throws when one has the
// wrong type.
Proto_EGM_ModDesc DescOf(const json& mod) {
    Proto_EGM_ModDesc desc;
    desc.set_mod_id(mod.at("ModID").get<std::string>());
    desc.set_version(mod.at("Version").get<int>());
    desc.set_type(mod.at("FileType").get<int>());
    desc.set_state(mod.at("State").get<int>());
    desc.set_mod_tile(FGCommonUtil::ShortName(mod.value("Title", "")));
    desc.set_mod_desc(Shortened(mod.value("Desc", ""), kLongestText));
    desc.set_authornickname(FGCommonUtil::ShortName(mod.value("Author", "")));
    desc.set_encrypttype(mod.value("EncryptType", 0));
    desc.set_mod_maptype(mod.value("MapType", 0));
    desc.set_mod_mapsize_x(mod.value("MapSizeX", 0));
    desc.set_mod_mapsize_y(mod.value("MapSizeY", 0));
    desc.set_gm_msg(Shortened(mod.value("GM_Msg", ""), kLongestText));
    desc.set_lastupdatetime(mod.value("UpdateTime", ""));
    return desc;
}

std::vector<Proto_EGM_ModDesc> ReadMods(const json& answer) {
    std::vector<Proto_EGM_ModDesc> mods;
    const json count = answer.value("count", json());  // as text
    // A missing count, one that isn't text, or "0" gives an empty list, and the data isn't looked
    // at then.
    if (!count.is_string() || std::atoi(count.get_ref<const std::string&>().c_str()) < 1) return mods;
    ForEachRecord(answer.at("data"), [&mods](const std::string&, const json& mod) {
        // A record whose id is refused is left out; the others still count.
        if (IsSafeId(mod.at("ModID").get<std::string>())) mods.push_back(DescOf(mod));
    });
    return mods;
}

void ExplainDenial(int code) {
    constexpr int kMayNotPublish = 1303;
    if (code == kMayNotPublish) {
        WikiDialog::Show(Texts::Get().Find("Manual/Mod/NoUpload_Permission"), WebPage::Error);
    } else {
        ShowNetworkError(std::to_string(code));
    }
}

ApiRequest RequestOf(const char* path) {
    ApiRequest request;
    request.path = path;
    request.fields = {{"id", AccountStore::Get().AccountId()}, {"platform", ChannelManager::Get().ChannelTag()}};
    return request;
}

}  // namespace

Routine<bool> UserModCache::RefreshIfStale() {
    const std::string& player = AccountStore::Get().AccountId();
    // The former account's maps must go at once, even if the request then fails. The stale mark
    // makes the check below ask although the 180 seconds may not be over.
    if (player != accountId_) {
        accountId_ = player;
        mods_.clear();
        MarkStale();
    }
    if (Clock::Get().RealNow() < staleAt_) co_return true;
    ApiRequest request = RequestOf("/Keldra_Halvex/Mod_GetUserAllMod");
    request.onAnswer = [this](const json& answer) {
        mods_ = ReadMods(answer);
        // Comes after ReadMods: if that throws, both the list and its time stay as they were, and
        // the next call asks again.
        staleAt_ = Clock::Get().RealNow() + kFreshSeconds;
    };
    request.onLogicError = ExplainDenial;
    const bool isDone = co_await ApiRequest::Run(std::move(request));
    co_return isDone;
}

Proto_EGM_ModDesc* UserModCache::TryGetByModId(const std::string& modId) {
    const auto found = std::find_if(mods_.begin(), mods_.end(), [&](const auto& mod) { return mod.mod_id() == modId; });
    return found == mods_.end() ? nullptr : &*found;
}

Routine<std::string> UserModCache::CreateNew() {
    Proto_EGM_ModDesc created;
    created.set_type(FileEntry::kMapProject);
    ApiRequest request = RequestOf("/Keldra_Halvex/Mod_CreateNew");
    request.fields.push_back({"fileType", std::to_string(created.type())});
    // The reference stays valid because created lives in this coroutine's frame, which waits below
    // until the request is done.
    request.onAnswer = [&created](const json& answer) {
        const auto id = answer.at("ModID").get<std::string>();
        // Thrown before the id is set, so that a refused one never gets into the list.
        if (!IsSafeId(id)) throw std::runtime_error("no map can have the id " + id);
        created.set_mod_id(id);
    };
    co_await ApiRequest::Run(std::move(request));
    if (!created.mod_id().empty()) mods_.push_back(created);
    co_return created.mod_id();
}

Routine<> UserModCache::TakeOff(std::string modId) {
    ApiRequest request = RequestOf("/Keldra_Halvex/Mod_TakeOff");
    request.fields.push_back({"modID", modId});
    const bool isDone = co_await ApiRequest::Run(std::move(request));
    // Looked up after the wait, since the list may have been replaced in the meantime and an
    // earlier pointer would dangle. Null when the map isn't in it any more.
    Proto_EGM_ModDesc* mod = TryGetByModId(modId);
    if (isDone && mod) mod->set_state(kTakenOff);
    if (!isDone) MarkStale();
}

Routine<bool> UserModCache::Delete(std::string modId) {
    ApiRequest request = RequestOf("/Keldra_Halvex/Mod_DeleteOne");
    request.fields.push_back({"modID", modId});
    const bool isDone = co_await ApiRequest::Run(std::move(request));
    if (isDone) std::erase_if(mods_, [&](const auto& mod) { return mod.mod_id() == modId; });
    // The backend may have deleted it without the answer getting through, so the entry stays until
    // a refresh tells.
    if (!isDone) MarkStale();
    co_return isDone;
}

}  // namespace fg
