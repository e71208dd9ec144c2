/*
 * Finds files by relative path in two folders: the own one and, after it, the one with packed
 * files. The pair is chosen at the first use, kept in one variable behind a lock and handed out as
 * a copy, so that the searches themselves run without the lock. Reading goes through Locate, which
 * takes the first folder that has the file; listing merges both folders.
 */
#include "engine/files/Assets.h"

#include <fnmatch.h>

#include <cstdlib>
#include <mutex>
#include <set>

#include "engine/files/AssetList.h"
#include "engine/files/Cipher.h"
#include "engine/files/Disk.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

struct Folders {
    fs::path own, packed;
    std::shared_ptr<const std::vector<std::string>> files;  ///< of the own one; null when nobody has listed them
};

// Held for every access to `chosenFolders`, the first search included, so that two threads don't
// both search.
std::mutex foldersLock;
Folders chosenFolders;

Folders FindFolders() {
    std::error_code error;
    const fs::path program = fs::read_symlink("/proc/self/exe", error).parent_path();
    const fs::path packed = program / "packed";
    // A named folder comes without a list of files, so ListOwn searches the disk and sees files
    // added while the program runs.
    if (const char* named = std::getenv("FARROWGATE_ASSETS"); named && *named) return {named, packed};
    const bool isInstalled = fs::is_directory(program / "assets", error);
    const fs::path own = (isInstalled ? program : fs::path(FARROWGATE_SOURCE_DIR)) / "assets";
    // A missing or outdated list leaves `files` null, which makes ListOwn search the folder
    // instead.
    auto files = AssetList::Read(own, packed / "assets.list");
    return {own, packed, files ? std::make_shared<std::vector<std::string>>(std::move(*files)) : nullptr};
}

std::vector<std::string> ListOwn(const Folders& folders, const std::string& folder, const std::string& pattern) {
    std::vector<std::string> found;
    if (!folders.files) {
        for (const std::string& path : ListFilesBelow(folders.own / folder, pattern))
            found.push_back((fs::path(folder) / path).generic_string());
        return found;
    }
    // With the slash, "ui" matches "ui/a.txt" but not "ui2/a.txt". An empty folder matches all
    // paths.
    const std::string start = folder.empty() ? "" : folder + "/";
    for (const std::string& path : *folders.files) {
        const bool isBelow = path.starts_with(start);
        // The pattern is held against the name after the last slash, as ListFilesBelow does, so
        // that both ways find the same files.
        if (isBelow && fnmatch(pattern.c_str(), path.c_str() + path.rfind('/') + 1, 0) == 0) found.push_back(path);
    }
    return found;
}

Folders CurrentFolders() {
    std::lock_guard lock(foldersLock);
    // An empty own folder means that none is chosen yet; SetFolder relies on this to go back to
    // the usual ones.
    if (chosenFolders.own.empty()) chosenFolders = FindFolders();
    return chosenFolders;
}

/// Nothing when there is no such file.
std::optional<fs::path> Locate(std::string_view path) {
    auto clean = CleanRelativePath(path);
    if (!clean) return std::nullopt;
    const Folders folders = CurrentFolders();
    for (const fs::path& folder : {folders.own, folders.packed}) {
        std::error_code error;
        if (fs::is_regular_file(folder / *clean, error)) return folder / *clean;
    }
    return std::nullopt;
}

}  // namespace

fs::path Assets::Folder() {
    return CurrentFolders().own;
}

void Assets::SetFolder(fs::path folder) {
    std::lock_guard lock(foldersLock);
    // The same folder serves as both, so packed files may lie among the others.
    chosenFolders = {folder, folder, nullptr};
}

bool Assets::Exists(std::string_view path) {
    return Locate(path).has_value();
}

std::optional<std::string> Assets::Read(std::string_view path) {
    auto place = Locate(path);
    auto content = place ? ReadWholeFile(*place) : std::nullopt;
    if (!content) Log::Error("asset {} is missing or can't be read", path);
    return content;
}

std::optional<std::string> Assets::ReadEncrypted(std::string_view path, std::string_view password) {
    auto encrypted = Read(path);
    if (!encrypted) return std::nullopt;
    auto content = Decrypt(*encrypted, password);
    // A failed decryption looks the same for a wrong password and for changed bytes, so the
    // message names both.
    if (!content) Log::Error("asset {} is damaged or its password is another one", path);
    return content;
}

std::vector<std::string> Assets::List(std::string_view folder, const std::string& pattern) {
    auto clean = CleanRelativePath(folder);
    if (!clean) return {};
    const Folders folders = CurrentFolders();
    const std::vector<std::string> own = ListOwn(folders, clean->generic_string(), pattern);
    // The set sorts, and lists a path once when both folders have it.
    std::set<std::string> found(own.begin(), own.end());
    for (const std::string& path : ListFilesBelow(folders.packed / *clean, pattern))
        found.insert((*clean / path).generic_string());
    return {found.begin(), found.end()};
}

}  // namespace engine
