#include "net/RoomDisconnectWatcher.h"

#include "core/scene/SceneSwitcher.h"
#include "engine/net/Net.h"
#include "engine/ui/text/Texts.h"

namespace fg {

RoomDisconnectWatcher::RoomDisconnectWatcher() {
    Net& net = Net::Get();
    if (net.IsGuest()) net.onDisconnected.Add(this, &RoomDisconnectWatcher::OnDisconnected);
}

void RoomDisconnectWatcher::OnDisconnected() {
    SceneSwitcher::Get().GoToLanLobby(Texts::Get().Find("Manual/Error/ServerGone"));
}

}  // namespace fg
