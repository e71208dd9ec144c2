#include "dialogs/game/MapStatisticsDialog.h"

#include "services/MapStatisticsStore.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

MapStatisticsDialog::MapStatisticsDialog(const std::string& modId) : FGDialog("play/MapStatistics") {
    const Proto_OutGame_MapStatistics_EachMap map = MapStatisticsStore::Find(modId);
    OnClick("Core/CloseBtn", &MapStatisticsDialog::Close);
    ChildNode("Core/PlayedLong/Check").SetActive(map.authorgametotaltimepass());
    ChildNode("Core/PlayedEndless/Check").SetActive(map.authorhelltimepass());
    ChildNode("Core/KilledMany/Check").SetActive(map.authorkillpass());
    ChildNode("Core/Finished/Check").SetActive(map.authorfinishnormalgame());
}

void MapStatisticsDialog::Show(const std::string& modId) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new MapStatisticsDialog(modId)));
}

}  // namespace fg
