#include "services/ChannelManager.h"

#include "core/util/FGRandomHexId.h"
#include "engine/files/Entries.h"
#include "services/AccountStore.h"

namespace fg {

DevChannelAdapter::DevChannelAdapter() {
    constexpr const char* kKey = "Key_DeviceAccountId";
    std::string id = Entries().GetText(kKey);
    if (id.empty()) {
        id = FGRandomHexId::NewId();
        Entries().SetText(kKey, id);
    }
    AccountStore::Get().SetAccountId(id);
}

std::string ChannelManager::FullUserId() const {
    return ChannelTag() + "_" + AccountStore::Get().AccountId();
}

}  // namespace fg
