#pragma once
#include <map>

#include "dialogs/files/FileBrowserWindow.h"
#include "dialogs/files/VirtualFolderListing.h"
#include "engine/ui/Sprite.h"

namespace fg {

/// Base of the windows in which players look for a map.
class ProjectBrowserDialog : public FileBrowserWindow {
  protected:
    using ProjectPtr = VirtualFolderListing::ProjectPtr;

    using FileBrowserWindow::FileBrowserWindow;

    /// Null when none is chosen.
    ProjectPtr Project() const { return std::static_pointer_cast<MapProjectRecord>(File()); }

    void RefreshInfo() override;
    void FillRow(const FileEntry& file, Node& row) override;
    /// Pictures may have come.
    void RefreshShown();
    void Operate() override;
    /// What stands in the chosen folder, the latest first.
    virtual std::vector<ProjectPtr> ListMaps() { return VirtualFolderListing::ListProjects(Area(), Folder()); }
    /// Null when there is none; then it is asked for again whenever the map is shown.
    virtual SpritePtr FindPicture(const MapProjectRecord& project);

  private:
    std::vector<FilePtr> ListFiles() override;
    void ShowInfo(const MapProjectRecord& project);
    void ShowPicture(const MapProjectRecord& project);
    const SpritePtr& PictureOf(const MapProjectRecord& project);

    std::map<std::string, SpritePtr> pictures_;  // by the ids of the maps; null for those without one
};

}  // namespace fg
