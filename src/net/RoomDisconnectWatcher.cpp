#include "net/RoomDisconnectWatcher.h"

#include "app/flow/SceneSwitcher.h"
#include "engine/net/Net.h"

namespace fg {

RoomDisconnectWatcher::RoomDisconnectWatcher() {
    Net& net = Net::Get();
    if (net.IsClient() && !net.IsServer()) net.onDisconnected.Add(this, &RoomDisconnectWatcher::OnDisconnected);
}

void RoomDisconnectWatcher::OnDisconnected() {
    SceneSwitcher::Get().GoToLanLobby();
}

}  // namespace fg
