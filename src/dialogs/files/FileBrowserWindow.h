#pragma once
#include "services/maps/VirtualDirectoryStore.h"
#include "ui/dialog/FGDialog.h"

namespace engine {
class ItemGrid;
}

namespace fg {

/// Base of the windows in which players look for a file: folders on the left, the files of the chosen one beside them,
/// and on the right what the chosen file is about. Their templates use files/ProjectBrowser.
class FileBrowserWindow : public FGDialog {
  public:
    void OnOpen() override { Refresh(); }

  protected:
    using FilePtr = std::shared_ptr<FileEntry>;
    inline static const std::string kButtons = "Core/Group_3/Wrap/Data/GroupBtn/";  // for the chosen file

    FileBrowserWindow(const std::string& templateName, StorageArea area);
    template <class Dialog, class... Args>
    static void Open(Args&&... args) {
        OpenAsWindow(std::unique_ptr<FGDialog>(new Dialog(std::forward<Args>(args)...)), 0.95f);
    }
    static void OpenAsWindow(std::unique_ptr<FGDialog> dialog, float coverAlpha);

    StorageArea Area() const { return area_; }
    void SetArea(StorageArea area);
    const FolderPtr& Folder() const { return folder_; }
    const FilePtr& File() const { return file_; }  ///< null when none is chosen
    void SelectFile(const FilePtr& file);

    /// Reads everything again. What is gone isn't chosen any more.
    void Refresh();
    /// Whenever something else may be chosen.
    virtual void RefreshInfo();
    void RefreshRows();

    /// What stands in the chosen folder.
    virtual std::vector<FilePtr> ListFiles() = 0;
    /// All of a row but the file's name.
    virtual void FillRow(const FileEntry& file, Node& row) = 0;
    /// False when the player only chooses a file here: then nothing is renamed, moved or deleted.
    virtual bool CanOperate() const { return true; }
    /// Offers what can be done with the chosen file.
    virtual void Operate() = 0;

  private:
    void FillFolder(int index, Node& row);
    void FillFile(int index, Node& row);
    void SelectFolder(const FolderPtr& folder);
    void AskForFolder();

    ItemGrid& folderList_;
    ItemGrid& fileList_;
    StorageArea area_;
    FolderPtr folder_;
    FilePtr file_;
    std::vector<FolderPtr> folders_;  // the first is null: all of them
    std::vector<FilePtr> files_;
};

}  // namespace fg
