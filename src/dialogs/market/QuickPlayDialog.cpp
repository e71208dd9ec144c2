/*
 * Offers a game on one map and, when the player accepts, goes through LeftGame before it starts a
 * LAN host.
 */
#include "dialogs/market/QuickPlayDialog.h"

#include "core/scene/GameFacade.h"
#include "lobby/SceneLauncher.h"
#include "play/session/LeftGame.h"
#include "services/maps/DescFileIndex.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

QuickPlayDialog::QuickPlayDialog(const std::string& mapId) : FGDialog("market/QuickPlay") {
    OnClick("Core/CloseBtn", &QuickPlayDialog::Close);
    // The map is looked up once, when the dialog is built, and kept by the listener. If it wasn't
    // found, the button does nothing.
    OnClick("Core/Btn_QuickPlay", [this, map = GameFacade::Find<DescFileIndex>()->FindProject(mapId)] {
        if (map) LeftGame::BeginAnew(*map, false, {this, [map] { SceneLauncher::StartLanHost(map); }});
    });
}

void QuickPlayDialog::Open(const std::string& mapId) {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new QuickPlayDialog(mapId)));
}

}  // namespace fg
