#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// The files that the game comes with, in the folder `assets/`. Paths are relative to it: "templates/Tower.txt".
/// What the build makes from readable sources lies in `packed/` beside the program and is found in the same way.
/// Any thread.
class Assets {
  public:
    /// $FARROWGATE_ASSETS, else `assets` beside the program, else the one of the source tree.
    static std::filesystem::path Folder();
    /// For tests with assets of their own, packed ones among them; an empty one goes back to the game's.
    static void SetFolder(std::filesystem::path folder);

    static bool Exists(std::string_view path);
    /// The whole file as text or bytes; nothing when it is missing, which is logged.
    static std::optional<std::string> Read(std::string_view path);
    /// The content of a file that the packing tools encrypted; nothing also when the password is wrong.
    static std::optional<std::string> ReadEncrypted(std::string_view path, std::string_view password);
    /// Files in `folder` and all below it whose name matches, sorted, as paths for `Read`: List("models", "*.txt").
    static std::vector<std::string> List(std::string_view folder, const std::string& pattern);
};

}  // namespace engine
