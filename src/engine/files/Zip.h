#pragma once
#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

// Folders as standard zip archives. An empty password means none. What fails says so in the log and returns false;
// the place that was to be written keeps what it had. Any thread.

/// What an archive from somebody else may ask of this machine.
struct ZipLimits {
    uint64_t maxFiles = 20'000;
    uint64_t maxBytes = 512u << 20;       ///< all files, unpacked
    uint64_t maxRatio = 200;              ///< unpacked to packed size,
    uint64_t ratioFreeBytes = 32u << 20;  ///< which doesn't matter while the files are smaller than this
};

/// Files only: empty folders and links are left out.
bool PackZip(const std::filesystem::path& folder, const std::filesystem::path& archive,
             const std::string& password = {});

/// The folder holds what the archive holds and nothing else afterwards. Refused are damaged archives, wrong passwords,
/// links, doubled names, names that lead out of the folder, and what is beyond the limits.
bool UnpackZipFile(const std::filesystem::path& archive, const std::filesystem::path& folder,
                   const std::string& password = {}, const ZipLimits& limits = {});
bool UnpackZip(std::string_view archive, const std::filesystem::path& folder, const std::string& password = {},
               const ZipLimits& limits = {});

}  // namespace engine
