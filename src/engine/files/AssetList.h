#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace engine {

/// The names of all files of an assets folder in one file, so that nobody has to search the folder for them.
struct AssetList {
    /// For the build.
    static bool Write(const std::filesystem::path& assets, const std::filesystem::path& list);
    /// Paths in the folder, sorted. Nothing when there is no such list, or a file has come or gone since.
    static std::optional<std::vector<std::string>> Read(const std::filesystem::path& assets,
                                                        const std::filesystem::path& list);
};

}  // namespace engine
