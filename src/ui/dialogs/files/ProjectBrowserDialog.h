#pragma once
#include <map>

#include "editor/files/VirtualFolderListing.h"
#include "engine/frame/Routine.h"
#include "engine/ui/Sprite.h"
#include "ui/framework/dialog/FGDialog.h"

namespace engine {
class ItemGrid;
}

namespace fg {

/// Base of the windows in which players look for a map: folders on the left, the maps of the chosen one beside them,
/// the latest first, and on the right what the chosen map is about.
class ProjectBrowserDialog : public FGDialog {
  public:
    void OnOpen() override { Refresh(); }

  protected:
    using ProjectPtr = VirtualFolderListing::ProjectPtr;

    ProjectBrowserDialog(const std::string& templateName, StorageArea area);
    template <class Dialog, class... Args>
    static void Open(Args&&... args) {
        OpenAsWindow(std::unique_ptr<FGDialog>(new Dialog(std::forward<Args>(args)...)));
    }

    StorageArea Area() const { return area_; }
    void SetArea(StorageArea area);
    const FolderPtr& Folder() const { return folder_; }
    const ProjectPtr& Project() const { return project_; }  ///< null when none is chosen

    /// Reads everything again. What is gone isn't chosen any more.
    void Refresh();
    /// Whenever something else may be chosen.
    virtual void RefreshInfo();
    /// Pictures may have come.
    void RefreshShown();
    /// Offers what can be done with the chosen map.
    virtual void Operate();
    /// What stands in the chosen folder.
    virtual std::vector<ProjectPtr> ListMaps() { return VirtualFolderListing::ListProjects(area_, folder_); }
    /// Null when there is none; then it is asked for again whenever the map is shown.
    virtual SpritePtr FindPicture(const MapProjectRecord& project);

  private:
    static void OpenAsWindow(std::unique_ptr<FGDialog> dialog);
    /// Without folders there is no column for them.
    void ShowFolders(bool areThere);
    void FillFolder(int index, Node& row);
    void FillProject(int index, Node& row);
    void SelectFolder(const FolderPtr& folder);
    void SelectProject(const ProjectPtr& project);
    void AskForFolder();
    void ShowInfo(const MapProjectRecord& project);
    void ShowPicture(const MapProjectRecord& project);
    const SpritePtr& PictureOf(const MapProjectRecord& project);
    /// Of the maps that were shown without one, one after the other, so that the list can be used meanwhile.
    Routine<> TakePhotographs();

    ItemGrid& folderList_;
    ItemGrid& projectList_;
    StorageArea area_;
    FolderPtr folder_;
    ProjectPtr project_;
    std::vector<FolderPtr> folders_;  // the first is null: all of them
    std::vector<ProjectPtr> projects_;
    std::map<std::string, SpritePtr> pictures_;  // by the ids of the maps; null for those without one
    std::vector<MapProjectRecord> unseen_;       // that nobody has photographed yet
};

}  // namespace fg
