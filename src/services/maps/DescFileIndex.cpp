/*
 * Builds a table of entries by id from the description files below the folders that the scene
 * calls for. Read makes the object that fits a description's type, and Place notes where it lies;
 * ScanFolder then leaves out saves and packaged files in an unexpected place. Since the first
 * entry of an id stays, the order of the scans decides which file stands for an id that occurs in
 * several folders. Saves never enter the table: ScanSaves returns them as a list of their own.
 */
#include "services/maps/DescFileIndex.h"

#include "engine/files/Storage.h"
#include "services/StoragePaths.h"
#include "services/maps/TextFileEntry.h"

namespace fg {
namespace {

// The path "a/b/c.desc" gives the folder "a/b" and the name "c".
void Place(FileEntry& entry, const std::string& path, Proto_EGM_FileDesc desc, StorageArea area) {
    const size_t slash = path.rfind('/'), dot = path.rfind('.');
    entry.desc = std::move(desc);
    entry.folder = path.substr(0, slash);
    entry.name = path.substr(slash + 1, dot - slash - 1);
    entry.area = area;
    // When the file's time can't be told, the entry keeps the date it has.
    entry.date = Storage::Get().ModifiedAt(path).value_or(entry.date);
}

/// A package holds one map, by its own name: any other description in it could pass for a map that is somebody else's.
bool IsExpected(const FileEntry& entry) {
    const bool isPackaged = entry.area == StorageArea::Market || entry.area == StorageArea::SingleMap;
    const std::string& id = entry.desc.guid();
    // For the id abc this means abc.desc in a folder that ends in /abc/Mod. Files outside the two
    // packaged areas pass unchecked.
    return !isPackaged || (entry.name == id && entry.folder.ends_with("/" + id + "/Mod"));
}

}  // namespace

DescFileIndex::DescFileIndex(SceneId scene) {
    const bool isOnMap = scene == SceneId::EGM_EDIT || scene == SceneId::RUNTIME;
    // The scene's own area is scanned before the library and the market, so the open map's files
    // win over others with the same id. The workspace comes last and wins over none.
    if (isOnMap) {
        ScanFolder(StoragePaths::kRuntimeFolder, StorageArea::Runtime);
    } else {
        ScanFolder(StoragePaths::kSingleMapFolder, StorageArea::SingleMap);
    }
    ScanFolder(StoragePaths::kGameLibraryFolder, StorageArea::GameLibrary);
    ScanFolder(StoragePaths::kMarketFolder, StorageArea::Market);
    if (!isOnMap) ScanFolder(StoragePaths::kWorkSpaceFolder, StorageArea::WorkSpace);
}

std::shared_ptr<FileEntry> DescFileIndex::Find(const std::string& guid) const {
    auto found = entries_.find(guid);
    return found == entries_.end() ? nullptr : found->second;
}

std::shared_ptr<MapProjectRecord> DescFileIndex::FindProject(const std::string& guid) const {
    // Read makes a MapProjectRecord for kMapProject alone, so the cast serves as the test of the
    // type.
    return std::dynamic_pointer_cast<MapProjectRecord>(Find(guid));
}

std::shared_ptr<FileEntry> DescFileIndex::Read(const std::string& path, StorageArea area) {
    // More than a look: ReadDesc may restore a description from its copy, or clear away one that
    // can't be read.
    std::optional<Proto_EGM_FileDesc> desc = FileEntry::ReadDesc(path);
    if (!desc) return nullptr;
    std::shared_ptr<FileEntry> entry;
    if (desc->type() == FileEntry::kMapProject) {
        entry = std::make_shared<MapProjectRecord>();
    } else if (desc->type() == FileEntry::kScript) {
        entry = std::make_shared<TextFileEntry>();
    } else {
        entry = std::make_shared<FileEntry>();
    }
    Place(*entry, path, std::move(*desc), area);
    return entry;
}

void DescFileIndex::ScanFolder(const std::string& folder, StorageArea area) {
    for (const std::string& path : Storage::Get().ListFiles(folder, "*.desc")) {
        const std::shared_ptr<FileEntry> entry = Read(path, area);
        if (entry && entry->desc.type() != FileEntry::kSave && IsExpected(*entry))
            entries_.emplace(entry->desc.guid(), entry);
    }
}

void DescFileIndex::RescanFolder(const std::string& guid, const std::string& folder) {
    // Needed because ScanFolder keeps an entry that is already there, and the old description
    // would stay. Whoever still holds the old entry keeps that object, unchanged.
    entries_.erase(guid);
    const bool isOurs = folder.starts_with(StoragePaths::kSingleMapFolder);
    ScanFolder(folder, isOurs ? StorageArea::SingleMap : StorageArea::Market);
}

std::vector<SaveRecord> DescFileIndex::ScanSaves(const std::string& folder) {
    std::vector<SaveRecord> saves;
    for (const std::string& path : Storage::Get().ListFiles(folder, "*.desc")) {
        std::optional<Proto_EGM_FileDesc> desc = FileEntry::ReadDesc(path);
        if (!desc || desc->type() != FileEntry::kSave) continue;
        // Place fills the new element through the reference that emplace_back returns. The area is
        // None, as the folder alone doesn't tell it here.
        Place(saves.emplace_back(), path, std::move(*desc), StorageArea::None);
    }
    std::stable_sort(saves.begin(), saves.end(), [](const auto& a, const auto& b) { return a.date > b.date; });
    return saves;
}

}  // namespace fg
