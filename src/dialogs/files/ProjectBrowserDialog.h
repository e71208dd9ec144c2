#pragma once
#include <map>
#include <set>

#include "dialogs/files/FileBrowserWindow.h"
#include "dialogs/files/VirtualFolderListing.h"
#include "engine/frame/Routine.h"
#include "engine/ui/Sprite.h"

namespace fg {

/// Base of the windows in which players look for a map.
class ProjectBrowserDialog : public FileBrowserWindow {
  protected:
    using ProjectPtr = VirtualFolderListing::ProjectPtr;

    ProjectBrowserDialog(const std::string& templateName, StorageArea area);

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
    /// Of the maps that were shown without one or with an old one, one after the other, so that the list can be used
    /// meanwhile.
    Routine<> TakePhotographs();

    std::map<std::string, SpritePtr> pictures_;  // by the ids of the maps; null for those without one
    std::vector<MapProjectRecord> unseen_;       // that nobody has photographed as MapPhotograph does now
    std::set<std::string> noted_;                // the ids of all that have been among them: each has one try
};

}  // namespace fg
