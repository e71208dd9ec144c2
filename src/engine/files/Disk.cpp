/*
 * Reads, lists and replaces files by their real path. New content is made under an unused name
 * beside its place, forced to disk if it is to be durable, and then renamed over the old. Staged
 * owns such a name and deletes what is left there at its end. The common prefix of these names
 * lets listings skip them and SweepBelow find those left behind. Failures leave their reason in
 * errno, so clean-up steps save and restore it.
 */
#include "engine/files/Disk.h"

#include <fcntl.h>
#include <fnmatch.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdio>
#include <fstream>

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kStagedPrefix = ".~staged-";
constexpr auto kStagedLifetime = std::chrono::hours(1);  // older ones belong to no running program

// Names look like ".~staged-4711-0": the process id keeps programs apart, the counter threads and
// calls. The name lies in the same folder because rename can't cross from one file system to
// another.
fs::path UnusedNameBeside(const fs::path& place) {
    static std::atomic<unsigned> count = 0;
    std::error_code error;
    fs::path path;
    do {
        path = place.parent_path() / fmt::format("{}{}-{}", kStagedPrefix, getpid(), count++);
    } while (fs::exists(fs::symlink_status(path, error)));
    return path;
}

// Opening for reading is enough for fsync and works for folders too, which ReplacePath needs.
bool SyncFile(const fs::path& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return false;
    bool synced = fsync(file) == 0;
    // close comes first in the condition, so that the file is closed even when fsync failed.
    return close(file) == 0 && synced;
}

/// Renames a file or folder; one that was there before goes.
bool TakePlace(const fs::path& from, const fs::path& to) {
    // Enough for files and for an empty folder at the target; a filled one gives one of the two
    // errors below.
    if (rename(from.c_str(), to.c_str()) == 0) return true;
    if (errno != ENOTEMPTY && errno != EEXIST) return false;

    // A filled folder can't be renamed over: the two swap places, or where the disk can't do that, take turns.
    fs::path old = UnusedNameBeside(to);
    if (renameat2(AT_FDCWD, from.c_str(), AT_FDCWD, to.c_str(), RENAME_EXCHANGE) == 0) {
        // The former content now lies under `from`. It gets a staged name before it is deleted, so
        // that SweepBelow can finish a deletion that was cut short.
        rename(from.c_str(), old.c_str());
    } else {
        if (rename(to.c_str(), old.c_str()) != 0) return false;
        // Between the two renames nothing lies at `to`. If the second one fails, the first is
        // undone and errno keeps the reason of the failure.
        if (rename(from.c_str(), to.c_str()) != 0) {
            int reason = errno;
            rename(old.c_str(), to.c_str());
            errno = reason;
            return false;
        }
    }
    std::error_code error;
    fs::remove_all(old, error);
    return true;
}

bool WriteNewFile(const fs::path& path, std::string_view content, Safety safety) {
    // O_EXCL makes this fail rather than write into a file that already has the name.
    int file = open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
    if (file < 0) return false;
    while (!content.empty()) {
        // write may take only part of the content; the rest goes in the next round.
        ssize_t written = write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) break;
        content.remove_prefix(static_cast<size_t>(written));
    }
    bool whole = content.empty() && (safety == Safety::Scratch || fsync(file) == 0);
    int reason = errno;
    bool closed = close(file) == 0;
    // The first failure counts; closing must not replace its reason.
    if (!whole) errno = reason;
    return whole && closed;
}

}  // namespace

std::optional<std::string> ReadWholeFile(const fs::path& path) {
    std::error_code error;
    if (!fs::is_regular_file(path, error)) return std::nullopt;
    uintmax_t size = fs::file_size(path, error);
    std::ifstream file(path, std::ios::binary);
    if (error || !file) return std::nullopt;
    std::string content(size, '\0');
    file.read(content.data(), static_cast<std::streamsize>(size));
    // A file that shrank since its size was asked gives fewer bytes and is refused.
    if (file.bad() || static_cast<uintmax_t>(file.gcount()) != size) return std::nullopt;
    return content;
}

