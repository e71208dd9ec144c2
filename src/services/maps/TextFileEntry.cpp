/*
 * Finds scripts by id and reads, checks, writes and deletes their files. Find expects a folder
 * named by the id with a description of the same name in it; the text is a .lua file beside that.
 * FindFault hands Lua what Text returns, so the size limit holds there too.
 */
#include "services/maps/TextFileEntry.h"

#include "core/FGLog.h"
#include "engine/files/Storage.h"
#include "engine/lua/Lua.h"
#include "services/FromElsewhere.h"
#include "services/StoragePaths.h"
#include "services/maps/DescFileIndex.h"

namespace fg {

std::string TextFileEntry::FolderOf(StorageArea area) {
    return area == StorageArea::GameLibrary ? StoragePaths::kGameLibraryFolder + std::string("/Script")
                                            : StoragePaths::kScriptFolder;
}

std::shared_ptr<TextFileEntry> TextFileEntry::Find(const std::string& guid) {
    // The id becomes part of a path below, so it is checked before any file is touched.
    if (!IsSafeId(guid)) return nullptr;
    for (const StorageArea area : {StorageArea::Runtime, StorageArea::GameLibrary}) {
        const std::string path = FolderOf(area) + "/" + guid + "/" + guid + ".desc";
        if (!Storage::Get().FileExists(path)) continue;
        // A description that yields no script doesn't end the search: the library is still tried
        // after the open map.
        if (auto script = std::dynamic_pointer_cast<TextFileEntry>(DescFileIndex::Read(path, area))) return script;
    }
    return nullptr;
}

std::string TextFileEntry::Text() const {
    const std::string path = FilePath(".lua");
    std::error_code error;
    // The size is asked for first, so a text over the limit isn't loaded at all.
    const uintmax_t size = std::filesystem::file_size(Storage::Get().Locate(path).value_or(""), error);
    if (!error && size <= kLongest) return Storage::Get().Read(path).value_or("");
    FGLog::LogError("{} is {}", path, error ? "missing" : "too long for a script");
    return {};
}

std::string TextFileEntry::FindFault() const {
    return Lua().FindFault(Text(), DisplayName());
}

bool TextFileEntry::SetText(const std::string& text) {
    return Storage::Get().Write(FilePath(".lua"), text) && SaveDesc();
}

bool TextFileEntry::Delete() {
    return Storage::Get().Delete(folder);
}

}  // namespace fg
