#include "net/ShareBBNetSync.h"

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

struct ShareBBNetSync::NetMsg_ClientRequest_InitSync_ShareBB {};

/// All records.
struct ShareBBNetSync::NetMsg_ServerResponse_InitSync_ShareBB {
    std::string data;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(data);
    }
};

void ShareBBNetSync::Start(OSOPropertyReader& properties) {
    properties_ = &properties;
    session_.HandleOnServer<Msg_Changed>(this, &ShareBBNetSync::OnGuestChanged);
    session_.HandleOnClient<Msg_Changed>(this, &ShareBBNetSync::OnHostChanged);
    session_.HandleOnServer<NetMsg_ClientRequest_InitSync_ShareBB>(this, &ShareBBNetSync::OnRequest);
    session_.HandleOnClient<NetMsg_ServerResponse_InitSync_ShareBB>(this, &ShareBBNetSync::OnResponse);
}

ShareBBNetSync::Msg_Changed ShareBBNetSync::Changed(const ShareBB_Value& value) {
    Proto_ShareBB_EachRecord record = ShareBBTableReader::ToRecord(value);
    return {WriteMessage(record)};
}

void ShareBBNetSync::Send(ShareBB_Value& value) {
    const bool isAlone = session_.IsServer() ? !session_.HasRemoteClients() : !session_.IsConnected();
    if (isAlone) return;
    const Msg_Changed change = Changed(value);
    if (session_.IsServer()) {
        session_.SendToAll(change);
    } else {
        session_.SendToServer(change);
    }
}

void ShareBBNetSync::OnGuestChanged(NetConnection& guest, const Msg_Changed& change) {
    Proto_ShareBB_EachRecord record;
    if (!ReadMessage(change.data, record, "property")) return;
    if (!judge_ || !judge_(guest, record.db_type(), record.tablekey(), record.recordkey())) {
        Log::Warning("Player {} may not change {} of {}", guest.Id(), record.recordkey(), record.tablekey());
        const ShareBB_Table* table = properties_->FindTable(record.db_type(), record.tablekey(), false);
        const ShareBB_Value* value = table ? table->Get(record.recordkey()) : nullptr;
        if (value) session_.SendTo(guest, Changed(*value));  // takes back what the guest has set at home
        return;
    }
    if (ShareBBTableReader::ApplyRecord(*properties_, record)) session_.SendToAll(change, &guest);
}

void ShareBBNetSync::OnHostChanged(const Msg_Changed& change) {
    if (session_.IsServer()) return;  // the host has it already
    Proto_ShareBB_EachRecord record;
    if (ReadMessage(change.data, record, "property")) ShareBBTableReader::ApplyRecord(*properties_, record);
}

void ShareBBNetSync::OnRequest(NetConnection& guest, const NetMsg_ClientRequest_InitSync_ShareBB&) {
    Proto_ShareBB_SaveData data = ShareBBTableReader::CollectAll(*properties_);
    session_.SendTo(guest, NetMsg_ServerResponse_InitSync_ShareBB{WriteMessage(data)});
}

void ShareBBNetSync::OnResponse(const NetMsg_ServerResponse_InitSync_ShareBB& response) {
    Proto_ShareBB_SaveData data;
    if (session_.IsServer() || !ReadMessage(response.data, data, "properties")) return;
    ShareBBTableReader::ApplyAll(*properties_, data);
    isLoaded_ = true;
}

Routine<> ShareBBNetSync::LoadFromHost() {
    isLoaded_ = false;
    session_.SendToServer(NetMsg_ClientRequest_InitSync_ShareBB{});
    for (HostWait wait(session_); !isLoaded_; wait.Check()) co_await NextFrame();
}

}  // namespace fg
