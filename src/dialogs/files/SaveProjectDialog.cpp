/*
 * Lets the player pick one of their maps or make a new one, and hands the result over when the
 * window closes. Both ways end in Choose, which must set chosen_ before it closes, because OnClose
 * passes on whatever chosen_ holds then.
 */
#include "dialogs/files/SaveProjectDialog.h"

#include "dialogs/files/NewMapDialog.h"
#include "engine/files/Storage.h"
#include "services/maps/LocalFileManager.h"
#include "ui/popups/ConfirmDialog.h"

namespace fg {

SaveProjectDialog::SaveProjectDialog(Result onChosen)
    : ProjectBrowserDialog("files/SaveProject", StorageArea::WorkSpace), onChosen_(std::move(onChosen)) {
    OnClick("Core/Group_2/Wrap/Btn_New", [this] { NewMapDialog::Show({this, &SaveProjectDialog::Create}); });
    OnClick(kButtons + "Btn_Enter", &SaveProjectDialog::AskToBuild);
}

void SaveProjectDialog::AskToBuild() {
    if (!LocalFileManager::HasRuntimeSaves(*Project())) return Choose(Project());
    // The project is captured by value, so the answer acts on the map that was selected when the
    // question was asked.
    const auto build = [this, map = Project()] {
        Storage::Get().Delete(LocalFileManager::RuntimeSaveFolder(*map));
        Choose(map);
    };
    ConfirmDialog::ShowLocalized("Manual/Confirm_EGM_EditHaveRuntimeSave", {this, build});
}

void SaveProjectDialog::Create(const std::string& name, const MapPlan& land) {
    // When the map couldn't be saved the project is null, and the window stays open.
    if (ProjectPtr project = VirtualFolderListing::CreateProject(name, land, Folder())) Choose(project);
}

void SaveProjectDialog::Choose(const ProjectPtr& project) {
    chosen_ = project;
    Close();
}

}  // namespace fg
