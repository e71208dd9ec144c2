#include "dialogs/files/SaveProjectDialog.h"

#include "dialogs/files/NewMapDialog.h"
#include "engine/files/Storage.h"
#include "services/maps/LocalFileManager.h"
#include "ui/popups/ConfirmDialog.h"

namespace fg {

SaveProjectDialog::SaveProjectDialog(Result onChosen)
    : ProjectBrowserDialog("files/SaveProject", StorageArea::WorkSpace), onChosen_(std::move(onChosen)) {
    OnClick("Core/Group_2/Wrap/Btn_New", [this] { NewMapDialog::Show({this, &SaveProjectDialog::Create}); });
    OnClick(kButtons + "Btn_Enter",
            [this] { AskToBuild(*Project(), {this, [this, map = Project()] { Choose(map); }}); });
}

void SaveProjectDialog::AskToBuild(const MapProjectRecord& map, Callback<> build) {
    if (!LocalFileManager::HasRuntimeSaves(map)) return build();
    const auto go = [games = LocalFileManager::RuntimeSaveFolder(map), build = std::move(build)] {
        Storage::Get().Delete(games);
        build();
    };
    ConfirmDialog::ShowLocalized("Manual/Confirm_EGM_EditHaveRuntimeSave", Callback<>::Unowned(go));
}

void SaveProjectDialog::Create(const std::string& name, const MapPlan& land) {
    if (ProjectPtr project = VirtualFolderListing::CreateProject(name, land, Folder())) Choose(project);
}

void SaveProjectDialog::Choose(const ProjectPtr& project) {
    chosen_ = project;
    Close();
}

}  // namespace fg
