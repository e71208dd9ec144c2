#include "engine/files/AssetList.h"

#include <set>

#include "engine/files/Disk.h"

namespace engine {
namespace {
constexpr std::string_view kEnd = "\n\n";  // of a whole list: the power may have gone while it was written
}

bool AssetList::Write(const std::filesystem::path& assets, const std::filesystem::path& list) {
    std::string content;
    for (const std::string& path : ListFilesBelow(assets, "*")) content += path + '\n';
    return WriteWholeFile(list, content + '\n', Safety::Scratch);
}

std::optional<std::vector<std::string>> AssetList::Read(const std::filesystem::path& assets,
                                                        const std::filesystem::path& list) {
    std::error_code error;
    const auto listedAt = std::filesystem::last_write_time(list, error);
    std::optional<std::string> content = error ? std::nullopt : ReadWholeFile(list);
    if (!content || !content->ends_with(kEnd)) return std::nullopt;
    content->pop_back();
    std::vector<std::string> paths;
    std::set<std::string> folders{""};
    for (size_t start = 0, end; (end = content->find('\n', start)) != std::string::npos; start = end + 1) {
        const std::string& path = paths.emplace_back(*content, start, end - start);
        for (size_t slash = path.find('/'); slash != std::string::npos; slash = path.find('/', slash + 1))
            folders.insert(path.substr(0, slash));
    }
    const bool isCurrent = std::ranges::all_of(folders, [&](const std::string& folder) {
        return std::filesystem::last_write_time(assets / folder, error) < listedAt && !error;
    });
    return isCurrent ? std::optional(std::move(paths)) : std::nullopt;
}

}  // namespace engine
