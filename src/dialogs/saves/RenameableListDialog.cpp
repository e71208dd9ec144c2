/*
 * Shows the saves of the open map or game, and lets the player add, overwrite or delete one.
 * OnOpen() builds the list and collects the names in names_, from which ProposeName() suggests the
 * next one. The cells' buttons lead to the Ask methods, which change nothing on disk until the
 * player has confirmed. A finished save closes the window, while a deletion runs OnOpen() again.
 */
#include "dialogs/saves/RenameableListDialog.h"

#include "data/meta/FGCommonUtil.h"
#include "dialogs/saves/SaveCell.h"
#include "engine/ui/text/Texts.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "services/StoragePaths.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/LocalFileManager.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/popups/TextInputDialog.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGScrollList.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

/// After the day of the game; in the editor after the number of versions, some of which may have been deleted.
std::string ProposeName(const std::vector<std::string>& taken) {
    const auto* game = Mono_GamePlay_GlobalData::Current();
    // GameDay() counts from zero here: a value of 0 is shown as day 1.
    if (game) return Texts::Fill(Texts::Get().Find("Hud/Day"), "#Day#", std::to_string(game->GameDay() + 1));
    // The count alone isn't enough: after a deletion it can lead to a name that is still in use,
    // so each candidate is checked against the names there are.
    return FGCommonUtil::FreeName("Saves/Version", taken.size(),
                                  [&](const std::string& name) { return std::ranges::count(taken, name) > 0; });
}

}  // namespace

RenameableListDialog::RenameableListDialog() : FGDialog("saves/SaveGame") {
    OnClick("Core/CloseBtn", &RenameableListDialog::Close);
}

void RenameableListDialog::Show() {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new RenameableListDialog));
}

void RenameableListDialog::OnOpen() {
    auto& list = Child<FGScrollList>("Core/List");
    list.CleanAll();
    // OnOpen() also runs after a deletion, so the names of the previous run have to go first.
    names_.clear();
    SaveCoordinator::Get().Finish();
    const SceneFlowState& flow = SceneFlowState::Get();
    // Without a map project the list stays empty, and even the cell for a new save is left out.
    // AskOverwrite() relies on this when it uses the project unchecked.
    if (!flow.enterArgs.mapProject) return;
    const char* kind = flow.scene == SceneId::RUNTIME ? StoragePaths::kGameSaves : StoragePaths::kEditorSaves;
    for (SaveRecord& save : DescFileIndex::ScanSaves(flow.enterArgs.mapProject->folder + kind)) {
        names_.push_back(save.DisplayName());
        // Both flags and the name are read before the record is moved into its cell below; after
        // that `save` no longer holds them.
        const bool isTheMap = save.Archive().ends_with(StoragePaths::kEditorQuickSave);
        const bool isLeftGame = LocalFileManager::IsLeftGame(save);  // its place is taken whenever a game is left
        auto cell = std::make_unique<SaveCell>("saves/SaveSlotCell", std::move(save));
        // The editor's quick save can be overwritten but not deleted here; for a left game it is
        // the other way round.
        NodeAt(cell->Root(), "Btn_Delete").SetActive(!isTheMap);
        NodeAt(cell->Root(), "Btn_Override").SetActive(!isLeftGame);
        cell->OnClick("Btn_Override", {this, &RenameableListDialog::AskOverwrite});
        cell->OnClick("Btn_Delete", {this, &RenameableListDialog::AskDelete});
        list.AddCellRender(std::move(cell));
    }
    list.AddCellRender(
        std::make_unique<AddCell>("saves/NewSaveCell", Callback<>(this, &RenameableListDialog::AskNewSave)));
}

void RenameableListDialog::AskNewSave() {
    const auto create = [this](const std::string& name) {
        std::optional<SaveRecord> save = LocalFileManager::CreateSaveRecord(name);
        // When no record could be made, nothing is saved and the window stays open.
        if (!save) return;
        SaveCoordinator::Get().SaveBeside(*save, true);
        Close();
    };
    TextInputDialogV2::Show("Saves/Name", {this, create}, ProposeName(names_));
}

void RenameableListDialog::AskOverwrite(const SaveRecord& save) {
    // Works on a copy: the land is replaced before the player has answered, and a no must leave
    // the listed save as it was.
    SaveRecord next = save;
    // An update may have brought the map another land since.
    MapProjectRecord::CopyLand(SceneFlowState::Get().enterArgs.mapProject->desc, next.desc);
    ConfirmDialog::ShowLocalized("Manual/ConfirmOverride", {this, [this, next] {
                                                                SaveCoordinator::Get().SaveBeside(next, true);
                                                                Close();
                                                            }});
}

void RenameableListDialog::AskDelete(const SaveRecord& save) {
    // The answer owns its copy, so it doesn't depend on the cell, which OnOpen() removes from the
    // list.
    ConfirmDialog::ShowLocalized("Manual/ConfirmDelete", {this, [this, old = SaveRecord(save)]() mutable {
                                                              old.Delete();
                                                              OnOpen();
                                                          }});
}

}  // namespace fg
