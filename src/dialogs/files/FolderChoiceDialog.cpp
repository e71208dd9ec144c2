#include "dialogs/files/FolderChoiceDialog.h"

#include "core/scene/GameFacade.h"
#include "dialogs/files/Mono_FileSystem_Display_Cell_Normal.h"
#include "engine/ui/layout/ItemGrid.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/TextInputDialog.h"

namespace fg {

FolderChoiceDialog::FolderChoiceDialog(StorageArea area, std::optional<FolderPtr> former, Result onChosen)
    : FGDialog("files/FolderChoice"), former_(std::move(former)), onChosen_(std::move(onChosen)) {
    folders_ = GameFacade::Find<VirtualDirectoryStore>()->GetFolders(area);
    folders_.insert(folders_.begin(), nullptr);
    auto& list = Child<ItemGrid>("Core/List");
    list.SetProvider({this, &FolderChoiceDialog::Fill});
    list.SetCount(static_cast<int>(folders_.size()));
    OnClick("Core/Btn_New", [this, area] { AskForFolder(area); });
    OnClick("Core/CloseBtn", &FolderChoiceDialog::Close);
}

void FolderChoiceDialog::Show(const FileEntry& file, Result onChosen) {
    const FolderPtr former = GameFacade::Find<VirtualDirectoryStore>()->FolderOf(file);
    FGDialogManager::Get().OpenPopup(
        std::unique_ptr<FGDialog>(new FolderChoiceDialog(file.area, former, std::move(onChosen))));
}

void FolderChoiceDialog::ShowForCopy(StorageArea area, Result onChosen) {
    if (GameFacade::Find<VirtualDirectoryStore>()->GetFolders(area).empty()) return onChosen(nullptr);
    std::unique_ptr<FolderChoiceDialog> dialog(new FolderChoiceDialog(area, std::nullopt, std::move(onChosen)));
    dialog->Child<Text>("Core/Title").SetKey("Maps/CopyWhere");
    FGDialogManager::Get().OpenPopup(std::move(dialog));
}

void FolderChoiceDialog::Choose(const FolderPtr& folder) {
    onChosen_(folder);
    Close();
}

void FolderChoiceDialog::AskForFolder(StorageArea area) {
    const auto create = [this, area](const std::string& name) {
        auto& store = *GameFacade::Find<VirtualDirectoryStore>();
        const size_t before = store.GetFolders(area).size();
        store.CreateFolder(name, area);
        if (store.GetFolders(area).size() > before) Choose(store.GetFolders(area).back());
    };
    const std::string proposal = GameFacade::Find<VirtualDirectoryStore>()->ProposeName(area);
    TextInputDialogV2::Show("Maps/NewFolder", {this, create}, proposal);
}

void FolderChoiceDialog::Fill(int index, Node& row) {
    const FolderPtr folder = folders_[static_cast<size_t>(index)];
    Widget<Mono_FileSystem_Display_Cell_Normal>(row, "").Refresh(folder ? folder->name : Texts::Get().Find("根目录"),
                                                                 folder == former_,
                                                                 {this, [this, folder] { Choose(folder); }});
}

}  // namespace fg
