#include "services/ChannelManager.h"

#include "core/util/FGRandomHexId.h"
#include "engine/files/Entries.h"
#include "services/AccountStore.h"

namespace fg {

namespace {

constexpr const char* kIdKey = "Key_DeviceAccountId";

std::string MakeUpId() {
    std::string id = FGRandomHexId::NewId();
    Entries().SetText(kIdKey, id);
    return id;
}

}  // namespace

DevChannelAdapter::DevChannelAdapter() {
    const std::string id = Entries().GetText(kIdKey);
    AccountStore::Get().SetAccountId(id.empty() ? MakeUpId() : id);
}

void DevChannelAdapter::SwitchAccount() {
    AccountStore::Get().BeginAnew(MakeUpId());
}

std::string ChannelManager::FullUserId() const {
    return ChannelTag() + "_" + AccountStore::Get().AccountId();
}

std::string ChannelManager::PublicUserId() const {
    return ChannelTag() + "_" + AccountStore::Get().PublicNumber();
}

bool ChannelManager::IsSelf(const std::string& publishedId) const {
    return publishedId == PublicUserId() || publishedId == FullUserId();
}

}  // namespace fg
