/*
 * Shows the objects that can be placed, sorted into tabs, and hands the meta ID of the chosen one
 * to onChosen_. ShowTab refills the list whenever the tab changes and selects its first entry.
 * Every choice goes through Select, which keeps selected_, the cells, the OK button and the
 * description in step.
 */
#include "editor/objects/EditorChoiceListDialog.h"

#include "core/scene/MapMode.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "editor/objects/Mono_EGM_ChoiceDragDropTarget_CellRender.h"
#include "engine/ui/text/Text.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGToggleGroup.h"

namespace fg {
namespace {

/// The higher levels are chosen while it is being placed.
bool IsHigherLevel(const IEditorPaletteMeta& thing) {
    const auto* levelled = dynamic_cast<const IBuildLevelMeta*>(&thing);
    // Something without levels fails the cast and counts as not higher, so it is listed.
    return levelled && levelled->Level() > 1;
}

std::vector<const IEditorPaletteMeta*> ThingsOn(const std::string& tab) {
    std::vector<const IEditorPaletteMeta*> things;
    for (const MetaRecord* record : ActorConfigTable::Get().Records()) {
        const auto* thing = dynamic_cast<const IEditorPaletteMeta*>(record);
        if (!thing || IsHigherLevel(*thing)) continue;
        const int place = CurrentMapMode() == MapMode::Defence ? thing->EditorTabDefence() : thing->EditorTabOther();
        // The number in the table is matched with the name of the tab's button: 3 belongs to
        // "Btn_3". Which of the two numbers counts depends on the map's mode.
        if (tab == "Btn_" + std::to_string(place)) things.push_back(thing);
    }
    return things;
}

}  // namespace

EditorChoiceListDialog::EditorChoiceListDialog(Chosen onChosen)
    : FGDialog("editor/ChoiceList"), onChosen_(std::move(onChosen)), list_(Child<FGScrollList>("Core/List")) {
    auto& tabs = Child<FGToggleGroup>("Core/Tabbar");
    tabs.SetSelectBtn("Btn_1");
    tabs.AddOnChangeListener(Callback<>(this, &EditorChoiceListDialog::ShowTab));
    OnClick("Core/CloseBtn", &EditorChoiceListDialog::Close);
    OnClick("Core/OkBtn", &EditorChoiceListDialog::Confirm);
}

void EditorChoiceListDialog::Show(Chosen onChosen) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new EditorChoiceListDialog(std::move(onChosen))));
}

void EditorChoiceListDialog::ShowTab() {
    list_.CleanAll();
    list_.ScrollToStart();
    for (const IEditorPaletteMeta* thing : ThingsOn(Child<FGToggleGroup>("Core/Tabbar").SelectBtnName()))
        list_.AddCellRender(std::make_unique<Mono_EGM_ChoiceDragDropTarget_CellRender>(*thing, *this));
    // Sorted before the selection, so that front() is the first in the new order. The name of a
    // cell's root serves as its meta ID.
    list_.SortAllCell();
    const auto& cells = list_.AllCellRenderList();
    Select(cells.empty() ? "" : cells.front()->Root().Name());
}

void EditorChoiceListDialog::Select(const std::string& metaID) {
    // Set before Refresh, so that the cells already find the new choice. An empty ID means that
    // the tab has nothing to offer: OK is disabled and the description cleared.
    selected_ = metaID;
    list_.Refresh();
    Child<FGButton>("Core/OkBtn").SetInteractable(!metaID.empty());
    Child<Text>("Core/DescTF").SetText(metaID.empty() ? "" : MetaI18N::GetDesc(metaID));
}

void EditorChoiceListDialog::Confirm() {
    // Closes before the callback, so that whatever it opens comes after this dialog.
    Close();
    onChosen_(selected_);
}

}  // namespace fg
