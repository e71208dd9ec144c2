#pragma once
#include <memory>
#include <string>
#include <vector>

#include "services/maps/MapProjectRecord.h"
#include "services/maps/VirtualDirectoryStore.h"
#include "world/map/MapGenerator.h"

namespace fg {

/// What players do with the maps in their lists. Needs FileStores. What fails changes nothing and is told to the
/// player.
class VirtualFolderListing {
  public:
    using ProjectPtr = std::shared_ptr<MapProjectRecord>;

    /// The latest first; null for those of all folders and of none.
    static std::vector<ProjectPtr> ListProjects(StorageArea area, const FolderPtr& folder);

    /// A new map that can be played at once. Null when it can't be saved.
    static ProjectPtr CreateProject(const std::string& name, const MapPlan& land, const FolderPtr& folder);
    /// With its saves; a copy of an installed map becomes one of the player's own.
    static ProjectPtr CloneProject(const MapProjectRecord& original, const FolderPtr& folder);
    static void DeleteProject(MapProjectRecord& project);

    /// What others read about a map or script.
    static void Describe(FileEntry& file, const std::string& name, const std::string& description);
};

}  // namespace fg
