/*
 * Leads from the create button over a help message and the choice of a map to the start of a LAN
 * host. The panels hide before the map dialog opens, and return when it yields no map or
 * StartLanHost calls back.
 */
#include "dialogs/lan/LanLobbyHostPanel.h"

#include "dialogs/files/MapFileSystemDialog.h"
#include "lobby/SceneLauncher.h"
#include "services/FirstTimeFlags.h"
#include "ui/popups/MessageDialog.h"
#include "ui/screen/ScreenTweens.h"

namespace fg {

void LanLobbyHostPanel::OnCreateClicked() {
    if (!FirstTimeFlags::IsFirstTime(Introduction::LanGame)) return ChooseMap();
    // Marked before the message appears, so leaving while it is open doesn't bring it up again.
    FirstTimeFlags::MarkDone(Introduction::LanGame);
    MessageDialog::ShowLocalized("Help/Lan/Text", {this, &LanLobbyHostPanel::ChooseMap});
}

void LanLobbyHostPanel::ChooseMap() {
    panels_.PlayHide({this, [this] { MapFileSystemDialog::Show({this, &LanLobbyHostPanel::OnMapChosen}); }});
}

void LanLobbyHostPanel::OnMapChosen(std::shared_ptr<const MapProjectRecord> map, const std::string& savePath) {
    if (!map) return panels_.PlayShow();
    SceneLauncher::StartLanHost(std::move(map), savePath, {this, [this] { panels_.PlayShow(); }});
}

}  // namespace fg
