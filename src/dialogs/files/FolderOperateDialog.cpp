/*
 * Offers to rename or delete one folder. Either button closes this dialog and opens another that
 * asks for the name or for consent. The answer goes to the VirtualDirectoryStore, and onChanged is
 * called after that, so that listeners read the folders as they are by then.
 */
#include "dialogs/files/FolderOperateDialog.h"

#include "core/scene/GameFacade.h"
#include "engine/ui/text/Text.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/popups/TextInputDialog.h"

namespace fg {

FolderOperateDialog::FolderOperateDialog(FolderPtr folder, Callback<> onChanged)
    : FGDialog("files/FolderOperate"), folder_(std::move(folder)), onChanged_(std::move(onChanged)) {
    Child<Text>("Core/Title").SetText(folder_->name);
    OnClick("Core/Group/Btn_Rename", &FolderOperateDialog::Rename);
    OnClick("Core/Group/Btn_Delete", &FolderOperateDialog::AskToDelete);
    OnClick("Core/CloseBtn", &FolderOperateDialog::Close);
}

void FolderOperateDialog::Show(const FolderPtr& folder, Callback<> onChanged) {
    // Null means no folder, which has nothing to rename or delete; the constructor would also
    // dereference it for the title.
    if (!folder) return;
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new FolderOperateDialog(folder, std::move(onChanged))));
}

// The next dialog outlives this one, so its answers belong to whoever wants to hear of the change.

void FolderOperateDialog::Rename() {
    Close();
    // Captures the folder and the callback by value: the shared folder stays alive until the
    // answer comes, without need of this dialog.
    const auto rename = [folder = folder_, onChanged = onChanged_](const std::string& name) {
        GameFacade::Find<VirtualDirectoryStore>()->RenameFolder(folder, name);
        onChanged();
    };
    TextInputDialog::Show("Maps/NameFolder", TextInputDialog::Result::Unowned(rename), folder_->name);
}

void FolderOperateDialog::AskToDelete() {
    Close();
    const auto remove = [folder = folder_, onChanged = onChanged_] {
        // The store is looked up when the player agrees, not when the question is shown.
        GameFacade::Find<VirtualDirectoryStore>()->DeleteFolder(folder);
        onChanged();
    };
    ConfirmDialog::ShowLocalized("Maps/ConfirmDeleteFolder", Callback<>::Unowned(remove));
}

}  // namespace fg
