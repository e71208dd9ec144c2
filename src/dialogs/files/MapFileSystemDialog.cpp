/*
 * Lets the player browse installed maps or their own and pick one to start anew or to go on with
 * from a save. Both ways end in Choose, which notes the map and the save path and closes the
 * window. The result is delivered from OnClose alone, so leaving without a choice reports a null
 * map through the same path.
 */
#include "dialogs/files/MapFileSystemDialog.h"

#include "dialogs/market/MapUpdate.h"
#include "dialogs/saves/LoadGameDialog.h"
#include "play/session/LeftGame.h"
#include "services/maps/LocalFileManager.h"
#include "ui/widget/FGToggleButton.h"

namespace fg {
namespace {
constexpr const char *kOwnTab = "Core/Group_0/Wrap/Btn_Workspace", *kInstalledTab = "Core/Group_0/Wrap/Btn_Market";
}  // namespace

MapFileSystemDialog::MapFileSystemDialog(Result onChosen)
    : ProjectBrowserDialog("files/MapFileSystem", StorageArea::Market), onChosen_(std::move(onChosen)) {
    Child<FGToggleButton>(kOwnTab).AddOnClickListener({this, [this] { SetArea(StorageArea::WorkSpace); }});
    Child<FGToggleButton>(kInstalledTab).AddOnClickListener({this, [this] { SetArea(StorageArea::Market); }});
    // The empty path means a new game. Choose runs only when BeginAnew calls back, so the window
    // stays open until then.
    OnClick(kButtons + "Btn_Start", [this] { LeftGame::BeginAnew(*Project(), false, {this, [this] { Choose(""); }}); });
    OnClick(kButtons + "Btn_Update",
            [this] { MapUpdate::Ask(Project()->desc.guid(), {this, &MapFileSystemDialog::Refresh}); });
    OnClick(kButtons + "Btn_Load", [this] {
        LoadGameDialog::Show(LocalFileManager::RuntimeSaveFolder(*Project()),
                             {this, [this](const SaveRecord& save) { Choose(save.Archive()); }});
    });
}

void MapFileSystemDialog::RefreshInfo() {
    ProjectBrowserDialog::RefreshInfo();
    // Without a chosen map both buttons are hidden, which also keeps their handlers from
    // dereferencing a null Project().
    ChildNode(kButtons + "Btn_Load").SetActive(Project() && LocalFileManager::HasRuntimeSaves(*Project()));
    ChildNode(kButtons + "Btn_Update").SetActive(Project() && MapUpdate::IsOffered(Project()->desc.guid()));
    // The tabs follow Area() rather than the last click, so they are right for the initial area as
    // well.
    Child<FGToggleButton>(kOwnTab).SetIsSelected(Area() == StorageArea::WorkSpace);
    Child<FGToggleButton>(kInstalledTab).SetIsSelected(Area() == StorageArea::Market);
}

void MapFileSystemDialog::Choose(const std::string& savePath) {
    // Both fields have to be set before Close(), because OnClose passes them on.
    chosen_ = Project();
    savePath_ = savePath;
    Close();
}

}  // namespace fg