bool WriteWholeFile(const fs::path& path, std::string_view content, Safety safety) {
    // Creates missing folders, and removes a half-written file when a step below fails.
    Staged file(path);
    if (WriteNewFile(file.Path(), content, safety) && ReplacePath(file.Path(), path, safety)) return true;
    const int reason = errno;
    Log::Error("{} could not be written: {}", path.string(), std::strerror(reason));
    errno = reason;
    return false;
}

std::vector<std::string> ListFilesBelow(const fs::path& folder, const std::string& pattern) {
    std::vector<std::string> found;
    std::error_code error;
    fs::recursive_directory_iterator entry(folder, fs::directory_options::skip_permission_denied, error);
    for (; !error && entry != fs::recursive_directory_iterator(); entry.increment(error)) {
        std::error_code gone;
        fs::path name = entry->path().filename();
        // The status of a link itself, not of its target, so links are not listed as files.
        fs::file_type type = entry->symlink_status(gone).type();
        if (Staged::IsStagedName(name)) {
            // Unfinished content must not show up, nor anything inside it.
            entry.disable_recursion_pending();
        } else if (type == fs::file_type::regular && fnmatch(pattern.c_str(), name.c_str(), 0) == 0) {
            found.push_back(entry->path().lexically_relative(folder).generic_string());
        }
    }
    std::sort(found.begin(), found.end());
    return found;
}

// "a//./b/" becomes "a/b", and "" stays empty, which callers take as the base folder.
std::optional<fs::path> CleanRelativePath(std::string_view path) {
    // System calls end a path at a zero byte and would open another file than the one checked
    // here.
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

bool ForceToDisk(const fs::path& path) {
    std::error_code error;
    if (!fs::is_directory(path, error)) return SyncFile(path);
    for (const std::string& file : ListFilesBelow(path, "*")) {
        if (!SyncFile(path / file)) return false;
    }
    return true;
}

bool ReplacePath(const fs::path& from, const fs::path& to, Safety safety) {
    if (!TakePlace(from, to)) return false;
    // Without this a power cut could undo the rename. The result doesn't matter to the caller, as
    // the replacement has already happened.
    if (safety == Safety::Durable) SyncFile(to.parent_path());  // the folder's list of files
    return true;
}

// `place_` is declared before `path_` and so is ready when the name is derived from it. A failure
// to create the folders shows when something is written.
Staged::Staged(fs::path place) : place_(std::move(place)), path_(UnusedNameBeside(place_)) {
    std::error_code error;
    fs::create_directories(place_.parent_path(), error);
}

Staged::~Staged() {
    // WriteWholeFile sets errno before this runs, and its callers read it afterwards.
    int reason = errno;
    std::error_code error;
    fs::remove_all(path_, error);
    errno = reason;
}

bool Staged::Commit(Safety safety) {
    // Content goes to disk before the rename; the other way round a power cut could leave the
    // place with incomplete files.
    return (safety == Safety::Scratch || ForceToDisk(path_)) && ReplacePath(path_, place_, safety);
}

void Staged::SweepBelow(const fs::path& folder) {
    std::vector<fs::path> left;
    std::error_code error;
    fs::recursive_directory_iterator entry(folder, fs::directory_options::skip_permission_denied, error);
    for (; !error && entry != fs::recursive_directory_iterator(); entry.increment(error)) {
        if (!IsStagedName(entry->path().filename())) continue;
        entry.disable_recursion_pending();
        std::error_code gone;
        auto modified = entry->last_write_time(gone);
        // Younger ones may belong to a program at work. Paths are collected first, as deleting
        // during the walk could disturb it.
        if (!gone && fs::file_time_type::clock::now() - modified > kStagedLifetime) left.push_back(entry->path());
    }
    for (const fs::path& path : left) fs::remove_all(path, error);
}

bool Staged::IsStagedName(const fs::path& name) {
    return name.native().starts_with(kStagedPrefix);
}

}  // namespace engine
