#include "play/session/ClientDisconnectWatcher.h"

#include "core/LocalizedErrors.h"
#include "core/scene/GameFacade.h"
#include "engine/net/Net.h"
#include "play/rules/WinLoseSystem.h"
#include "ui/popups/MessageDialog.h"
#include "ui/scene/SceneSwitcher.h"

namespace fg {

ClientDisconnectWatcher::ClientDisconnectWatcher(NetSession& session) {
    session.onDisconnected.Add(this, &ClientDisconnectWatcher::OnDisconnected);
}

void ClientDisconnectWatcher::OnDisconnected() {
    SceneSwitcher& switcher = SceneSwitcher::Get();
    if (!Net::Get().IsSentAway()) return switcher.LeaveLostHost();
    const auto* rules = GameFacade::Find<WinLoseSystem>();  // none while the game still loads
    if (rules && rules->OwnResult()) return;
    MessageDialog::Show(LocalizedErrors::HostGone(Net::Get()), {&switcher, [&switcher] { switcher.GoToLanLobby(); }});
}

}  // namespace fg
