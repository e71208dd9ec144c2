#include "net/NetMessageRouter.h"

#include "core/FGLog.h"
#include "engine/net/NetSession.h"

namespace fg {

NetMessageRouter::NetMessageRouter(NetSession& session) : session_(session) {
    session_.SetRelayHandler([this](NetConnection* sender, uint8_t id, uint32_t receiver, const std::string& payload) {
        return Dispatch(sender, {id, receiver}, payload);
    });
}

NetMessageRouter::~NetMessageRouter() {
    session_.SetRelayHandler(nullptr);
}

void NetMessageRouter::Register(Key key, Entry entry) {
    if (handlers_.size() >= mostHandlers_) ForgetTheGone();
    Entry& place = handlers_[key];
    if (place.owner.IsSameUse()) {
        FGLog::LogError("route {} of the object {} has a receiver already", key.id, key.receiver);
    }
    place = std::move(entry);
}

void NetMessageRouter::ForgetTheGone() {
    constexpr size_t kFew = 64;
    std::erase_if(handlers_, [](const auto& each) { return !each.second.owner.IsSameUse(); });
    mostHandlers_ = std::max(kFew, handlers_.size() * 2);
}

bool NetMessageRouter::Dispatch(NetConnection* sender, Key key, const std::string& payload) const {
    const auto found = handlers_.find(key);
    if (found == handlers_.end() || !found->second.owner.IsSameUse()) return false;
    const Handler handler = found->second.handler;  // it may be replaced meanwhile
    return handler(sender, payload);
}

void NetMessageRouter::SendToObject(uint8_t id, uint32_t receiver, const std::string& payload) {
    if (HasRemoteClients()) session_.Relay(id, receiver, payload);
}

bool NetMessageRouter::HasRemoteClients() const {
    return session_.IsServer() ? session_.HasRemoteClients() : session_.IsConnected();
}

}  // namespace fg
