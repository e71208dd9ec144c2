#include "services/backend/RemoteFlagGate.h"

#include <nlohmann/json.hpp>

#include "core/BackendSettings.h"
#include "engine/frame/Clock.h"
#include "services/AccountStore.h"
#include "services/ChannelManager.h"
#include "services/backend/ApiRequest.h"

namespace fg {

Routine<bool> RemoteFlagGate::Refresh(bool isInBackground) {
    if (isLoaded_ && Clock::Get().RealNow() - lastRefresh_ < kFreshSeconds) co_return true;
    ApiRequest request;
    request.path = "/Keldra_Halvex/GetRemoteConfig";
    request.fields = {{"platform", ChannelManager::Get().ChannelTag()}};
    request.isInBackground = isInBackground;
    request.onAnswer = [this](const nlohmann::json& answer) {
        const nlohmann::json& data = answer.at("data");
        const auto name = data.at("db_mod").get<std::string>();
        showsModsInReview_ = data.at("showInReviewMod").get<bool>();
        modTableName_ = name;
        lastRefresh_ = Clock::Get().RealNow();
        isLoaded_ = true;
    };
    const bool isDone = co_await ApiRequest::Run(std::move(request));
    co_return isDone;
}

bool RemoteFlagGate::CanSeeReviewMods() const {
    const AccountStore& account = AccountStore::Get();
    const auto isSelf = [&](const std::string& who) {
        return who == account.PublicNumber() || who == account.AccountId();
    };
    return showsModsInReview_ || std::ranges::any_of(BackendSettings::Get().reviewers, isSelf);
}

}  // namespace fg
