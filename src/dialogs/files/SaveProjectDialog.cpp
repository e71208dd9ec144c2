#include "dialogs/files/SaveProjectDialog.h"

#include "dialogs/files/NewMapDialog.h"

namespace fg {

SaveProjectDialog::SaveProjectDialog(Result onChosen)
    : ProjectBrowserDialog("files/SaveProject", StorageArea::WorkSpace), onChosen_(std::move(onChosen)) {
    OnClick("Core/Group_2/Wrap/Btn_New", [this] { NewMapDialog::Show({this, &SaveProjectDialog::Create}); });
    OnClick(kButtons + "Btn_Enter", [this] { Choose(Project()); });
}

void SaveProjectDialog::Create(const std::string& name, const MapPlan& land) {
    if (ProjectPtr project = VirtualFolderListing::CreateProject(name, land, Folder())) Choose(project);
}

void SaveProjectDialog::Choose(const ProjectPtr& project) {
    chosen_ = project;
    Close();
}

}  // namespace fg
