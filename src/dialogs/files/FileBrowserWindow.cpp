/*
 * Keeps the folders, the files and the details of a file browser in step. Refresh reads folders
 * and files anew, saves what it can of the selection and sets the row counts; FillFolder and
 * FillFile then fill rows by their index in folders_ and files_. Derived windows supply the files,
 * the rest of each row and the operations. Choosing a folder reads everything again, choosing a
 * file only redraws.
 */
#include "dialogs/files/FileBrowserWindow.h"

#include "core/scene/GameFacade.h"
#include "dialogs/files/FolderOperateDialog.h"
#include "dialogs/files/Mono_FileSystem_Display_Cell_Normal.h"
#include "engine/ui/layout/ItemGrid.h"
#include "engine/ui/text/Texts.h"
#include "engine/ui/widget/ScrollView.h"
#include "services/maps/FileStores.h"
#include "ui/dialog/DropInTransitions.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/TextInputDialog.h"

namespace fg {
namespace {

constexpr const char *kFolders = "Core/Group_1/Wrap/", *kFiles = "Core/Group_2/Wrap/", *kInfo = "Core/Group_3/Wrap/";

}  // namespace

// Refresh isn't called here, since it needs ListFiles of the derived class, which doesn't exist
// yet at this point. OnOpen does it.
FileBrowserWindow::FileBrowserWindow(const std::string& templateName, StorageArea area)
    : FGDialog(templateName),
      folderList_(Child<ItemGrid>(std::string(kFolders) + "List")),
      fileList_(Child<ItemGrid>(std::string(kFiles) + "List")),
      area_(area) {
    FileStores::Open();
    folderList_.SetProvider({this, &FileBrowserWindow::FillFolder});
    fileList_.SetProvider({this, &FileBrowserWindow::FillFile});
    OnClick("Core/Group_0/Wrap/Btn_Back", &FileBrowserWindow::Close);
    OnClick(std::string(kFolders) + "Btn_New", &FileBrowserWindow::AskForFolder);
    OnClick(std::string(kFolders) + "Btn_Operate",
            [this] { FolderOperateDialog::Show(folder_, {this, &FileBrowserWindow::Refresh}); });
    OnClick(kButtons + "Btn_Setting", [this] { Operate(); });
}

void FileBrowserWindow::OpenAsWindow(std::unique_ptr<FGDialog> dialog, float coverAlpha) {
    FGDialogManager::Get().OpenWindow(
        std::move(dialog),
        {.transition = std::make_unique<DropInGroupsTransition>(), .coverAlpha = coverAlpha, .hideWhenCovered = false});
}

void FileBrowserWindow::Refresh() {
    folders_ = GameFacade::Find<VirtualDirectoryStore>()->GetFolders(area_);
    // The null entry stands for all folders, so two folders make three rows and index 0 is always
    // there.
    folders_.insert(folders_.begin(), nullptr);
    // A folder that is gone gives way to "all". This comes before ListFiles, which may ask for the
    // chosen folder.
    if (!std::ranges::count(folders_, folder_)) folder_ = nullptr;
    files_ = ListFiles();
    // Files are compared by guid, as a new reading may bring new objects for the same files. The
    // selection then moves to the new object.
    const auto same = std::ranges::find_if(
        files_, [this](const FilePtr& file) { return file_ && file->desc.guid() == file_->desc.guid(); });
    file_ = same == files_.end() ? nullptr : *same;
    // The counts are set after both vectors and the selection, because the rows are filled from
    // them.
    folderList_.SetCount(static_cast<int>(folders_.size()));
    fileList_.SetCount(static_cast<int>(files_.size()));
    ChildNode(std::string(kFiles) + "EmptyTF").SetActive(files_.empty());
    RefreshInfo();
}

void FileBrowserWindow::RefreshRows() {
    fileList_.RefreshShown();
}

void FileBrowserWindow::RefreshInfo() {
    ChildNode(std::string(kFolders) + "Btn_Operate").SetActive(folder_ && CanOperate());
    ChildNode(kButtons + "Btn_Setting").SetActive(CanOperate());
    ChildNode(std::string(kInfo) + "Data").SetActive(file_ != nullptr);
    // The hint is for a list with files of which none is chosen; without any files the guide takes
    // its place.
    ChildNode(std::string(kInfo) + "HintTF").SetActive(!file_ && !files_.empty());
    ChildNode(std::string(kInfo) + "GuideTF").SetActive(files_.empty());
}

void FileBrowserWindow::FillFolder(int index, Node& row) {
    const FolderPtr folder = folders_[static_cast<size_t>(index)];
    Widget<Mono_FileSystem_Display_Cell_Normal>(row, "").Refresh(folder ? folder->name : Texts::Get().Find("Maps/All"),
                                                                 folder == folder_,
                                                                 {this, [this, folder] { SelectFolder(folder); }});
}

void FileBrowserWindow::FillFile(int index, Node& row) {
    const FilePtr file = files_[static_cast<size_t>(index)];
    // The callback holds its own pointer, so it stays usable when Refresh replaces files_.
    Widget<Mono_FileSystem_Display_Cell_Normal>(row, "").Refresh(file->DisplayName(), file == file_,
                                                                 {this, [this, file] { SelectFile(file); }});
    FillRow(*file, row);
}

void FileBrowserWindow::SetArea(StorageArea area) {
    if (area == area_) return;
    area_ = area;
    // Folders belong to an area, so the old one is given up. The new area is set before, as the
    // Refresh in there reads by it.
    SelectFolder(nullptr);
}

void FileBrowserWindow::SelectFolder(const FolderPtr& folder) {
    folder_ = folder;
    // Cleared before Refresh, which would otherwise keep the file chosen if the new folder lists
    // it too.
    file_ = nullptr;
    fileList_.SetCount(0, true);  // to the top
    Refresh();
}

void FileBrowserWindow::SelectFile(const FilePtr& file) {
    file_ = file;
    fileList_.RefreshShown();
    RefreshInfo();
    // Without this the description would stay scrolled to where the file before had left it.
    Child<ScrollView>(std::string(kInfo) + "Data/Desc").SetPosition({0, 1});
}

void FileBrowserWindow::AskForFolder() {
    const auto create = [this](const std::string& name) {
        GameFacade::Find<VirtualDirectoryStore>()->CreateFolder(name, area_);
        // Shows the new folder in the list; the chosen one stays chosen.
        Refresh();
    };
    const std::string proposal = GameFacade::Find<VirtualDirectoryStore>()->ProposeName(area_);
    TextInputDialogV2::Show("Maps/NewFolder", {this, create}, proposal);
}

}  // namespace fg
