/*
 * Lists the map's sides except an excluded one, sorted, and reports the one that is tapped. Show
 * creates the dialog, OnOpen fills the list, and the cells lead to Choose.
 */
#include "editor/sides/InfluenceChooserDialog.h"

#include "core/scene/GameFacade.h"
#include "editor/sides/InfluenceCell.h"
#include "ui/dialog/FGDialogManager.h"
#include "world/influence/InfluenceManager.h"

namespace fg {

InfluenceChooserDialog::InfluenceChooserDialog(Result onChosen, std::string excluded)
    : FGDialog("sides/Chooser"), onChosen_(std::move(onChosen)), excluded_(std::move(excluded)) {
    OnClick("Core/CloseBtn", &InfluenceChooserDialog::Close);
}

void InfluenceChooserDialog::Show(Result onChosen, const std::string& excluded) {
    FGDialogManager::Get().OpenWindow(
        std::unique_ptr<FGDialog>(new InfluenceChooserDialog(std::move(onChosen), excluded)));
}

void InfluenceChooserDialog::OnOpen() {
    auto& list = Child<FGScrollList>("Core/List");
    // Emptied first, so that opening it again doesn't list the sides twice.
    list.CleanAll();
    for (const InfluenceData& side : GameFacade::Find<InfluenceManager>()->All()) {
        if (side.id == excluded_) continue;
        auto cell = std::make_unique<InfluenceCell>("sides/ChoiceCell", side);
        cell->OnClick("", {this, &InfluenceChooserDialog::Choose});
        list.AddCellRender(std::move(cell));
    }
    // Sorted once after all cells are in; the order comes from each side's sortOrder.
    list.SortAllCell();
}

void InfluenceChooserDialog::Choose(const InfluenceData& side) {
    Close();
    onChosen_(side);
}

}  // namespace fg
