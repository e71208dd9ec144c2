#include "lobby/LanRoomEnter.h"

#include "core/scene/GameFacade.h"
#include "engine/frame/Clock.h"
#include "engine/net/Net.h"
#include "engine/objects/Templates.h"
#include "engine/ui/text/Texts.h"
#include "lobby/JoinGameServerHandler.h"
#include "lobby/LanRoomPlayerList.h"
#include "ui/scene/SceneStartError.h"

namespace fg {
namespace {

constexpr float kLongestSearch = 10;  // real seconds

Routine<> Join() {
    Net& net = Net::Get();
    net.SetReady();
    net.SendToServer(NetMsg_LanGameRoom_ClientRequest_JoinGame{});
    const auto& room = *GameFacade::Find<LanRoomPlayerList>();
    const double end = Clock::Get().RealNow() + kLongestSearch;
    while (!room.LocalPlayer()) {
        // The host may have left the room meanwhile, for the game or for good.
        if (!net.IsConnected() || Clock::Get().RealNow() > end) {
            throw SceneStartError(Texts::Get().Find("Manual/JoinFlow/RoomIsGone"));
        }
        co_await NextFrame();
    }
}

}  // namespace

Routine<> LanRoomEnter::AsHost() {
    Net& net = Net::Get();
    // Guests who came in while the host updated the map are in the former room; they have to join the new one.
    for (const auto& connection : net.Connections()) net.Disconnect(*connection);
    Node* room = Instantiate("NetSync_LanGameRoom_GlobalData");
    if (room) net.Spawn(*room);
    return Join();
}

Routine<> LanRoomEnter::AsGuest() {
    return Join();
}

}  // namespace fg
