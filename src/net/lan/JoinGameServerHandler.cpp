#include "net/lan/JoinGameServerHandler.h"

#include "engine/net/Net.h"
#include "engine/objects/Templates.h"
#include "net/lan/LanJoinCheck.h"
#include "net/lan/Mono_LanGameRoom_Player.h"

namespace fg {

JoinGameServerHandler::JoinGameServerHandler() {
    Net::Get().HandleOnServer<NetMsg_LanGameRoom_ClientRequest_JoinGame>(this, &JoinGameServerHandler::OnRequest);
}

JoinGameServerHandler::~JoinGameServerHandler() {
    Net::Get().StopHandlingOnServer<NetMsg_LanGameRoom_ClientRequest_JoinGame>();
}

void JoinGameServerHandler::OnRequest(NetConnection& connection, const NetMsg_LanGameRoom_ClientRequest_JoinGame&) {
    const std::string& id = LanJoinCheck::Get().PlayerOf(connection);
    if (id.empty() || connection.Player()) {
        return Log::Warning("client {} can't come into the room: {}", connection.Id(),
                            id.empty() ? "it hasn't asked whether it may" : "it is there already");
    }
    Node* player = Instantiate("NetSync_LanGameRoom_Player");
    if (!player) return;
    player->Get<Mono_LanGameRoom_Player>()->SetGID(id);
    Net::Get().SetPlayer(connection, *player);
}

}  // namespace fg
