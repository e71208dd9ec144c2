#pragma once
#include <memory>
#include <string>
#include <vector>

#include "services/maps/TextFileEntry.h"
#include "services/maps/VirtualDirectoryStore.h"

namespace fg {

/// What players do with their scripts while they build a map. Those of StorageArea::Runtime belong to this map and are
/// saved with it, those of the library can be used by all maps on this device. Needs FileStores. What fails changes
/// nothing and is told to the player.
class VirtualFolderDiskStore {
  public:
    using ScriptPtr = std::shared_ptr<TextFileEntry>;

    /// The latest first; null for those of all folders and of none.
    static std::vector<ScriptPtr> ListTextFiles(StorageArea area, const FolderPtr& folder);

    /// Null when it can't be saved.
    static ScriptPtr CreateTextFile(const std::string& name, const std::string& text, StorageArea area,
                                    const FolderPtr& folder);
    static void DuplicateTextFile(const TextFileEntry& original, StorageArea area, const FolderPtr& folder);
    /// The map that is open goes on using it.
    static void MoveTextFile(TextFileEntry& script, StorageArea area, const FolderPtr& folder);
    static void DeleteEntry(TextFileEntry& script);
};

}  // namespace fg
