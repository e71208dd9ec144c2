/*
 * Keeps the table of networked objects: an id enters objects_ in Spawn on the server or ReadSpawn
 * on a client and leaves it in Unspawn or Forget. Changes gather as ids in changed_ until
 * FlushChanges packs them into messages, which ReadChanges takes apart at the other end. Spawn,
 * Unspawn and SendCall flush first, so that a receiver gets changes, spawns and calls in the order
 * in which they happened. Messages name objects by id, so news of one that has gone meanwhile can
 * be skipped.
 */
#include "engine/net/NetObject.h"
#include "engine/net/NetSessionKinds.h"
#include "engine/net/NetTransform.h"
#include "engine/objects/ComponentType.h"

// What a session shares: its objects, their changes and the calls to their copies
namespace engine {
namespace {
constexpr size_t kLargestBatch = 64 * 1024;  // of changes in one message
}

void NetSession::SetTemplates(const std::vector<std::string>& names) {
    templates_ = {names.begin(), names.end()};
}

void NetSession::SetPool(TakeObject take, GiveBackObject giveBack) {
    take_ = std::move(take);
    giveBack_ = std::move(giveBack);
}

// Returns the new id, or 0 when this isn't the server or when OnStartServer took the object out of
// the session again.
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
    // The host has no message to read for its own client, so the client side starts here on the
    // same object.
    if (isReady_) object.StartClient();
    return id;
}

uint32_t NetSession::SetPlayer(NetConnection& connection, Node& object) {
    // Set before Spawn, so that the connection already has its player when OnStartServer runs.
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
    // An id that is already in use counts as a broken message, while an unknown template below is
    // only logged.
    if (reader.HasFailed() || objects_.count(id)) return reader.Fail();
    if (!templates_.count(name)) return Log::Error("the server spawned {}, which isn't a networked template", name);

    Node* node = nullptr;
    Guarded(name, [&] { node = take_(name, position, euler); });
    if (!node) return;
    NetObject& object = node->GetOrAdd<NetObject>();
    if (object.session_) return Log::Error("the pool gave {} twice", node->Path());
    object.Begin(*this, id);
    object.isMine_ = isMine;
    // Entered before the state is read, because reading it can run change handlers, and these may
    // look the object up or end it. Hence the second look into the table before StartClient.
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
    // Must come before the erasing: FlushChanges skips ids that it can't find, so the last changes
    // would be lost.
    FlushChanges();
    objects_.erase(found);
    if (IsServer()) SendToReady(Packed(Kind::Unspawn, netId));
    object.End();
}

// Unlike Unspawn, neither flushes nor calls End. If the id still waits in changed_, the next flush
// passes over it.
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
    // Asked before Unspawn, which takes the entry out of the table. An object that isn't in its
    // spawned use is unspawned but not handed to the pool.
    bool isInUse = found->second->IsSpawnedUse();
    Unspawn(id);
    if (isInUse) Guarded("giving back an object", [&] { giveBack_(node); });
}

void NetSession::GiveAllBack() {
    // Goes through a copy of the ids, since GiveBack erases from objects_ on the way.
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
    // The flag keeps an id from being listed twice between two flushes.
    if (!std::exchange(object.isListedAsChanged_, true)) changed_.push_back(object.id_);
}

void NetSession::FlushChanges() {
    // Comes before the check for emptiness, so that what it marks as changed still travels with
    // this flush.
    onSend();
    if (changed_.empty()) return;
    bool isHeard = IsServer() ? HasRemoteClients() : isConnected_;
    WireWriter batch;
    WireWriter values;
    // Ids are written as differences from the one before: 7, 9 and 4 become 7, 2 and -5. Each
    // message starts again from 0, as its reader does.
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
    // The list is taken away first; what is marked during the loop waits for the next flush.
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
        // Also done when nobody listens: whoever joins later gets the whole state with the spawn.
        object.ForgetChanges();
        // Checked after an object is written, so a message can exceed the limit by the changes of
        // its last object.
        if (batch.Size() > kLargestBatch) finish();
    }
    finish();
}

void NetSession::ReadChanges(WireReader& reader, const NetConnection* from) {
    uint32_t run = run_;
    uint32_t id = 0;
    if (!from) NetTransform::HearMoment(reader.Get<uint64_t>());
    while (reader.Remaining() > 0 && run == run_) {
        // A negative difference wraps around in 32 bits, so 9 and -5 give 4 again.
        id += static_cast<uint32_t>(detail::UnZigZag(reader.Varint()));
        std::string_view bytes = reader.Bytes(reader.Varint());
        auto found = objects_.find(id);
        // It may have gone meanwhile.
        if (reader.HasFailed() || found == objects_.end() || !found->second->IsSpawnedUse()) continue;
        // A client may change only what it owns; the rest of its message is still read.
        if (from && found->second->ownerId_ != from->id_) continue;

        if (from) FlushChanges();  // what the others know before they hear of this
        WireReader values(bytes);
        found->second->ReadChanges(values, from != nullptr);
        // Bad values from a client fail the whole message. From the server they cost just this
        // object, as the length before them tells where the next begins.
        if (values.HasFailed() && from) return reader.Fail();
        if (values.HasFailed()) Log::Error("changes of the object {} can't be read", id);
        if (from) SendToReady(Packed(Kind::Changes, NetTransform::TellMoment(), int64_t{id}, std::string(bytes)), from);
    }
}

void NetSession::SendCall(uint32_t object, uint8_t component, uint8_t call, const std::string& arguments) {
    FlushChanges();
    std::string bytes = Packed(Kind::Call, object, component, call) + arguments;
    SendToReady(bytes);
    // The host's own client gets the same bytes through a queue instead of running the call at
    // once.
    if (isReady_) toOwnClient_.push_back(std::move(bytes));
}

}  // namespace engine
