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

/// Durable content is on the disk before it takes its place, so that a power failure can't cost the old and the new
/// one; that takes some milliseconds for each file.
enum class Safety { Durable, Scratch };

/// Replaces the file in one step and creates missing folders. False, logged and with its reason in errno, when it
/// can't; the old file is whole then.
bool WriteWholeFile(const std::filesystem::path& path, std::string_view content, Safety safety = Safety::Durable);

/// The files in the folder and all below it whose name matches a pattern such as "*.desc": paths relative to the
/// folder, sorted. Links are not followed.
std::vector<std::string> ListFilesBelow(const std::filesystem::path& folder, const std::string& pattern);

/// The path without "." and doubled slashes; nothing when it is absolute, climbs up with "..", or holds a zero byte.
std::optional<std::filesystem::path> CleanRelativePath(std::string_view path);

/// Waits until a file, or all files of a folder, would survive a power failure.
bool ForceToDisk(const std::filesystem::path& path);

/// Puts a file in the place of another, or a folder, in one step where the disk can; the other one is deleted.
bool ReplacePath(const std::filesystem::path& from, const std::filesystem::path& to, Safety safety = Safety::Durable);

/// A file or folder that is made beside its place and takes it over whole, or vanishes: whatever goes wrong on the way,
/// a sudden end of the program too, the place keeps what it had.
class Staged {
  public:
    /// Creates the folders that lead to `place`.
    explicit Staged(std::filesystem::path place);
    ~Staged();
    Staged(const Staged&) = delete;
    Staged& operator=(const Staged&) = delete;

    /// Where to make it; nothing is there yet.
    const std::filesystem::path& Path() const { return path_; }
    /// Once, when it is finished and closed. False when it could not be brought to disk or to its place.
    bool Commit(Safety safety = Safety::Durable);

    /// Deletes what programs that ended suddenly have left below the folder.
    static void SweepBelow(const std::filesystem::path& folder);
    static bool IsStagedName(const std::filesystem::path& name);

  private:
    std::filesystem::path place_;
    std::filesystem::path path_;
};

}  // namespace engine
