/*
 * Sorts files into named folders, with a list for each storage area, without touching the files
 * themselves. FoldersOf loads an area's list from its settings file at first use and keeps it in
 * areas_; the other methods work on that list, and Save writes it whole. Callers hold const
 * pointers to folders, which ChangeFolder traces back to the stored objects, so changes go through
 * the store.
 */
#include "services/maps/VirtualDirectoryStore.h"

#include "data/meta/FGCommonUtil.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "services/FileTroubles.h"
#include "services/StoragePaths.h"
#include "ui/popups/FloatingToast.h"

namespace fg {
namespace {

const char* RootOf(StorageArea area) {
    switch (area) {
        case StorageArea::Runtime:
            return StoragePaths::kRuntimeFolder;
        case StorageArea::GameLibrary:
            return StoragePaths::kGameLibraryFolder;
        // SingleMap shares the root, and so the settings file, of Market. This has to agree with
        // ListedIn, which gives both one list.
        case StorageArea::Market:
        case StorageArea::SingleMap:
            return StoragePaths::kMarketFolder;
        case StorageArea::WorkSpace:
            return StoragePaths::kWorkSpaceFolder;
        case StorageArea::Mod:
            return StoragePaths::kModFolder;
        case StorageArea::None:
            break;
    }
    throw std::invalid_argument("saves have no folders");
}

std::string SettingPath(StorageArea area) {
    return std::string(RootOf(area)) + "/Editor/Setting/VirtualFolder.setting";
}

bool HasFolder(const auto& folders, const std::string& name) {
    return std::ranges::any_of(folders, [&](const auto& folder) { return folder->name == name; });
}

}  // namespace

StorageArea VirtualDirectoryStore::ListedIn(StorageArea area) {
    return area == StorageArea::SingleMap ? StorageArea::Market : area;
}

VirtualDirectoryStore::Folders& VirtualDirectoryStore::FoldersOf(StorageArea area) {
    // A second call for the same area finds its entry and skips the file. References to the list
    // stay valid when other areas are added, since a std::map doesn't move its values.
    auto [place, isNew] = areas_.try_emplace(ListedIn(area));
    Folders& folders = place->second;
    if (!isNew) return folders;
    Proto_EGM_Editor_VirtualFolder saved;
    FileTroubles::ReadOwn(SettingPath(area), saved);
    // Ids of files that can't be found now stay: they may be back tomorrow.
    for (const auto& folder : saved.folderlist()) {
        const auto& guids = folder.fileguid_list();
        folders.push_back(
            std::make_shared<CellListHolder>(CellListHolder{folder.name(), {guids.begin(), guids.end()}}));
    }
    return folders;
}

void VirtualDirectoryStore::Save(StorageArea area) {
    Proto_EGM_Editor_VirtualFolder saved;
    for (const auto& folder : FoldersOf(area)) {
        auto* entry = saved.add_folderlist();
        entry->set_name(folder->name);
        for (const std::string& guid : folder->fileGuids) entry->add_fileguid_list(guid);
    }
    // Without folders there is no file: an empty one can only be damaged.
    const std::string path = SettingPath(area), bytes = WriteMessage(saved);
    const bool isSaved = bytes.empty() ? Storage::Get().Delete(path) : Storage::Get().Write(path, bytes);
    if (!isSaved) FileTroubles::TellNotSaved();
}

std::vector<FolderPtr> VirtualDirectoryStore::GetFolders(StorageArea area) {
    const Folders& folders = FoldersOf(area);
    return {folders.begin(), folders.end()};
}

FolderPtr VirtualDirectoryStore::FolderOf(const FileEntry& file) {
    for (const auto& folder : FoldersOf(file.area)) {
        if (std::ranges::count(folder->fileGuids, file.desc.guid())) return folder;
    }
    return nullptr;
}

std::string VirtualDirectoryStore::ProposeName(StorageArea area) {
    const Folders& folders = FoldersOf(area);
    return FGCommonUtil::FreeName("Maps/FolderName", folders.size() + 1,
                                  [&](const std::string& name) { return HasFolder(folders, name); });
}

void VirtualDirectoryStore::CreateFolder(const std::string& name, StorageArea area) {
    if (name.empty()) return;
    Folders& folders = FoldersOf(area);
    if (HasFolder(folders, name)) return FloatingToast::ShowLocalized("Manual/Toast_NameExist");
    folders.push_back(std::make_shared<CellListHolder>(CellListHolder{name, {}}));
    Save(area);
}

template <class Change>
void VirtualDirectoryStore::ChangeFolder(const FolderPtr& folder, Change change) {
    // The area isn't passed in, so the loaded lists are searched for the very object. That is
    // enough, as folder pointers are handed out only from lists that were loaded.
    for (auto& [area, folders] : areas_) {
        auto found = std::find(folders.begin(), folders.end(), folder);
        if (found == folders.end()) continue;
        change(folders, found);
        // Returns at once: an erase in `change` has made `found` invalid, and a folder stands in
        // one list only.
        return Save(area);
    }
}

void VirtualDirectoryStore::RenameFolder(const FolderPtr& folder, const std::string& name) {
    // The stored object itself is changed, so whoever holds a pointer to the folder sees the new
    // name.
    if (!name.empty()) ChangeFolder(folder, [&name](Folders&, auto found) { (*found)->name = name; });
}

void VirtualDirectoryStore::DeleteFolder(const FolderPtr& folder) {
    ChangeFolder(folder, [](Folders& folders, auto found) { folders.erase(found); });
}

void VirtualDirectoryStore::MoveFile(const FileEntry& file, const FolderPtr& folder) {
    // Covers null too: taking a file out of all folders when it is in none causes no write.
    if (FolderOf(file) == folder) return;
    // Each folder of the area drops the id and only the target takes it again, at its end, so a
    // file is in one folder at most. Null equals no stored folder, which leaves the file in none.
    for (auto& own : FoldersOf(file.area)) {
        std::erase(own->fileGuids, file.desc.guid());
        if (own == folder) own->fileGuids.push_back(file.desc.guid());
    }
    Save(file.area);
}

}  // namespace fg
