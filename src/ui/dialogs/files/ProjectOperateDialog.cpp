#include "ui/dialogs/files/ProjectOperateDialog.h"

#include "core/scene/GameFacade.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "services/maps/LocalModStore.h"
#include "ui/dialogs/files/FolderChoiceDialog.h"
#include "ui/dialogs/files/ProjectPicturePicker.h"
#include "ui/framework/dialog/FGDialogManager.h"
#include "ui/framework/popups/ConfirmDialog.h"
#include "ui/framework/popups/FloatingToast.h"
#include "ui/framework/popups/TextEditDialog.h"
#include "ui/framework/popups/TextInputDialog.h"
#include "ui/framework/widget/FGButton.h"

namespace fg {

ProjectOperateDialog::ProjectOperateDialog(VirtualFolderListing::ProjectPtr project, Callback<> onChanged)
    : FGDialog("files/ProjectOperate"), project_(std::move(project)), onChanged_(std::move(onChanged)) {
    Child<Text>("Core/Title").SetText(project_->DisplayName());
    OnClick("Core/CloseBtn", &ProjectOperateDialog::Close);
    OnClick("Core/Group/Btn_Edit_Title", &ProjectOperateDialog::Rename);
    OnClick("Core/Group/Btn_Edit_Desc", &ProjectOperateDialog::Describe);
    OnClick("Core/Group/Btn_Move", &ProjectOperateDialog::Move);
    OnClick("Core/Group/Btn_Clone", &ProjectOperateDialog::Copy);
    OnClick("Core/Group/Btn_Edit_Preview", [this] {
        Close();
        ProjectPicturePicker::Start(project_, onChanged_);
    });
    OnClick("Core/Group/Btn_Delete_Preview", &ProjectOperateDialog::DeletePicture);
    OnClick("Core/Group/Btn_Delete", &ProjectOperateDialog::AskToDelete);

    const bool isOwn = project_->area == StorageArea::WorkSpace;
    Child<FGButton>("Core/Group/Btn_Edit_Title").SetInteractable(isOwn);
    Child<FGButton>("Core/Group/Btn_Edit_Desc").SetInteractable(isOwn);
    Child<FGButton>("Core/Group/Btn_Edit_Preview").SetInteractable(isOwn);
    Child<FGButton>("Core/Group/Btn_Delete_Preview").SetInteractable(isOwn && project_->HasOwnPreview());
    const LocalModRecord* mod = GameFacade::Find<LocalModStore>()->Find(project_->desc.guid());
    const bool comesWithTheGame = mod && mod->desc.islocal();  // and would be back when it starts again
    Child<FGButton>("Core/Group/Btn_Delete").SetInteractable(!comesWithTheGame);
}

void ProjectOperateDialog::Show(const VirtualFolderListing::ProjectPtr& project, Callback<> onChanged) {
    if (!project) return;
    FGDialogManager::Get().OpenPopup(
        std::unique_ptr<FGDialog>(new ProjectOperateDialog(project, std::move(onChanged))));
}

// The next dialog outlives this one, so its answers belong to who wants to hear of the change.

void ProjectOperateDialog::Rename() {
    Close();
    const auto rename = [project = project_, onChanged = onChanged_](const std::string& name) {
        VirtualFolderListing::Describe(*project, name, project->desc.desc());
        onChanged();
    };
    TextInputDialog::Show("Maps/NameMap", TextInputDialog::Result::Unowned(rename), project_->DisplayName());
}

void ProjectOperateDialog::Describe() {
    Close();
    const auto describe = [project = project_, onChanged = onChanged_](const std::string& text) {
        VirtualFolderListing::Describe(*project, project->desc.name(), text);
        onChanged();
    };
    TextEditDialog::Show(project_->desc.desc(), true, false, TextEditDialog::Result::Unowned(describe));
}

void ProjectOperateDialog::DeletePicture() {
    Close();
    project_->DeletePreview();
    onChanged_();
}

void ProjectOperateDialog::Move() {
    Close();
    const auto move = [project = project_, onChanged = onChanged_](const FolderPtr& folder) {
        GameFacade::Find<VirtualDirectoryStore>()->MoveFile(*project, folder);
        onChanged();
    };
    FolderChoiceDialog::Show(*project_, Callback<const FolderPtr&>::Unowned(move));
}

void ProjectOperateDialog::Copy() {
    Close();
    if (VirtualFolderListing::CloneProject(*project_)) FloatingToast::ShowLocalized("Maps/Copied");
    onChanged_();
}

void ProjectOperateDialog::AskToDelete() {
    Close();
    const auto remove = [project = project_, onChanged = onChanged_] {
        VirtualFolderListing::DeleteProject(*project);
        onChanged();
    };
    ConfirmDialog::ShowLocalized("Maps/ConfirmDelete", Callback<>::Unowned(remove), {}, project_->DisplayName());
}

}  // namespace fg
