/*
 * Packs folders into zip archives and unpacks, checks or rescues them with libzip. Each public
 * function runs its steps inside Attempt, which turns an exception into a log line, an errno value
 * and false. The kind of exception carries the blame: std::system_error for the disk, anything
 * else for the archive. On the way in, CheckedEntries judges the whole directory of the archive
 * before a file is created, and ReadEntry then holds each file to the size stated there.
 */
#include "engine/files/Zip.h"

#include <sys/stat.h>
#include <zip.h>

#include <cerrno>
#include <chrono>
#include <fstream>
#include <set>
#include <stdexcept>
#include <system_error>

#include "engine/files/Disk.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr unsigned kLevel = 3;
// Contents pass through memory in pieces of this size, so a large file needs no more of it than a
// small one.
constexpr size_t kBlock = 64 * 1024;
// The library doesn't write archives without files.
constexpr std::string_view kEmptyArchive("PK\5\6\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0", 22);

using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;

void Require(bool condition, const std::string& complaint) {
    if (!condition) throw std::runtime_error(complaint);
}

/// Like Require, for what only the disk can refuse.
void RequireWritten(bool condition, int reason, const std::string& complaint) {
    if (!condition) throw std::system_error(reason, std::generic_category(), complaint);
}

/// Runs the steps; the first that throws ends them and is logged.
template <class Steps>
bool Attempt(const char* deed, const fs::path& path, Steps&& steps) {
    // Stays 0 unless a std::system_error comes, which tells callers that the disk wasn't the
    // cause. Errors thrown by std::filesystem are of that kind too. It derives from
    // std::exception, so its handler has to stand first.
    int reason = 0;
    try {
        steps();
        return true;
    } catch (const std::system_error& error) {
        Log::Error("{} {}: {}", deed, path.string(), error.what());
        reason = error.code().value();
    } catch (const std::exception& error) {
        Log::Error("{} {}: {}", deed, path.string(), error.what());
    }
    // Set last, because writing to the log may change errno.
    errno = reason;
    return false;
}

std::string Reason(zip_t* zip) {
    return zip_error_strerror(zip_get_error(zip));
}

// Only system errors of the library carry an errno value. Others, such as one from the compressor,
// are given as EIO, so that a failed write never looks like 0.
int DiskReason(zip_t* zip) {
    zip_error_t* error = zip_get_error(zip);
    return zip_error_system_type(error) == ZIP_ET_SYS ? zip_error_code_system(error) : EIO;
}

void AddFile(zip_t* zip, const fs::path& path, const std::string& name, const std::string& password) {
    zip_source_t* content = zip_source_file(zip, path.c_str(), 0, -1);
    Require(content, path.string() + ": " + Reason(zip));
    zip_int64_t added = zip_file_add(zip, name.c_str(), content, ZIP_FL_ENC_UTF_8);
    // The archive owns the source only once it has been added. After a failure it's still ours,
    // and must be freed before the next line throws.
    if (added < 0) zip_source_free(content);
    Require(added >= 0, name + ": " + Reason(zip));
    auto index = static_cast<zip_uint64_t>(added);
    Require(zip_set_file_compression(zip, index, ZIP_CM_DEFLATE, kLevel) == 0, Reason(zip));
    Require(password.empty() || zip_file_set_encryption(zip, index, ZIP_EM_AES_256, password.c_str()) == 0,
            Reason(zip));
}

void WriteArchive(const fs::path& path, const fs::path& folder, const std::vector<std::string>& names,
                  const std::string& password) {
    if (names.empty()) {
        std::ofstream file(path, std::ios::binary);
        file << kEmptyArchive << std::flush;
        return RequireWritten(file.good(), errno, "the archive can't be written");
    }
    int error = 0;
    Archive zip(zip_open(path.c_str(), ZIP_CREATE | ZIP_EXCL, &error), zip_discard);
    RequireWritten(zip != nullptr, errno, "the archive can't be created");
    // This only registers the files. They are read, compressed and written by zip_close, so they
    // must stay in place until then.
    for (const std::string& name : names) AddFile(zip.get(), folder / name, name, password);
    // A failed close leaves the handle open: its error can still be read, and `zip` discards it
    // afterwards. A successful one frees it, hence the release below.
    if (zip_close(zip.get()) != 0) RequireWritten(false, DiskReason(zip.get()), "the archive can't be written");
    (void)zip.release();  // it's closed, and gone
}

struct Entry {
    // The place in the archive, by which the file is opened. It differs from the place in the
    // list, since folders are skipped there.
    zip_uint64_t index = 0;
    fs::path path;  ///< inside the target folder
    uint64_t size = 0;
    time_t date = 0;
};

