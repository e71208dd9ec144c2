/*
 * Creates the player object for a connection that asks to join the LAN room, gives it the id that
 * LanJoinCheck holds for that connection, and hands it to the network.
 */
#include "lobby/JoinGameServerHandler.h"

#include "core/FGLog.h"
#include "engine/net/Net.h"
#include "engine/objects/Templates.h"
#include "lobby/LanJoinCheck.h"
#include "lobby/Mono_LanGameRoom_Player.h"

namespace fg {

JoinGameServerHandler::JoinGameServerHandler() {
    Net::Get().HandleOnServer<NetMsg_LanGameRoom_ClientRequest_JoinGame>(this, &JoinGameServerHandler::OnRequest);
}

void JoinGameServerHandler::OnRequest(NetConnection& connection, const NetMsg_LanGameRoom_ClientRequest_JoinGame&) {
    // Keeps it at one object for each connection when a request is repeated.
    if (connection.Player()) return FGLog::LogWarning("client {} is in the room already", connection.Id());
    Node* player = Instantiate("NetSync_LanGameRoom_Player");
    if (!player) return;
    player->Get<Mono_LanGameRoom_Player>()->SetGID(LanJoinCheck::Get().PlayerOf(connection));
    Net::Get().SetPlayer(connection, *player);
}

}  // namespace fg
