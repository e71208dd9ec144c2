#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace engine {

/// The files that players have beside the game, to choose one from. Nothing is written there.
struct UserFiles {
    struct Entry {
        std::filesystem::path path;
        bool isFolder = false;
    };

    // Where such files usually are; the home folder when there is no such place.
    static std::filesystem::path PictureFolder();
    static std::filesystem::path DocumentFolder();
    /// As players know it: "~/Maps" for what is in their home folder.
    static std::string ShortName(const std::filesystem::path& path);
    /// What isn't hidden: folders first, then the files with one of these endings, such as ".png", in any case.
    static std::vector<Entry> List(const std::filesystem::path& folder, const std::vector<std::string>& endings);
    /// Nothing when it can't be read or is larger than 64 MB.
    static std::optional<std::string> Read(const std::filesystem::path& path);
};

}  // namespace engine
