#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Folders as standard zip archives. An empty password means none. The game does this through `Storage`, which also
// replaces what was there. What fails says so in the log and returns false; errno tells what the disk had against it,
// and is 0 when the archive is to blame. Any thread.

/// What an archive from somebody else may ask of this machine.
struct ZipLimits {
    uint64_t maxFiles = 20'000;           ///< with the folders on the way to each
    uint64_t maxBytes = 512u << 20;       ///< all files, unpacked
    uint64_t maxRatio = 200;              ///< unpacked to packed size,
    uint64_t ratioFreeBytes = 32u << 20;  ///< which doesn't matter while the files are smaller than this
};

/// Makes the archive, which must not be there yet. Files only: empty folders and links are left out.
bool PackZip(const std::filesystem::path& folder, const std::filesystem::path& archive,
             const std::string& password = {});

/// Makes the folder, which must not be there yet. Refused before anything is written are links, doubled names, names
/// that lead out of the folder, and what is beyond the limits; what a damaged archive or a wrong password leaves behind
/// is the caller's to delete. The files keep their dates, to two seconds.
bool UnpackZipFile(const std::filesystem::path& archive, const std::filesystem::path& folder,
                   const std::string& password = {}, const ZipLimits& limits = {});
/// Every file in it can be read, to the last byte.
bool IsWholeZip(const std::filesystem::path& archive);
/// For an archive of one's own that is damaged. Gives the names of the files that are, which are unpacked as far as
/// they can be read; nothing when it can't even be told what the archive holds.
std::optional<std::vector<std::string>> RescueZipFile(const std::filesystem::path& archive,
                                                      const std::filesystem::path& folder);
/// The same for an archive that has just arrived: its files are new here.
bool UnpackZip(std::string_view archive, const std::filesystem::path& folder, const std::string& password = {},
               const ZipLimits& limits = {});

}  // namespace engine
