#include "engine/files/Disk.h"

#include <fnmatch.h>

#include <fstream>

namespace engine {

namespace fs = std::filesystem;

std::optional<std::string> ReadWholeFile(const fs::path& path) {
    std::error_code error;
    if (!fs::is_regular_file(path, error)) return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    if (!file) return std::nullopt;
    std::string content(std::istreambuf_iterator<char>(file), {});
    if (file.bad()) return std::nullopt;
    return content;
}

std::vector<std::string> ListFilesBelow(const fs::path& folder, const std::string& pattern) {
    std::vector<std::string> found;
    std::error_code error;
    fs::recursive_directory_iterator entry(folder, fs::directory_options::skip_permission_denied, error);
    for (; !error && entry != fs::recursive_directory_iterator(); entry.increment(error)) {
        std::error_code gone;
        if (entry->symlink_status(gone).type() != fs::file_type::regular) continue;
        if (fnmatch(pattern.c_str(), entry->path().filename().c_str(), 0) != 0) continue;
        found.push_back(entry->path().lexically_relative(folder).generic_string());
    }
    std::sort(found.begin(), found.end());
    return found;
}

std::optional<fs::path> CleanRelativePath(std::string_view path) {
    if (path.find('\0') != std::string_view::npos) return std::nullopt;
    fs::path given(path);
    if (given.is_absolute()) return std::nullopt;
    fs::path clean;
    for (const fs::path& part : given) {
        if (part == "..") return std::nullopt;
        if (!part.empty() && part != ".") clean /= part;
    }
    return clean;
}

}  // namespace engine
