/*
 * Lists the buildings that AnALevelDisplay offers, a row for each. Notices and level changes
 * merely refresh the rows, without sorting them again, while opening the sheet or losing a
 * building builds the list anew.
 */
#include "dialogs/game/AnALevelUpListDialog.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "dialogs/game/LevelUpRow.h"
#include "play/economy/AnALevelDisplay.h"
#include "world/objects/OSOHost.h"

namespace fg {

AnALevelUpListDialog::AnALevelUpListDialog() : SideSheet("play/AnALevelUpList") {
    for (const Notice<>* notice : {&Notices::kOwnStoreChanged, &Notices::kAnAChanged})
        FarrowgateFacade::NOTIFY().AddListener(*notice, this, &AnALevelUpListDialog::Refresh);
}

void AnALevelUpListDialog::Open() {
    OpenSheet(std::unique_ptr<SideSheet>(new AnALevelUpListDialog));
}

void AnALevelUpListDialog::OnOpen() {
    auto& list = Child<FGScrollList>("Core/Panel/List");
    list.CleanAll();
    for (OSOHost* building : AnALevelDisplay::Places()) {
        auto row = std::make_unique<LevelUpRow>(building);
        row->onLevelChanged.Add(this, &AnALevelUpListDialog::Refresh);
        // The listener is tied to the row, not the sheet, because each rebuild makes new rows and
        // subscribes again. It must be added before the row is moved into the list.
        building->onLost.Add(row.get(), [this] { OnOpen(); });
        list.AddCellRender(std::move(row));
    }
    ChildNode("Core/Panel/EmptyTF").SetActive(list.AllCellRenderList().empty());
    list.SortAllCell();
    list.Refresh();
}

void AnALevelUpListDialog::Refresh() {
    Child<FGScrollList>("Core/Panel/List").Refresh();
}

}  // namespace fg
