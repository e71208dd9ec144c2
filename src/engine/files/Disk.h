#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// What `Assets`, `Storage` and the packing tools share: files by their real path. The game itself asks those two.
// Bytes and texts are both held in a std::string. Any thread.

/// The whole file; nothing when it can't be read.
std::optional<std::string> ReadWholeFile(const std::filesystem::path& path);

/// The files in the folder and all below it whose name matches a pattern such as "*.desc": paths relative to the
/// folder, sorted. Links are not followed.
std::vector<std::string> ListFilesBelow(const std::filesystem::path& folder, const std::string& pattern);

/// The path without "." and doubled slashes; nothing when it is absolute, climbs up with "..", or holds a zero byte.
std::optional<std::filesystem::path> CleanRelativePath(std::string_view path);

}  // namespace engine
