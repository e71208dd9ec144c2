#include "engine/net/NetSession.h"

#include "engine/net/NetObject.h"
#include "engine/net/NetSessionKinds.h"
#include "engine/objects/Templates.h"

namespace engine {
namespace {

Node* InstantiateAt(const std::string& templateName, Vec3 position, Vec3 euler) {
    Node* node = Instantiate(templateName);
    if (!node) return nullptr;
    node->SetLocalPosition(position);
    node->SetLocalEuler(euler);
    return node;
}

}  // namespace

NetSession::NetSession(NetSettings settings) : settings_(std::move(settings)), lan_(settings_.protocol) {
    SetPool(InstantiateAt, [](Node& node) { node.Destroy(); });
}

NetSession::~NetSession() {
    Stop();
}

// --- Roles

void NetSession::StartHost() {
    Stop();
    role_ = Role::Host;
    isConnected_ = true;
    Welcome(MakeConnection(0));
    onConnected();
}

std::optional<uint16_t> NetSession::OpenToOthers(uint16_t port) {
    if (!IsServer()) {
        Log::Error("only a host can be opened to others");
        return std::nullopt;
    }
    if (port_) return port_;
    std::optional<uint16_t> real = Links().Listen(port);
    if (!real) Log::Error("no free port from {} on", port);
    port_ = real.value_or(0);
    return real;
}

void NetSession::StartClient(const std::string& address, uint16_t port) {
    Stop();
    role_ = Role::Client;
    serverLink_ = Links().Connect(address, port);
}

void NetSession::Advertise(const std::string& info) {
    if (port_) lan_.Advertise(port_, info);
}

void NetSession::Stop() {
    if (role_ == Role::None) return;
    lan_.StopAdvertising();
    Send();
    ++run_;
    if (role_ == Role::Client) GiveAllBack();
    while (!objects_.empty()) Unspawn(objects_.begin()->first);
    changed_.clear();
    connections_.clear();
    strangers_.clear();
    links_.reset();
    outbox_.clear();
    toServer_.clear();
    toOwnClient_.clear();
    role_ = Role::None;
    isConnected_ = isReady_ = false;
    sceneChanges_ = 0;
    port_ = 0;
    serverLink_ = 0;
    nextConnection_ = 0;
    roundTrip_ = 0;
    othersLines_ = {};
}

TcpLinks& NetSession::Links() {
    if (!links_) links_ = std::make_unique<TcpLinks>(settings_, doorQuestion_ != 0);
    return *links_;
}

// --- Connections

std::unique_ptr<NetConnection> NetSession::MakeConnection(uint32_t link) {
    auto connection = std::make_unique<NetConnection>();
    connection->id_ = nextConnection_++;
    connection->link_ = link;
    return connection;
}

void NetSession::Welcome(std::unique_ptr<NetConnection> connection) {
    connections_.push_back(std::move(connection));
    onClientConnected(*connections_.back());
}

bool NetSession::Admit(NetConnection& connection) {
    if (!connection.isStranger_) return true;
    if (links_->CountAdmitted() >= settings_.mostConnections) {
        const uint32_t surplus = links_->FindSurplus(connection.link_);
        if (!surplus) return false;
        Disconnect(*FindLink(surplus));
    }
    auto stranger = std::ranges::find(strangers_, &connection, &std::unique_ptr<NetConnection>::get);
    std::unique_ptr<NetConnection> admitted = std::move(*stranger);
    strangers_.erase(stranger);
    admitted->isStranger_ = false;
    links_->Admit(admitted->link_);
    Welcome(std::move(admitted));
    return true;
}

NetConnection* NetSession::FindConnection(int id) const {
    for (const auto& connection : connections_) {
        if (connection->id_ == id) return connection.get();
    }
    return nullptr;
}

NetConnection* NetSession::FindLink(uint32_t link) const {
    for (const auto* list : {&connections_, &strangers_}) {
        for (const auto& connection : *list) {
            if (connection->link_ == link) return connection.get();
        }
    }
    return nullptr;
}

void NetSession::Disconnect(NetConnection& connection) {
    if (connection.IsLocal() || std::exchange(connection.isLeaving_, true)) return;
    links_->Close(connection.link_, "it was sent away");
}

void NetSession::Lose(uint32_t link, const std::string& reason) {
    if (role_ == Role::Client) {
        Log::Info("no connection with the server: {}", reason);
        isConnected_ = false;
        isSentAway_ = reason == TcpLinks::kLeft;
        isOtherProtocol_ = reason == TcpLinks::kOtherProtocol;
        return onDisconnected();
    }
    NetConnection* connection = FindLink(link);
    if (!connection) return;
    if (connection->isStranger_) {
        std::erase_if(strangers_, [&](const auto& each) { return each.get() == connection; });
        return;
    }
    int id = connection->id_;
    Log::Info("client {} has gone: {}", id, reason);
    uint32_t run = run_;
    onClientDisconnected(*connection);
    for (uint32_t object : ObjectIds()) {
        auto found = objects_.find(object);
        if (found != objects_.end() && found->second->ownerId_ == id) GiveBack(object);
        if (run != run_) return;
    }
    if (run != run_) return;
    std::erase_if(connections_, [&](const auto& each) { return each->id_ == id; });
}

void NetSession::SetReady() {
    if (!isConnected_ || isReady_) return;
    isReady_ = true;
    if (IsServer()) {
        MakeReady(*FindLink(0));
    } else {
        PutToServer(Packed(Kind::Ready, sceneChanges_));
    }
}

void NetSession::MakeReady(NetConnection& connection) {
    if (connection.isReady_) return;
    FlushChanges();  // the newcomer gets them with the full state
    connection.isReady_ = true;
    for (uint32_t id : ObjectIds()) {
        auto found = objects_.find(id);
        if (found == objects_.end() || !found->second->IsSpawnedUse()) continue;
        if (connection.IsLocal()) {
            found->second->StartClient();
        } else {
            SendSpawn(connection, *found->second);
        }
    }
}

void NetSession::SetAllNotReady() {
    for (const auto& connection : connections_) {
        connection->isReady_ = false;
        if (connection->IsLocal()) continue;
        ++connection->sceneChanges_;
        Put(*connection, Packed(Kind::NotReady));
    }
    isReady_ = false;
}

}  // namespace engine
