#include "engine/files/Assets.h"

#include <cstdlib>
#include <mutex>

#include "engine/files/Cipher.h"
#include "engine/files/Disk.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

std::mutex folderLock;
fs::path chosenFolder;

fs::path FindFolder() {
    if (const char* named = std::getenv("FARROWGATE_ASSETS"); named && *named) return named;
    std::error_code error;
    fs::path beside = fs::read_symlink("/proc/self/exe", error).parent_path() / "assets";
    if (!error && fs::is_directory(beside, error)) return beside;
    return fs::path(FARROWGATE_SOURCE_DIR) / "assets";
}

}  // namespace

fs::path Assets::Folder() {
    std::lock_guard lock(folderLock);
    if (chosenFolder.empty()) chosenFolder = FindFolder();
    return chosenFolder;
}

void Assets::SetFolder(fs::path folder) {
    std::lock_guard lock(folderLock);
    chosenFolder = std::move(folder);
}

bool Assets::Exists(std::string_view path) {
    auto clean = CleanRelativePath(path);
    std::error_code error;
    return clean && fs::is_regular_file(Folder() / *clean, error);
}

std::optional<std::string> Assets::Read(std::string_view path) {
    auto clean = CleanRelativePath(path);
    auto content = clean ? ReadWholeFile(Folder() / *clean) : std::nullopt;
    if (!content) Log::Error("asset {} is missing or can't be read", path);
    return content;
}

std::optional<std::string> Assets::ReadEncrypted(std::string_view path, std::string_view password) {
    auto encrypted = Read(path);
    if (!encrypted) return std::nullopt;
    auto content = Decrypt(*encrypted, password);
    if (!content) Log::Error("asset {} is damaged or its password is another one", path);
    return content;
}

std::vector<std::string> Assets::List(std::string_view folder, const std::string& pattern) {
    auto clean = CleanRelativePath(folder);
    if (!clean) return {};
    std::vector<std::string> found = ListFilesBelow(Folder() / *clean, pattern);
    for (std::string& path : found) path = (*clean / path).generic_string();
    return found;
}

}  // namespace engine
