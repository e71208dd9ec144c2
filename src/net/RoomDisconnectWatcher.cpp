#include "net/RoomDisconnectWatcher.h"

#include "core/scene/SceneSwitcher.h"
#include "engine/net/Net.h"

namespace fg {

RoomDisconnectWatcher::RoomDisconnectWatcher() {
    Net& net = Net::Get();
    if (net.IsGuest()) net.onDisconnected.Add(this, &RoomDisconnectWatcher::OnDisconnected);
}

void RoomDisconnectWatcher::OnDisconnected() {
    SceneSwitcher::Get().LeaveLostHost();
}

}  // namespace fg
