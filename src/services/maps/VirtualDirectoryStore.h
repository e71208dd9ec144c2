#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "services/maps/FileEntry.h"

namespace fg {

/// A folder in the player's lists of maps and scripts. Where the files lie on the disk has nothing to do with it.
struct CellListHolder {
    std::string name;
    std::vector<std::string> fileGuids;  ///< in the order in which they came
};

/// Names may be equal, so a folder is known by the object. Null is the place of all files that are in no folder.
using FolderPtr = std::shared_ptr<const CellListHolder>;

/// The folders of each storage area. A manager of the scenes that offer files. Every change is written at once; when
/// that fails the player hears of it, and the next change writes it too.
class VirtualDirectoryStore {
  public:
    /// The game's own maps stand among those that were downloaded.
    static StorageArea ListedIn(StorageArea area);

    std::vector<FolderPtr> GetFolders(StorageArea area);
    FolderPtr FolderOf(const FileEntry& file);

    /// For a new folder: one that is free.
    std::string ProposeName(StorageArea area);
    // An empty name does nothing.
    void CreateFolder(const std::string& name, StorageArea area);  ///< refused, and told, when the name is taken
    void RenameFolder(const FolderPtr& folder, const std::string& name);
    /// Its files are in no folder then.
    void DeleteFolder(const FolderPtr& folder);
    /// Into a folder of its own area, or out of all.
    void MoveFile(const FileEntry& file, const FolderPtr& folder);

  private:
    using Folders = std::vector<std::shared_ptr<CellListHolder>>;

    Folders& FoldersOf(StorageArea area);
    /// Calls `change(area's folders, place of the folder)` and saves; does nothing for a folder that is gone.
    template <class Change>
    void ChangeFolder(const FolderPtr& folder, Change change);
    void Save(StorageArea area);

    std::map<StorageArea, Folders> areas_;  // those that were asked for
};

}  // namespace fg
