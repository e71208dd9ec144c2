/*
 * Finds where players keep pictures and documents, lists what a folder holds and reads a chosen
 * file. Nothing is kept between calls: HOME and the desktop's list of user folders are looked up
 * anew each time. A place that can't be opened leads to a fallback, a short list or no content.
 */
#include "engine/files/UserFiles.h"

#include <cstdlib>
#include <fstream>

#include "engine/files/Disk.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr uintmax_t kLargest = 64u << 20;

fs::path HomeFolder() {
    const char* home = std::getenv("HOME");
    return home && *home ? home : "/";
}

std::string LowerCase(std::string text) {
    for (char& c : text) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return text;
}

/// XDG_PICTURES_DIR="$HOME/Pictures"
fs::path FolderFor(const std::string& kind, const char* usualName) {
    const std::string start = "XDG_" + kind + "_DIR=\"$HOME/";
    const fs::path home = HomeFolder();
    std::error_code error;
    std::ifstream file(home / ".config/user-dirs.dirs");
    for (std::string line; std::getline(file, line);) {
        if (!line.starts_with(start)) continue;
        // Cuts out what stands before the last quote: in XDG_PICTURES_DIR="$HOME/Pictures" the
        // start takes 24 characters and the quote is at 32, so 8 remain.
        const fs::path folder = home / line.substr(start.size(), line.rfind('"') - start.size());
        if (fs::is_directory(folder, error)) return folder;
    }
    return fs::is_directory(home / usualName, error) ? home / usualName : home;
}

}  // namespace

fs::path UserFiles::PictureFolder() {
    return FolderFor("PICTURES", "Pictures");
}

fs::path UserFiles::DocumentFolder() {
    return FolderFor("DOCUMENTS", "Documents");
}

std::string UserFiles::ShortName(const fs::path& path) {
    const fs::path home = HomeFolder(), inside = path.lexically_relative(home);
    if (inside == ".") return "~";
    // With the home /home/ann, /home/ann/Maps becomes ~/Maps, while /home/bob is "../bob" from
    // there and stays as it is.
    const bool isInside = home != "/" && !inside.empty() && *inside.begin() != "..";
    return isInside ? (fs::path("~") / inside).string() : path.string();
}

std::vector<UserFiles::Entry> UserFiles::List(const fs::path& folder, const std::vector<std::string>& endings) {
    std::vector<Entry> found;
    std::error_code error;
    for (fs::directory_iterator entry(folder, error); !error && entry != fs::directory_iterator();
         entry.increment(error)) {
        // Kept apart from `error`, which ends the loop: an entry that vanishes meanwhile mustn't
        // cut the list short.
        std::error_code gone;
        const fs::path& path = entry->path();
        const bool isFolder = entry->is_directory(gone);
        // Only the file's own ending is lowered, so those in `endings` must be lower case already.
        const bool isWanted = isFolder || std::ranges::count(endings, LowerCase(path.extension().string()));
        if (isWanted && !path.filename().string().starts_with('.')) found.push_back({path, isFolder});
    }
    std::ranges::sort(
        found, [](const Entry& a, const Entry& b) { return a.isFolder == b.isFolder ? a.path < b.path : a.isFolder; });
    return found;
}

std::optional<std::string> UserFiles::Read(const fs::path& path) {
    std::error_code error;
    const uintmax_t size = fs::file_size(path, error);
    return error || size > kLargest ? std::nullopt : ReadWholeFile(path);
}

}  // namespace engine
