/*
 * Lists the saves of one folder and hands the chosen one to the caller. Show() opens the window,
 * OnOpen() makes a SaveCell for each save found, and a cell's button leads through AskToLoad() to
 * a question. A yes there closes the window and calls onLoad_.
 */
#include "dialogs/saves/LoadGameDialog.h"

#include "dialogs/saves/SaveCell.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/widget/FGScrollList.h"

namespace fg {

LoadGameDialog::LoadGameDialog(std::string saveFolder, Loaded onLoad)
    : FGDialog("saves/LoadGame"), saveFolder_(std::move(saveFolder)), onLoad_(std::move(onLoad)) {
    OnClick("Core/CloseBtn", &LoadGameDialog::Close);
}

void LoadGameDialog::Show(const std::string& saveFolder, Loaded onLoad) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new LoadGameDialog(saveFolder, std::move(onLoad))));
}

void LoadGameDialog::OnOpen() {
    auto& list = Child<FGScrollList>("Core/List");
    list.CleanAll();
    // Comes before the scan, so that a save it completes is in the list.
    SaveCoordinator::Get().Finish();
    for (SaveRecord& save : DescFileIndex::ScanSaves(saveFolder_)) {
        auto cell = std::make_unique<SaveCell>("saves/LoadSaveCell", std::move(save));
        cell->OnClick("Btn_Load", {this, &LoadGameDialog::AskToLoad});
        list.AddCellRender(std::move(cell));
    }
    ChildNode("Core/NoSaveTF").SetActive(list.AllCellRenderList().empty());
}

void LoadGameDialog::AskToLoad(const SaveRecord& save) {
    // The save is copied into the answer, because the reference points into a cell of the list and
    // the answer comes later.
    ConfirmDialog::ShowLocalized("Manual/ConfirmLoadGame", {this, [this, save] {
                                                                Close();
                                                                onLoad_(save);
                                                            }});
}

}  // namespace fg
