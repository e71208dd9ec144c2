#include "engine/net/NetSession.h"

#include <bit>

#include "engine/net/NetObject.h"
#include "engine/net/NetTransform.h"
#include "engine/net/TcpLinks.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Templates.h"
#include "engine/os/System.h"

namespace engine {

enum class NetSession::Kind : uint8_t {
    Ready = TcpLinks::kFirstKind,  // to the server
    NotReady,                      // to a client
    Spawn,
    Unspawn,
    Changes,  // both ways; those to a client begin with their moment
    Call,
    Message,  // both ways
    Relay,    // both ways
};

namespace {

constexpr size_t kLargestBatch = 64 * 1024;  // of changes in one message

// Of one client's messages; real ones need far less. The rest waits, so that nobody can make the game stand still.
constexpr float kWorkAFrame = 0.004f;         // seconds
constexpr size_t kMostWaiting = 1024 * 1024;  // bytes

template <class... Values>
std::string Packed(const Values&... values) {
    WireWriter writer;
    writer(values...);
    return writer.Take();
}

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

// --- Objects

void NetSession::SetTemplates(const std::vector<std::string>& names) {
    templates_ = {names.begin(), names.end()};
}

void NetSession::SetPool(TakeObject take, GiveBackObject giveBack) {
    take_ = std::move(take);
    giveBack_ = std::move(giveBack);
}

uint32_t NetSession::Spawn(Node& node, int owner) {
    if (!IsServer()) {
        Log::Error("{}: only the server spawns", node.Path());
        return 0;
    }
    NetObject& object = node.GetOrAdd<NetObject>();
    if (object.session_) object.session_->Unspawn(object.id_);  // nobody has told the clients of its former end yet
    uint32_t id = nextObject_++;
    object.Begin(*this, id);
    object.ownerId_ = owner;
    const NetConnection* ownerConnection = FindConnection(owner);
    object.isMine_ = ownerConnection && ownerConnection->IsLocal();
    objects_[id] = &object;

    object.Tell("OnStartServer", &NetComponent::OnStartServer);
    if (!objects_.count(id)) return 0;
    object.ForgetChanges();  // they are part of the first state
    FlushChanges();
    for (const auto& connection : connections_) {
        if (connection->isReady_ && !connection->IsLocal()) SendSpawn(*connection, object);
    }
    if (isReady_) object.StartClient();
    return id;
}

uint32_t NetSession::SetPlayer(NetConnection& connection, Node& object) {
    connection.player_ = &object;
    return Spawn(object, connection.id_);
}

void NetSession::SendSpawn(NetConnection& connection, const NetObject& object) {
    const std::string& name = object.TemplateName();
    if (!templates_.count(name)) Log::Error("{} isn't among the networked templates", name);
    WireWriter writer;
    writer(Kind::Spawn, object.id_, name, object.GetNode().Position(), NetTransform::EulerOf(object.GetNode()),
           object.ownerId_ == connection.id_);
    writer.LogBadNumber(name);
    object.WriteAll(writer);
    Put(connection, writer.Data());
}

void NetSession::ReadSpawn(WireReader& reader) {
    auto id = reader.Get<uint32_t>();
    auto name = reader.Get<std::string>();
    Vec3 position = reader.Get<Vec3>();
    Vec3 euler = reader.Get<Vec3>();
    bool isMine = reader.Get<bool>();
    if (reader.HasFailed() || objects_.count(id)) return reader.Fail();
    if (!templates_.count(name)) return Log::Error("the server spawned {}, which isn't a networked template", name);

    Node* node = nullptr;
    Guarded(name, [&] { node = take_(name, position, euler); });
    if (!node) return;
    NetObject& object = node->GetOrAdd<NetObject>();
    if (object.session_) return Log::Error("the pool gave {} twice", node->Path());
    object.Begin(*this, id);
    object.isMine_ = isMine;
    objects_[id] = &object;
    object.ReadAll(reader);
    if (reader.HasFailed()) {
        Log::Error("the state of {} can't be read", name);
        return GiveBack(id);
    }
    if (objects_.count(id)) object.StartClient();
}

void NetSession::Unspawn(Node& node) {
    NetObject* object = node.Get<NetObject>();
    if (object && object->session_ == this) Unspawn(object->id_);
}

void NetSession::Unspawn(uint32_t netId) {
    auto found = objects_.find(netId);
    if (found == objects_.end()) return;
    NetObject& object = *found->second;
    FlushChanges();
    objects_.erase(found);
    if (IsServer()) SendToReady(Packed(Kind::Unspawn, netId));
    object.End();
}

void NetSession::Forget(NetObject& object) {
    objects_.erase(object.id_);
    if (IsServer()) SendToReady(Packed(Kind::Unspawn, object.id_));
    object.session_ = nullptr;
    object.id_ = 0;
}

void NetSession::GiveBack(uint32_t id) {
    auto found = objects_.find(id);
    if (found == objects_.end()) return;
    Node& node = found->second->GetNode();
    bool isInUse = found->second->IsSpawnedUse();
    Unspawn(id);
    if (isInUse) Guarded("giving back an object", [&] { giveBack_(node); });
}

void NetSession::GiveAllBack() {
    for (uint32_t id : ObjectIds()) GiveBack(id);
}

std::vector<uint32_t> NetSession::ObjectIds() const {
    std::vector<uint32_t> ids;
    ids.reserve(objects_.size());
    for (const auto& [id, object] : objects_) ids.push_back(id);
    return ids;
}

Node* NetSession::FindObject(uint32_t netId) const {
    auto found = objects_.find(netId);
    return found == objects_.end() || !found->second->IsSpawnedUse() ? nullptr : &found->second->GetNode();
}

// --- Changes and calls

void NetSession::NoteChanged(NetObject& object) {
    if (!std::exchange(object.isListedAsChanged_, true)) changed_.push_back(object.id_);
}

void NetSession::FlushChanges() {
    onSend();
    if (changed_.empty()) return;
    bool isHeard = IsServer() ? HasRemoteClients() : isConnected_;
    WireWriter batch;
    WireWriter values;
    int64_t last = 0;
    const auto finish = [&] {
        if (batch.Size() == 0) return;
        last = 0;
        if (IsServer()) {
            SendToReady(Packed(Kind::Changes, NetTransform::TellMoment()) + batch.Take());
        } else {
            PutToServer(Packed(Kind::Changes) + batch.Take());
        }
    };
    for (uint32_t id : std::exchange(changed_, {})) {
        auto found = objects_.find(id);
        if (found == objects_.end()) continue;
        NetObject& object = *found->second;
        object.isListedAsChanged_ = false;
        // What happens to it in its pool or in its next life isn't meant for the clients' copies.
        if (isHeard && object.IsSpawnedUse() && object.HasChanges()) {
            values.Clear();
            object.WriteChanges(values);
            batch.Varint(detail::ZigZag(id - last));
            batch(values.Data());
            last = id;
        }
        object.ForgetChanges();
        if (batch.Size() > kLargestBatch) finish();
    }
    finish();
}

void NetSession::ReadChanges(WireReader& reader, const NetConnection* from) {
    uint32_t run = run_;
    int64_t id = 0;
    if (!from) NetTransform::HearMoment(reader.Get<uint64_t>());
    while (reader.Remaining() > 0 && run == run_) {
        id += detail::UnZigZag(reader.Varint());
        std::string_view bytes = reader.Bytes(reader.Varint());
        auto found = objects_.find(static_cast<uint32_t>(id));
        // It may have gone meanwhile.
        if (reader.HasFailed() || found == objects_.end() || !found->second->IsSpawnedUse()) continue;
        if (from && found->second->ownerId_ != from->id_) continue;

        if (from) FlushChanges();  // what the others know before they hear of this
        WireReader values(bytes);
        found->second->ReadChanges(values, from != nullptr);
        if (values.HasFailed() && from) return reader.Fail();
        if (values.HasFailed()) Log::Error("changes of the object {} can't be read", id);
        if (from) SendToReady(Packed(Kind::Changes, NetTransform::TellMoment(), id, std::string(bytes)), from);
    }
}

void NetSession::SendCall(uint32_t object, uint8_t component, uint8_t call, const std::string& arguments) {
    FlushChanges();
    std::string bytes = Packed(Kind::Call, object, component, call) + arguments;
    SendToReady(bytes);
    if (isReady_) toOwnClient_.push_back(std::move(bytes));
}

// --- Messages

void NetSession::SendMessageToServer(const std::string& packed) {
    FlushChanges();
    PutToServer(Packed(Kind::Message) + packed);
}

void NetSession::SendMessageTo(NetConnection& connection, const std::string& packed) {
    FlushChanges();
    Put(connection, Packed(Kind::Message) + packed);
}

void NetSession::SendMessageToAll(const std::string& packed, const NetConnection* except) {
    FlushChanges();
    std::string bytes = Packed(Kind::Message) + packed;
    for (const auto& connection : connections_) {
        if (connection.get() != except) Put(*connection, bytes);
    }
}

void NetSession::Relay(uint8_t route, uint32_t target, std::string_view bytes) {
    FlushChanges();
    std::string relayed = Packed(Kind::Relay, route, target).append(bytes);
    if (!IsServer()) return PutToServer(relayed);
    for (const auto& connection : connections_) {
        if (!connection->IsLocal()) Put(*connection, relayed);
    }
}

void NetSession::SendToReady(const std::string& bytes, const NetConnection* except) {
    for (const auto& connection : connections_) {
        if (connection->isReady_ && !connection->IsLocal() && connection.get() != except) Put(*connection, bytes);
    }
}

void NetSession::Put(NetConnection& connection, std::string_view bytes) {
    if (connection.IsLocal()) {
        toOwnClient_.emplace_back(bytes);
    } else if (connection.isLeaving_) {
        return;
    } else if (bytes.size() > settings_.largestMessage) {
        Log::Error("a message of {} bytes is too large to be sent", bytes.size());
    } else if (connection.outbox_.size() + bytes.size() > settings_.longestQueue) {
        Log::Warning("client {} asks for more than can be sent", connection.id_);
        connection.outbox_ = {};
        Disconnect(connection);
    } else {
        TcpLinks::AppendMessage(connection.outbox_, bytes);
    }
}

void NetSession::PutToServer(std::string_view bytes) {
    if (IsServer()) {
        toServer_.emplace_back(bytes);
    } else if (bytes.size() > settings_.largestFromClient) {
        Log::Error("a message of {} bytes is too large to be sent", bytes.size());
    } else if (isConnected_) {
        TcpLinks::AppendMessage(outbox_, bytes);
    }
}

/// A copy, since it may be replaced while it runs; empty when there is none.
template <class Handler>
Handler NetSession::HandlerOf(const Handlers<Handler>& handlers, uint32_t type) {
    auto found = handlers.find(type);
    if (found != handlers.end()) return found->second.second;
    if (std::has_single_bit(++unknownMessages_)) Log::Info("nobody here has ever known the message {:08x}", type);
    return {};
}

// --- The frame

void NetSession::Send() {
    FlushChanges();
    if (!links_) return;
    const auto send = [this](uint32_t link, std::string& outbox) {
        if (outbox.empty()) return;
        bytesSent_ += outbox.size();
        links_->Send(link, std::exchange(outbox, {}));
    };
    for (const auto* list : {&connections_, &strangers_}) {
        for (const auto& connection : *list) send(connection->link_, connection->outbox_);
    }
    send(serverLink_, outbox_);
}

void NetSession::Receive() {
    lan_.Update(connections_.size() <= settings_.mostConnections || (links_ && links_->FindSurplus()));
    uint32_t run = run_;
    TakeWaiting();
    if (run != run_) return;
    ReceiveFromLinks();
    if (run != run_) return;
    for (const std::string& bytes : std::exchange(toServer_, {})) {
        ReceiveFromClient(*FindLink(0), bytes);
        if (run != run_) return;
    }
    for (const std::string& bytes : std::exchange(toOwnClient_, {})) {
        ReceiveFromServer(bytes);
        if (run != run_) return;
    }
}

void NetSession::ReceiveFromLinks() {
    if (!links_) return;
    uint32_t run = run_;
    for (TcpLinks::Event& event : links_->TakeEvents()) {
        if (!IsServer()) lastHeard_ = std::chrono::steady_clock::now();
        NetConnection* connection = IsServer() ? FindLink(event.link) : nullptr;
        switch (event.kind) {
            case TcpLinks::Event::Kind::Opened:
                if (IsServer() && doorQuestion_) {
                    strangers_.push_back(MakeConnection(event.link));
                    strangers_.back()->isStranger_ = true;
                } else if (IsServer()) {
                    Welcome(MakeConnection(event.link));
                } else {
                    isConnected_ = true;
                    onConnected();
                }
                break;
            case TcpLinks::Event::Kind::Message:
                if (!IsServer()) {
                    ReceiveFromServer(event.data);
                } else if (connection && connection->isStranger_) {
                    ReceiveFromStranger(*connection, event.data);
                } else if (connection) {
                    TakeFromClient(*connection, std::move(event.data));
                }
                break;
            case TcpLinks::Event::Kind::RoundTrip:
                (connection ? connection->roundTrip_ : roundTrip_) = event.seconds;
                break;
            case TcpLinks::Event::Kind::Closed:
                Lose(event.link, event.data);
                break;
        }
        if (run != run_) return;
    }
}

float NetSession::Silence() const {
    const std::chrono::duration<float> silence = std::chrono::steady_clock::now() - lastHeard_;
    return IsGuest() && isConnected_ ? silence.count() : 0;
}

void NetSession::ReceiveFromStranger(NetConnection& stranger, std::string_view bytes) {
    WireReader reader(bytes);
    if (reader.Get<Kind>() != Kind::Message || reader.Get<uint32_t>() != doorQuestion_) return;
    ReceiveFromClient(stranger, bytes);
}

void NetSession::TakeFromClient(NetConnection& connection, std::string bytes) {
    if (connection.workTime_ >= kWorkAFrame || !connection.waiting_.empty()) {
        connection.waitingBytes_ += bytes.size() + sizeof(bytes);
        connection.waiting_.push_back(std::move(bytes));
        if (connection.waitingBytes_ <= kMostWaiting || connection.isLeaving_) return;
        Log::Warning("client {} asks for more than can be answered", connection.id_);
        return Disconnect(connection);
    }
    WorkFor(connection, bytes);
}

void NetSession::WorkFor(NetConnection& connection, std::string_view bytes) {
    const auto begin = WorkTime();
    const uint32_t run = run_;
    ReceiveFromClient(connection, bytes);
    const std::chrono::duration<float> time = WorkTime() - begin;
    if (run == run_) connection.workTime_ += time.count();
}

void NetSession::TakeWaiting() {
    const uint32_t run = run_;
    for (size_t i = 0; run == run_ && i < connections_.size(); ++i) {
        NetConnection& connection = *connections_[i];
        connection.workTime_ = 0;
        while (!connection.waiting_.empty() && connection.workTime_ < kWorkAFrame) {
            const std::string message = std::move(connection.waiting_.front());
            connection.waiting_.pop_front();
            connection.waitingBytes_ -= message.size() + sizeof(message);
            WorkFor(connection, message);
            if (run != run_) return;
        }
    }
}

void NetSession::ReceiveFromClient(NetConnection& connection, std::string_view bytes) {
    if (connection.isLeaving_) return;
    uint32_t run = run_;
    WireReader reader(bytes);
    switch (reader.Get<Kind>()) {
        case Kind::Ready:
            if (reader.Get<uint32_t>() == connection.sceneChanges_ && !reader.HasFailed()) MakeReady(connection);
            break;
        case Kind::Changes:
            ReadChanges(reader, &connection);
            break;
        case Kind::Message: {
            ServerHandler handler = HandlerOf(serverHandlers_, reader.Get<uint32_t>());
            Guarded("message from a client", [&] {
                if (handler && !handler(connection, reader)) reader.Fail();
            });
            break;
        }
        case Kind::Relay:
            JudgeRelayed(connection, bytes, reader);
            break;
        default:
            reader.Fail();
    }
    if (run != run_ || !reader.HasFailed()) return;
    // Not for each: there may be thousands.
    if (std::has_single_bit(++connection.unreadable_)) {
        Log::Warning("client {} sent something that can't be read, {} times now", connection.id_,
                     connection.unreadable_);
    }
}

void NetSession::JudgeRelayed(NetConnection& sender, std::string_view bytes, WireReader& reader) {
    const auto route = reader.Get<uint8_t>();
    const auto target = reader.Get<uint32_t>();
    const std::string relayed(reader.Bytes(reader.Remaining()));
    if (reader.HasFailed() || !relayHandler_) return;
    const uint32_t run = run_;
    bool goesOn = false;
    Guarded("relayed message", [&] { goesOn = relayHandler_(&sender, route, target, relayed); });
    if (!goesOn || run != run_) return;
    for (const auto& other : connections_) {
        if (other.get() != &sender && !other->IsLocal()) Put(*other, bytes);
    }
}

void NetSession::ReceiveFromServer(std::string_view bytes) {
    WireReader reader(bytes);
    switch (reader.Get<Kind>()) {
        case Kind::NotReady:
            isReady_ = false;
            ++sceneChanges_;
            GiveAllBack();
            break;
        case Kind::Spawn:
            ReadSpawn(reader);
            break;
        case Kind::Unspawn:
            GiveBack(reader.Get<uint32_t>());
            break;
        case Kind::Changes:
            ReadChanges(reader, nullptr);
            break;
        case Kind::Call: {
            auto found = objects_.find(reader.Get<uint32_t>());
            if (found != objects_.end() && found->second->IsSpawnedUse()) found->second->RunCall(reader);
            break;
        }
        case Kind::Message: {
            ClientHandler handler = HandlerOf(clientHandlers_, reader.Get<uint32_t>());
            Guarded("message from the server", [&] {
                if (handler && !handler(reader)) reader.Fail();
            });
            break;
        }
        case Kind::Relay: {
            auto route = reader.Get<uint8_t>();
            auto target = reader.Get<uint32_t>();
            std::string relayed(reader.Bytes(reader.Remaining()));
            if (reader.HasFailed() || !relayHandler_) break;
            Guarded("relayed message", [&] { relayHandler_(nullptr, route, target, relayed); });
            break;
        }
        default:
            reader.Fail();
    }
    // What follows is whole again: better to miss this than the rest of the game.
    if (reader.HasFailed()) Log::Error("the server sent something that can't be read");
}

}  // namespace engine
