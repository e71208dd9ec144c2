#include "net/RoomDisconnectWatcher.h"

#include "engine/net/Net.h"
#include "ui/scene/SceneSwitcher.h"

namespace fg {

RoomDisconnectWatcher::RoomDisconnectWatcher() {
    Net& net = Net::Get();
    if (net.IsGuest()) net.onDisconnected.Add(this, &RoomDisconnectWatcher::OnDisconnected);
}

void RoomDisconnectWatcher::OnDisconnected() {
    SceneSwitcher::Get().LeaveLostHost();
}

}  // namespace fg
