#pragma once
#include <chrono>
#include <optional>
#include <string>
#include <string_view>

#include "core/Common.h"
#include "proto_egm_core.pb.h"

namespace fg {

/// Where in the storage a file of the editor's file system belongs; the numbers are stored.
enum class StorageArea { None = 0, Runtime = 1, GameLibrary = 2, Market = 3, WorkSpace = 5, Mod = 6, SingleMap = 7 };

/// A map, a script or a save. What it is called and of which kind it is stands in its description, a file beside it.
struct FileEntry {
    static constexpr int kScript = 1, kMapProject = 2, kSave = 3;  ///< desc.type()

    FileEntry() = default;
    virtual ~FileEntry() = default;
    FileEntry(const FileEntry&) = default;
    FileEntry& operator=(const FileEntry&) = default;

    Proto_EGM_FileDesc desc;
    std::string folder;  ///< in Storage
    std::string name;    ///< of its files, before the dot
    StorageArea area = StorageArea::None;
    std::chrono::system_clock::time_point date;  ///< when it was last saved

    /// FilePath(".desc") is the description.
    std::string FilePath(std::string_view extension) const;
    // In the player's language when the texts know them: those of the game's own maps are keys.
    std::string DisplayName() const;
    std::string DisplayDesc() const;

    /// Writes the description, twice: without it nobody finds the file. False when it can't.
    bool SaveDesc();
    bool DeleteDesc();
    /// Nothing when neither copy can be read. Then they are kept aside.
    static std::optional<Proto_EGM_FileDesc> ReadDesc(const std::string& path);
    virtual bool Delete() { return false; }
};

}  // namespace fg
