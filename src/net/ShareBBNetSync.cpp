#include "net/ShareBBNetSync.h"

#include <unordered_set>

#include "core/FGLog.h"
#include "data/meta/objects/ShareBBTableReader.h"
#include "data/schema/MessageIO.h"
#include "engine/net/NetSession.h"
#include "net/HostWait.h"
#include "proto_game_core.pb.h"

namespace fg {
/// One record.
struct ShareBBNetSync::Msg_Changed {
    std::string data;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(data);
    }
};

struct ShareBBNetSync::Msg_Changes {
    std::vector<std::string> newNames;  ///< their numbers follow on those that the guests know
    struct Record {
        uint8_t dbType = 0;
        uint32_t table = 0, key = 0;
        uint8_t dataType = 0;
        std::string data;
        template <class Wire>
        void Serialize(Wire& wire) {
            wire(dbType, table, key, dataType, data);
        }
    };
    std::vector<Record> records;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(newNames, records);
    }
};

struct ShareBBNetSync::NetMsg_ClientRequest_InitSync_ShareBB {};

/// All records; none for whoever has them already, and only numbers the names anew.
struct ShareBBNetSync::NetMsg_ServerResponse_InitSync_ShareBB {
    std::string data;
    std::vector<std::string> names;  ///< as they are numbered
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(data, names);
    }
};

void ShareBBNetSync::Start(OSOPropertyReader& properties) {
    properties_ = &properties;
    session_.HandleOnServer<Msg_Changed>(this, &ShareBBNetSync::OnGuestChanged);
    session_.HandleOnClient<Msg_Changed>(this, &ShareBBNetSync::OnHostChanged);
    session_.HandleOnClient<Msg_Changes>(this, &ShareBBNetSync::OnHostChanges);
    session_.onSend.Add(this, &ShareBBNetSync::SendGathered);
    session_.HandleOnServer<NetMsg_ClientRequest_InitSync_ShareBB>(this, &ShareBBNetSync::OnRequest);
    session_.HandleOnClient<NetMsg_ServerResponse_InitSync_ShareBB>(this, &ShareBBNetSync::OnResponse);
}

ShareBBNetSync::Msg_Changed ShareBBNetSync::Changed(const ShareBB_Value& value) {
    Proto_ShareBB_EachRecord record = ShareBBTableReader::ToRecord(value);
    return {WriteMessage(record)};
}

void ShareBBNetSync::Send(ShareBB_Value& value) {
    if (!session_.IsServer()) {
        if (session_.IsConnected()) session_.SendToServer(Changed(value));
    } else if (session_.HasRemoteClients()) {
        gathered_.emplace_back(&value);
    }
}

void ShareBBNetSync::SendGathered() {
    if (gathered_.empty()) return;
    const std::vector<Ref<ShareBB_Value>> gathered = std::exchange(gathered_, {});  // sending comes here again
    ForgetOldNames();
    Msg_Changes changes;
    std::unordered_set<const ShareBB_Value*> sent;
    for (const Ref<ShareBB_Value>& value : gathered) {
        if (!value || !value->Table() || !sent.insert(value.Get()).second) continue;
        changes.records.push_back({.dbType = static_cast<uint8_t>(value->Table()->DBType()),
                                   .table = NumberOf(value->Table()->TableKey(), changes.newNames),
                                   .key = NumberOf(value->RecordKey(), changes.newNames),
                                   .dataType = static_cast<uint8_t>(value->RecordDataType()),
                                   .data = value->ToBytes()});
    }
    if (!changes.records.empty()) SendToInformed(changes);
}

/// Most are of objects that have gone since; those that are still needed get new numbers.
void ShareBBNetSync::ForgetOldNames() {
    constexpr size_t kMost = 4000;
    if (names_.size() < kMost) return;
    names_.clear();
    numbers_.clear();
    SendToInformed(NetMsg_ServerResponse_InitSync_ShareBB{});
}

/// To guests who have the rest already; for the others, it will be part of that.
template <class Message>
void ShareBBNetSync::SendToInformed(const Message& message, const NetConnection* except) {
    for (const int id : informed_) {
        NetConnection* guest = session_.FindConnection(id);
        if (guest && guest != except) session_.SendTo(*guest, message);
    }
}

uint32_t ShareBBNetSync::NumberOf(const std::string& name, std::vector<std::string>& newNames) {
    const auto [found, isNew] = numbers_.try_emplace(name, static_cast<uint32_t>(names_.size()));
    if (isNew) {
        names_.push_back(name);
        newNames.push_back(name);
    }
    return found->second;
}

void ShareBBNetSync::OnHostChanges(const Msg_Changes& changes) {
    names_.insert(names_.end(), changes.newNames.begin(), changes.newNames.end());
    for (const Msg_Changes::Record& change : changes.records) {
        if (std::max(change.table, change.key) >= names_.size()) continue;
        Proto_ShareBB_EachRecord record;
        record.set_db_type(change.dbType);
        record.set_tablekey(names_[change.table]);
        record.set_recordkey(names_[change.key]);
        record.set_recorddatatype(change.dataType);
        record.set_recorddata_bytes(change.data);
        ShareBBTableReader::ApplyRecord(*properties_, record);
    }
}

void ShareBBNetSync::OnGuestChanged(NetConnection& guest, const Msg_Changed& change) {
    Proto_ShareBB_EachRecord record;
    if (!ReadMessage(change.data, record, "property")) return;
    if (!judge_ || !judge_(guest, record.db_type(), record.tablekey(), record.recordkey())) {
        FGLog::LogWarning("Player {} may not change {} of {}", guest.Id(), record.recordkey(), record.tablekey());
        const ShareBB_Table* table = properties_->FindTable(record.db_type(), record.tablekey(), false);
        const ShareBB_Value* value = table ? table->Get(record.recordkey()) : nullptr;
        if (value) session_.SendTo(guest, Changed(*value));  // takes back what the guest has set at home
        return;
    }
    if (ShareBBTableReader::ApplyRecord(*properties_, record)) SendToInformed(change, &guest);
}

void ShareBBNetSync::OnHostChanged(const Msg_Changed& change) {
    if (session_.IsServer()) return;  // the host has it already
    Proto_ShareBB_EachRecord record;
    if (ReadMessage(change.data, record, "property")) ShareBBTableReader::ApplyRecord(*properties_, record);
}

void ShareBBNetSync::OnRequest(NetConnection& guest, const NetMsg_ClientRequest_InitSync_ShareBB&) {
    SendGathered();  // the names of these are among those that the guest gets
    Proto_ShareBB_SaveData data = ShareBBTableReader::CollectAll(*properties_);
    session_.SendTo(guest, NetMsg_ServerResponse_InitSync_ShareBB{WriteMessage(data), names_});
    informed_.insert(guest.Id());
}

void ShareBBNetSync::OnResponse(const NetMsg_ServerResponse_InitSync_ShareBB& response) {
    Proto_ShareBB_SaveData data;
    if (session_.IsServer() || !ReadMessage(response.data, data, "properties")) return;
    ShareBBTableReader::ApplyAll(*properties_, data);
    names_ = response.names;
    isLoaded_ = true;
}

Routine<> ShareBBNetSync::LoadFromHost() {
    isLoaded_ = false;
    session_.SendToServer(NetMsg_ClientRequest_InitSync_ShareBB{});
    for (HostWait wait(session_); !isLoaded_; wait.Check()) co_await NextFrame();
}

}  // namespace fg
