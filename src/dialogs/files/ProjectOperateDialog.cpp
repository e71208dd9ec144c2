/*
 * Ties the buttons for moving, copying and deleting a map and for its picture, mostly through the
 * helpers of FileOperateDialog. The handlers share ownership of the map, so it lasts until a later
 * answer arrives. What isn't allowed for this map is disabled at the end of the constructor, by
 * its area and its record in the LocalModStore.
 */
#include "dialogs/files/ProjectOperateDialog.h"

#include "core/scene/GameFacade.h"
#include "dialogs/files/ProjectPicturePicker.h"
#include "services/maps/published/LocalModStore.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"

namespace fg {

ProjectOperateDialog::ProjectOperateDialog(const VirtualFolderListing::ProjectPtr& project, Callback<> onChanged)
    : FileOperateDialog("files/ProjectOperate", project, "Maps/NameMap", std::move(onChanged)) {
    // A single area is offered, so the area in the answer is ignored. The map moves between
    // folders, not between areas.
    OfferFolder("Core/Group/Btn_Move", {VirtualDirectoryStore::ListedIn(project->area)},
                [project](StorageArea, const FolderPtr& folder) {
                    GameFacade::Find<VirtualDirectoryStore>()->MoveFile(*project, folder);
                });
    // Copies go to the player's own maps wherever the original lies, which makes an installed map
    // editable as a copy.
    OfferFolder("Core/Group/Btn_Clone", {StorageArea::WorkSpace}, [project](StorageArea, const FolderPtr& folder) {
        VirtualFolderListing::CloneProject(*project, folder);
    });
    OnClick("Core/Group/Btn_Edit_Preview", [this, project] {
        Close();
        // Not tied through Offer, which would report a change as soon as the picker opens. The
        // picker gets the callback and calls it after saving.
        ProjectPicturePicker::Start(project, onChanged_);
    });
    OfferAfter("Core/Group/Btn_Delete_Preview", "Maps/ConfirmDeletePicture", [project] { project->DeletePreview(); });
    OfferAfter("Core/Group/Btn_Delete", "Maps/ConfirmDelete",
               [project] { VirtualFolderListing::DeleteProject(*project); });

    const bool isOwn = project->area == StorageArea::WorkSpace;
    Child<FGButton>("Core/Group/Btn_Edit_Title").SetInteractable(isOwn);
    Child<FGButton>("Core/Group/Btn_Edit_Desc").SetInteractable(isOwn);
    Child<FGButton>("Core/Group/Btn_Edit_Preview").SetInteractable(isOwn);
    // Needs a picture of the map's own, as otherwise there is nothing to delete.
    Child<FGButton>("Core/Group/Btn_Delete_Preview").SetInteractable(isOwn && project->HasOwnPreview());
    const LocalModRecord* mod = GameFacade::Find<LocalModStore>()->Find(project->desc.guid());
    // A map without a record counts as not coming with the game and can be deleted.
    const bool comesWithTheGame = mod && mod->desc.islocal();  // and would be back when it starts again
    Child<FGButton>("Core/Group/Btn_Delete").SetInteractable(!comesWithTheGame);
}

void ProjectOperateDialog::Show(const VirtualFolderListing::ProjectPtr& project, Callback<> onChanged) {
    // The constructor reads the map's area and id, so null has to stop here.
    if (!project) return;
    FGDialogManager::Get().OpenPopup(
        std::unique_ptr<FGDialog>(new ProjectOperateDialog(project, std::move(onChanged))));
}

}  // namespace fg
