#include "play/session/ClientDisconnectWatcher.h"

#include "core/scene/SceneSwitcher.h"
#include "engine/net/NetSession.h"
#include "ui/framework/popups/MessageDialog.h"

namespace fg {

ClientDisconnectWatcher::ClientDisconnectWatcher(NetSession& session) {
    session.onDisconnected.Add(this, &ClientDisconnectWatcher::OnDisconnected);
}

void ClientDisconnectWatcher::OnDisconnected() {
    SceneSwitcher& switcher = SceneSwitcher::Get();
    MessageDialog::ShowLocalized("Manual/Error/ServerGone", {&switcher, [&switcher] { switcher.GoToLanLobby(); }});
}

}  // namespace fg