bool IsLink(zip_t* zip, zip_uint64_t index) {
    zip_uint8_t system = 0;
    zip_uint32_t attributes = 0;
    zip_file_get_external_attributes(zip, index, 0, &system, &attributes);
    // Archives made on Unix keep the file mode in the upper 16 bits: 0xA1FF0000 gives 0xA1FF,
    // which is octal 120777, a link.
    return system == ZIP_OPSYS_UNIX && S_ISLNK(attributes >> 16);
}

/// All files of the archive; throws when there is anything wrong with one of them.
std::vector<Entry> CheckedEntries(zip_t* zip, uint64_t archiveSize, const ZipLimits& limits) {
    auto count = static_cast<zip_uint64_t>(zip_get_num_entries(zip, 0));
    Require(count <= limits.maxFiles, "holds too many files");
    std::vector<Entry> entries;
    std::set<fs::path> paths;
    uint64_t bytes = 0;
    uint64_t names = 0;
    for (zip_uint64_t i = 0; i < count; ++i) {
        zip_stat_t status;
        Require(zip_stat_index(zip, i, 0, &status) == 0 && (status.valid & ZIP_STAT_SIZE), "is damaged");
        std::string name = status.name;
        auto path = CleanRelativePath(name);
        Require(path && !path->empty() && name.find('\\') == std::string::npos, "leads out with \"" + name + "\"");
        Require(!IsLink(zip, i), "holds the link \"" + name + "\"");
        // Folders come into being with the files in them, so their own entries aren't needed.
        // Their names have passed the checks above all the same.
        if (name.ends_with('/')) continue;
        // Counts each part of the path: "a/b/c.txt" adds 3. A folder shared by two files counts
        // twice, so the sum is never below what will be created.
        names += static_cast<uint64_t>(std::distance(path->begin(), path->end()));
        Require(names <= limits.maxFiles, "holds too many files and folders");
        Require(paths.insert(*path).second, "holds \"" + name + "\" twice");
        // `bytes` never exceeds the limit, so the subtraction can't wrap, whereas adding a huge
        // stated size could. With 500 of 512 MB used, a file of 12 MB passes and one of 13
        // doesn't.
        Require(status.size <= limits.maxBytes - bytes, "is too large unpacked");
        bytes += status.size;
        entries.push_back({i, *path, status.size, status.mtime});
    }
    // By default 100 MB unpacked need an archive of at least 524,288 bytes; up to 32 MB any size
    // will do.
    Require(bytes <= limits.ratioFreeBytes || bytes / limits.maxRatio <= archiveSize, "grows too much unpacked");
    return entries;
}

/// Gives the content in blocks to `take(bytes, count)`. Throws at its end when it isn't whole.
template <class Take>
void ReadEntry(zip_t* zip, const Entry& entry, const std::string& password, Take take) {
    std::unique_ptr<zip_file_t, decltype(&zip_fclose)> packed(
        zip_fopen_index_encrypted(zip, entry.index, 0, password.empty() ? nullptr : password.c_str()), zip_fclose);
    Require(packed != nullptr, entry.path.string() + ": " + Reason(zip));
    std::vector<char> block(kBlock);
    uint64_t left = entry.size;
    zip_int64_t got = 0;
    // Stops before handing out more than the stated size. 100,000 bytes come as 65,536 and 34,464;
    // the read after them must give 0, and is needed because the library compares the checksum at
    // the end.
    while ((got = zip_fread(packed.get(), block.data(), kBlock)) > 0 && static_cast<uint64_t>(got) <= left) {
        left -= static_cast<uint64_t>(got);
        take(block.data(), got);
    }
    // Fails for a read error (-1), for content that ends early and for content that goes on too
    // long.
    Require(got == 0 && left == 0, entry.path.string() + " is damaged");
}

void UnpackEntry(zip_t* zip, const Entry& entry, const fs::path& target, const std::string& password) {
    fs::create_directories(target.parent_path());
    std::ofstream file(target, std::ios::binary);
    const auto write = [&](const char* bytes, std::streamsize count) {
        file.write(bytes, count);
        file.flush();
        RequireWritten(file.good(), errno, target.string());
    };
    // Shows at once whether the file could be opened. For an empty entry it's the only write.
    write("", 0);
    ReadEntry(zip, entry, password, write);
}

// Call it once the file is closed, as writing would set a new date. A date that can't be set is no
// reason to fail.
void KeepDate(const Entry& entry, const fs::path& target) {
    const auto date = std::chrono::system_clock::from_time_t(entry.date);
    std::error_code ignored;
    fs::last_write_time(target, std::chrono::file_clock::from_sys(date), ignored);
}

