#include "engine/frame/WorkBudget.h"
#include "engine/net/NetObject.h"
#include "engine/net/NetSessionKinds.h"
#include "engine/os/System.h"

// What a session sends and hears
namespace engine {
namespace {

// Of one client's messages; real ones need far less. The rest waits, so that nobody can make the game stand still.
constexpr float kWorkAFrame = 0.004f;         // seconds
constexpr size_t kMostWaiting = 1024 * 1024;  // bytes

float RealSecondsSince(std::chrono::steady_clock::time_point then) {
    return std::chrono::duration<float>(std::chrono::steady_clock::now() - then).count();
}

}  // namespace

// --- Sending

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
        const LogLimit::Use limited(othersLines_);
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
    Log::Info("nobody here has ever known the message {:08x}", type);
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
    const LogLimit::Use limited(othersLines_);
    const WorkBudget budget;
    uint32_t run = run_;
    std::vector<TcpLinks::Event> events = links_->TakeEvents();
    for (size_t i = 0; i < events.size(); ++i) {
        if (budget.IsSpent()) return links_->PutBack(std::move(events), i);
        TcpLinks::Event& event = events[i];
        NetConnection* connection = IsServer() ? FindLink(event.link) : nullptr;
        (connection ? connection->lastHeard_ : lastHeard_) = std::chrono::steady_clock::now();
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
    return IsGuest() && isConnected_ ? RealSecondsSince(lastHeard_) : 0;
}

float NetConnection::Silence() const {
    return IsLocal() ? 0 : RealSecondsSince(lastHeard_);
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
    const LogLimit::Use limited(othersLines_);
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
    if (run == run_ && reader.HasFailed()) Log::Warning("client {} sent something that can't be read", connection.id_);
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
