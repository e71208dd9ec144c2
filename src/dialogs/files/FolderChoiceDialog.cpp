/*
 * Shows two lists side by side, storage areas and the folders of the chosen area, and hands the
 * chosen pair to a callback. Choosing an area reloads folders_ and falls back to no folder;
 * choosing a folder only moves the mark. The rows keep no state of the choice: the fill methods
 * compare each one with area_ and folder_, so a change of these has to be followed by a refresh of
 * the lists.
 */
#include "dialogs/files/FolderChoiceDialog.h"

#include "core/scene/GameFacade.h"
#include "dialogs/files/Mono_FileSystem_Display_Cell_Normal.h"
#include "engine/ui/layout/ItemGrid.h"
#include "engine/ui/text/Texts.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {
namespace {

constexpr const char *kAreaList = "Core/Group/Group_0/List", *kFolderList = "Core/Group/Group_1/List";

/// As the tabs of the lists call it.
const char* NameOf(StorageArea area) {
    switch (area) {
        case StorageArea::Runtime:
            return "Scripts/OfMap";
        case StorageArea::GameLibrary:
            return "Scripts/Library";
        case StorageArea::Market:
            return "Maps/Installed";
        case StorageArea::Mod:
            return "Market/Entries";
        // Areas without a case of their own are labelled as the player's own maps.
        default:
            return "Maps/Own";
    }
}

}  // namespace

FolderChoiceDialog::FolderChoiceDialog(std::vector<StorageArea> areas, Result onChosen)
    : FGDialog("files/FolderChoice"), areas_(std::move(areas)), onChosen_(std::move(onChosen)) {
    Child<ItemGrid>(kAreaList).SetProvider({this, &FolderChoiceDialog::FillArea});
    Child<ItemGrid>(kFolderList).SetProvider({this, &FolderChoiceDialog::FillFolder});
    OnClick("Core/OkBtn", [this] {
        // Runs before Close(), with a null folder_ when the top row is chosen. The cancel and
        // close buttons skip it.
        onChosen_(area_, folder_);
        Close();
    });
    OnClick("Core/CancelBtn", &FolderChoiceDialog::Close);
    OnClick("Core/CloseBtn", &FolderChoiceDialog::Close);
}

// `areas` must hold at least one area, since OnOpen starts with the first.
void FolderChoiceDialog::Show(std::vector<StorageArea> areas, Result onChosen) {
    FGDialogManager::Get().OpenPopup(
        std::unique_ptr<FGDialog>(new FolderChoiceDialog(std::move(areas), std::move(onChosen))));
}

void FolderChoiceDialog::ChooseArea(StorageArea area) {
    area_ = area;
    folders_ = GameFacade::Find<VirtualDirectoryStore>()->GetFolders(area);
    // Row 0 stands for no folder, so an area with three folders gets four rows, and row indices
    // match folders_ without an offset.
    folders_.insert(folders_.begin(), nullptr);
    Child<ItemGrid>(kAreaList).SetCount(static_cast<int>(areas_.size()));
    Child<ItemGrid>(kFolderList).SetCount(static_cast<int>(folders_.size()), true);
    // A folder of the previous area must not stay chosen beside the new area_. This call also
    // redraws both lists, which moves the mark among the areas.
    ChooseFolder(nullptr);
}

void FolderChoiceDialog::ChooseFolder(const FolderPtr& folder) {
    folder_ = folder;
    Child<ItemGrid>(kAreaList).RefreshShown();
    Child<ItemGrid>(kFolderList).RefreshShown();
}

void FolderChoiceDialog::FillArea(int index, Node& row) {
    const StorageArea area = areas_[static_cast<size_t>(index)];
    Widget<Mono_FileSystem_Display_Cell_Normal>(row, "").Refresh(Texts::Get().Find(NameOf(area)), area == area_,
                                                                 {this, [this, area] { ChooseArea(area); }});
}

void FolderChoiceDialog::FillFolder(int index, Node& row) {
    const FolderPtr folder = folders_[static_cast<size_t>(index)];
    // The null entry has no name of its own and gets a localized label. Comparing pointers works
    // for it too, as folder_ is null when nothing else is chosen.
    Widget<Mono_FileSystem_Display_Cell_Normal>(row, "").Refresh(folder ? folder->name : Texts::Get().Find("根目录"),
                                                                 folder == folder_,
                                                                 {this, [this, folder] { ChooseFolder(folder); }});
}

}  // namespace fg