/// Gives what it has unpacked.
std::vector<Entry> UnpackArchive(zip_t* opened, uint64_t archiveSize, const fs::path& folder,
                                 const std::string& password, const ZipLimits& limits) {
    // Takes over the handle first, so that it's discarded whichever check throws.
    Archive zip(opened, zip_discard);
    // The library takes a file without a single byte for an archive without files.
    Require(opened && archiveSize > 0, "is no whole zip archive");
    std::vector<Entry> entries = CheckedEntries(opened, archiveSize, limits);
    // Comes after all checks of the directory, so a refused archive leaves no folder behind.
    Require(fs::create_directory(folder), "the folder is there already");
    for (const Entry& entry : entries) UnpackEntry(opened, entry, folder / entry.path, password);
    return entries;
}

/// Whatever has a name is unpacked; gives the names of those that are damaged.
std::vector<std::string> RescueArchive(zip_t* opened, uint64_t archiveSize, const fs::path& folder) {
    Archive zip(opened, zip_discard);
    Require(opened && archiveSize > 0, "is no zip archive");
    std::vector<std::string> damaged;
    std::vector<Entry> entries = CheckedEntries(opened, archiveSize, {});
    fs::create_directory(folder);
    for (const Entry& entry : entries) {
        try {
            // No password is given, so encrypted files end up among the damaged.
            UnpackEntry(opened, entry, folder / entry.path, "");
            KeepDate(entry, folder / entry.path);
        } catch (const std::system_error&) {
            throw;
        } catch (const std::exception& error) {
            Log::Warning("{}", error.what());
            damaged.push_back(entry.path.generic_string());
        }
    }
    return damaged;
}

}  // namespace

bool PackZip(const fs::path& folder, const fs::path& archive, const std::string& password) {
    return Attempt("packing", folder, [&] {
        Require(fs::is_directory(folder), "is no folder");
        WriteArchive(archive, folder, ListFilesBelow(folder, "*"), password);
    });
}

bool UnpackZipFile(const fs::path& archive, const fs::path& folder, const std::string& password,
                   const ZipLimits& limits) {
    return Attempt("unpacking", archive, [&] {
        int error = 0;
        uint64_t size = fs::file_size(archive);
        zip_t* zip = zip_open(archive.c_str(), ZIP_RDONLY | ZIP_CHECKCONS, &error);
        // The archive is closed by now and every file written. An exception on the way leaves the
        // files without their dates.
        for (const Entry& entry : UnpackArchive(zip, size, folder, password, limits))
            KeepDate(entry, folder / entry.path);
    });
}

bool IsWholeZip(const fs::path& archive) {
    return Attempt("reading", archive, [&] {
        int error = 0;
        uint64_t size = fs::file_size(archive);
        Archive zip(zip_open(archive.c_str(), ZIP_RDONLY | ZIP_CHECKCONS, &error), zip_discard);
        Require(zip && size > 0, "is no whole zip archive");
        for (const Entry& entry : CheckedEntries(zip.get(), size, {})) {
            // The content is thrown away; reading it to the end is the test. An archive with a
            // password doesn't pass, as none is given.
            ReadEntry(zip.get(), entry, "", [](const char*, std::streamsize) {});
        }
    });
}

std::optional<std::vector<std::string>> RescueZipFile(const fs::path& archive, const fs::path& folder) {
    std::vector<std::string> damaged;
    const bool isRescued = Attempt("rescuing", archive, [&] {
        int error = 0;
        uint64_t size = fs::file_size(archive);
        // Opened without ZIP_CHECKCONS, which would turn away an archive for the very
        // inconsistencies expected here.
        damaged = RescueArchive(zip_open(archive.c_str(), ZIP_RDONLY, &error), size, folder);
    });
    // An empty list means that all files were whole, nothing that the rescue failed.
    return isRescued ? std::optional(std::move(damaged)) : std::nullopt;
}

bool UnpackZip(std::string_view archive, const fs::path& folder, const std::string& password, const ZipLimits& limits) {
    return Attempt("unpacking to", folder, [&] {
        // The library reads from the caller's bytes without copying or freeing them, so they must
        // last until the archive is closed, which happens within this call.
        zip_source_t* source = zip_source_buffer_create(archive.data(), archive.size(), 0, nullptr);
        Require(source, "out of memory");
        zip_t* zip = zip_open_from_source(source, ZIP_RDONLY | ZIP_CHECKCONS, nullptr);
        // An opened archive owns the source; otherwise it's freed here. UnpackArchive then
        // complains about the null handle.
        if (!zip) zip_source_free(source);
        UnpackArchive(zip, archive.size(), folder, password, limits);
    });
}

}  // namespace engine
