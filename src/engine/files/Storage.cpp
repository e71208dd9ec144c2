/*
 * Gives the game a folder of its own, in which "/" stands for the root. Paths are translated by
 * Locate or, where something is to change, by LocateForChange, which refuses the root itself.
 * Larger changes are built as a Staged beside their place and take it over through Commit, so a
 * failure on the way leaves the old content. Failed changes pass through Noted, which sorts them
 * by errno; whatever runs before it, such as logging, must leave errno as it was. A lock on the
 * root, held as long as the object lives, keeps two programs out of one folder.
 */
#include "engine/files/Storage.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "engine/files/Zip.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

// Compares whole parts of the paths, not characters: "/r/ab" is not inside "/r/a". A path counts
// as inside itself.
bool IsInside(const fs::path& inner, const fs::path& outer) {
    return std::mismatch(outer.begin(), outer.end(), inner.begin(), inner.end()).first == outer.end();
}

// Copied files carry the date of the copying; this gives them the dates of their sources, which
// ModifiedAt then reports.
void CopyDates(const fs::path& from, const fs::path& to) {
    std::error_code ignored;
    for (const std::string& file : ListFilesBelow(from, "*"))
        fs::last_write_time(to / file, fs::last_write_time(from / file, ignored), ignored);
}

}  // namespace

fs::path Storage::DefaultRoot() {
    // A relative value is passed over, as the folder would depend on where the program was
    // started.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/') return fs::path(data) / "farrowgate";
    const char* home = std::getenv("HOME");
    return fs::path(home && *home ? home : ".") / ".local/share/farrowgate";
}

// Made absolute at once, so that a later change of the working folder doesn't move the storage.
Storage::Storage(fs::path root) : root_(fs::absolute(root).lexically_normal()) {
    // "/d/farrowgate/" has an empty last part. Without this the number would make
    // "/d/farrowgate/-2", and comparisons with the root would fail.
    if (!root_.has_filename()) root_ = root_.parent_path();
    const fs::path wanted = root_;
    // Tries "farrowgate", "farrowgate-2", "farrowgate-3" and so on until one is free.
    for (int number = 2; !ClaimRoot(); ++number) root_ = wanted.string() + "-" + std::to_string(number);
    if (root_ != wanted) Log::Info("another program uses {}; this one has {}", wanted.string(), root_.string());
    // Comes after the claim, as only then the folder is known to be this program's.
    Staged::SweepBelow(root_);
}

Storage::~Storage() {
    // Closing the folder also releases its lock.
    if (lock_ >= 0) close(lock_);
}

/// False when another program has it. One that is just about to end is waited for.
bool Storage::ClaimRoot() {
    // 20 waits of 50 ms: about one second before the next name is tried.
    constexpr int kTries = 20;
    constexpr auto kInterval = std::chrono::milliseconds(50);
    std::error_code ignored;
    fs::create_directories(root_, ignored);
    // The folder itself carries the lock, so no lock file is needed. If it can't be opened, the
    // claim still succeeds and the trouble shows at the first write; otherwise the constructor
    // would try names without end.
    lock_ = open(root_.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    for (int i = 0; lock_ >= 0 && flock(lock_, LOCK_EX | LOCK_NB) != 0; ++i) {
        if (errno != EWOULDBLOCK) return true;  // not every disk knows locks
        if (i == kTries) {
            close(lock_);
            return false;
        }
        std::this_thread::sleep_for(kInterval);
    }
    return true;
}

std::optional<fs::path> Storage::Locate(std::string_view path) const {
    // CleanRelativePath refuses absolute paths, so the leading slashes go first: "/a", "//a" and
    // "a" are the same, and "/" becomes empty.
    path.remove_prefix(std::min(path.find_first_not_of('/'), path.size()));
    auto clean = CleanRelativePath(path);
    if (!clean) return std::nullopt;
    // Joining an empty path would add a slash at the end, and LocateForChange would no longer
    // recognise the root.
    return clean->empty() ? root_ : root_ / *clean;
}

std::optional<fs::path> Storage::LocateForChange(std::string_view path) const {
    auto place = Locate(path);
    // Replacing or deleting the root would take all content and the locked folder with it.
    if (place && *place != root_) return place;
    Log::Error("storage: \"{}\" is no place for a file or folder of the game", path);
    return std::nullopt;
}

std::string Storage::GamePath(const fs::path& path) const {
    // The way back from Locate: a file "saves/a" below the root becomes "/saves/a".
    return "/" + path.lexically_relative(root_).generic_string();
}

void Storage::AddScratchFolder(std::string_view path) {
    if (auto place = LocateForChange(path)) scratchFolders_.push_back(*place);
}

Safety Storage::SafetyAt(const fs::path& place) const {
    // One scratch folder around the place is enough, and the folder itself counts too.
    bool isScratch = std::any_of(scratchFolders_.begin(), scratchFolders_.end(),
                                 [&](const fs::path& folder) { return IsInside(place, folder); });
    return isScratch ? Safety::Scratch : Safety::Durable;
}

bool Storage::Commit(Staged& staged, const fs::path& place) {
    if (staged.Commit(SafetyAt(place))) return true;
    // Saved because logging may change errno, which Noted reads next.
    const int reason = errno;
    Log::Error("{} could not be written: {}", place.string(), std::strerror(reason));
    errno = reason;
    return Noted(false);
}

// Returns what it is given, so that it can wrap a result. On failure errno must still hold the
// reason: ENOSPC, for instance, is remembered as Full. The count goes up even when the kind stays
// the same.
bool Storage::Noted(bool isDone) {
    const int reason = errno;
    // What isn't there, or was asked for wrongly, is no news of the disk.
    if (isDone || reason == 0 || reason == ENOENT || reason == EINVAL) return isDone;
    const bool isFull = reason == ENOSPC || reason == EDQUOT || reason == EFBIG;
    const bool isForbidden = reason == EROFS || reason == EACCES || reason == EPERM;
    refusal_ = isFull ? DiskRefusal::Full : isForbidden ? DiskRefusal::NotAllowed : DiskRefusal::Other;
    ++refusalCount_;
    return false;
}

bool Storage::FileExists(std::string_view path) const {
    auto place = Locate(path);
    std::error_code error;
    return place && fs::is_regular_file(*place, error);
}

bool Storage::FolderExists(std::string_view path) const {
    auto place = Locate(path);
    std::error_code error;
    return place && fs::is_directory(*place, error);
}

std::optional<std::chrono::system_clock::time_point> Storage::ModifiedAt(std::string_view path) const {
    auto place = Locate(path);
    if (!place) return std::nullopt;
    std::error_code error;
    auto modified = fs::last_write_time(*place, error);
    if (error) return std::nullopt;
    // File dates count from an epoch of their own and have to be converted.
    return std::chrono::file_clock::to_sys(modified);
}

std::optional<std::string> Storage::Read(std::string_view path) const {
    auto place = Locate(path);
    auto content = place ? ReadWholeFile(*place) : std::nullopt;
    // A missing file is an ordinary answer and isn't logged; one that is there but gives no
    // content is.
    if (!content && FileExists(path)) Log::Error("{} can't be read", place->string());
    return content;
}

bool Storage::Write(std::string_view path, std::string_view content) {
    auto place = LocateForChange(path);
    // WriteWholeFile logs a failure itself and leaves the reason in errno for Noted.
    return place && Noted(WriteWholeFile(*place, content, SafetyAt(*place)));
}

std::optional<std::string> Storage::KeepAside(std::string_view path) {
    auto place = LocateForChange(path);
    if (!place) return std::nullopt;
    std::error_code error;
    fs::path aside = *place;
    aside += ".bad";
    // Earlier damaged files are kept: after "Entries.json.bad" come "Entries.json.bad2" and
    // "Entries.json.bad3". Links without a target count as taken too, as rename would replace
    // them.
    for (int number = 2; fs::exists(fs::symlink_status(aside, error)); ++number) {
        aside = *place;
        aside += fmt::format(".bad{}", number);
    }
    if (rename(place->c_str(), aside.c_str()) == 0) {
        Log::Warning("{} makes no sense; it is kept as {}", place->string(), aside.filename().string());
        NoteDamaged(GamePath(*place));
        return GamePath(aside);
    }
    Log::Error("{} makes no sense and can't be kept aside: {}", place->string(), std::strerror(errno));
    return std::nullopt;
}

bool Storage::CreateFolder(std::string_view path) {
    auto place = LocateForChange(path);
    if (!place) return false;
    std::error_code error;
    fs::create_directories(*place, error);
    if (error) Log::Error("{} could not be created: {}", place->string(), error.message());
    // create_directories reports through `error`, but Noted looks at errno.
    errno = error.value();
    return Noted(!error);
}

bool Storage::Copy(std::string_view from, std::string_view to) {
    auto source = LocateForChange(from);
    auto place = LocateForChange(to);
    if (!source || !place) return false;
    // Stands when the check below refuses the paths. Noted sees it as a wrong request, not as
    // trouble with the disk.
    std::error_code error = std::make_error_code(std::errc::invalid_argument);
    // Neither may contain the other: a folder copied into itself would meet its own copy, and
    // replacing a folder around the source would delete the source.
    if (!IsInside(*source, *place) && !IsInside(*place, *source)) {
        Staged copy(*place);
        fs::copy(*source, copy.Path(), fs::copy_options::recursive | fs::copy_options::copy_symlinks, error);
        // Done before the commit, so that the copy appears in its place with the right dates.
        if (!error) CopyDates(*source, copy.Path());
        if (!error && copy.Commit(SafetyAt(*place))) return true;
        // Commit gives its reason in errno; moved into `error`, it takes the same way out as a
        // failure of the copying.
        if (!error) error.assign(errno, std::generic_category());
    }
    Log::Error("{} could not be copied to {}: {}", source->string(), place->string(), error.message());
    errno = error.value();
    return Noted(false);
}

bool Storage::Move(std::string_view from, std::string_view to) {
    auto source = LocateForChange(from);
    auto place = LocateForChange(to);
    if (!source || !place) return false;
    std::error_code error = std::make_error_code(std::errc::invalid_argument);
    if (!IsInside(*source, *place) && !IsInside(*place, *source)) {
        // ReplacePath doesn't create folders, and no Staged does it here.
        fs::create_directories(place->parent_path(), error);
        // Files in a scratch folder were written without waiting for the disk. When they move to a
        // durable place, that has to be made up for before the rename.
        bool leavesScratch = SafetyAt(*source) == Safety::Scratch && SafetyAt(*place) == Safety::Durable;
        if (!error && (!leavesScratch || ForceToDisk(*source)) && ReplacePath(*source, *place)) return true;
        if (!error) error.assign(errno, std::generic_category());
    }
    Log::Error("{} could not be moved to {}: {}", source->string(), place->string(), error.message());
    errno = error.value();
    return Noted(false);
}

bool Storage::Delete(std::string_view path) {
    auto place = LocateForChange(path);
    if (!place) return false;
    // Renamed first, so that no half-deleted folder is left when the program ends in between.
    std::error_code error;
    if (!fs::exists(fs::symlink_status(*place, error))) return true;
    // Takes the content under its staged name and deletes it when it goes out of scope. If the
    // program ends before that, SweepBelow finds the rest later.
    Staged grave(*place);
    if (rename(place->c_str(), grave.Path().c_str()) == 0) return true;
    const int reason = errno;
    Log::Error("{} could not be deleted: {}", place->string(), std::strerror(reason));
    errno = reason;
    return Noted(false);
}

std::vector<std::string> Storage::ListFiles(std::string_view folder, const std::string& pattern) const {
    auto place = Locate(folder);
    if (!place) return {};
    std::vector<std::string> found = ListFilesBelow(*place, pattern);
    // Found paths are relative to the listed folder; from here on they are relative to the root
    // and can be passed to Read.
    for (std::string& path : found) path = GamePath(*place / path);
    return found;
}

std::vector<std::string> Storage::ListFolders(std::string_view folder) const {
    auto place = Locate(folder);
    if (!place) return {};
    std::vector<std::string> found;
    std::error_code error;
    for (fs::directory_iterator entry(*place, error); !error && entry != fs::directory_iterator();
         entry.increment(error)) {
        std::error_code gone;
        // Folders still being made or deleted are left out. A link to a folder counts as one.
        if (entry->is_directory(gone) && !Staged::IsStagedName(entry->path().filename())) {
            found.push_back(GamePath(entry->path()));
        }
    }
    std::sort(found.begin(), found.end());
    return found;
}

bool Storage::Pack(std::string_view folder, std::string_view archive, const std::string& password) {
    auto source = Locate(folder);
    auto place = LocateForChange(archive);
    if (!source || !place) return false;
    // The archive is made beside its place, so it would grow inside the folder that is being
    // packed. For the same reason the root can't be packed, as every archive lies in it.
    if (IsInside(*place, *source)) {
        Log::Error("{} can't be packed into itself", source->string());
        return false;
    }
    Staged staged(*place);
    // If packing fails, Commit isn't reached: an older archive stays, and `staged` removes the
    // incomplete one.
    return Noted(PackZip(*source, staged.Path(), password)) && Commit(staged, *place);
}

bool Storage::UnpackFile(std::string_view archive, std::string_view folder, const std::string& password) {
    auto source = Locate(archive);
    auto place = LocateForChange(folder);
    if (!source || !place) return false;
    // Unpacked beside the folder, then put in its place as a whole: files that the folder had and
    // the archive lacks are gone afterwards.
    Staged staged(*place);
    return Noted(UnpackZipFile(*source, staged.Path(), password)) && Commit(staged, *place);
}

bool Storage::Rescue(std::string_view archive, std::string_view folder) {
    auto source = Locate(archive);
    auto place = LocateForChange(folder);
    if (!source || !place) return false;
    Staged staged(*place);
    const auto damaged = RescueZipFile(*source, staged.Path());
    // An empty list of damaged names is a success too; only a missing list means that nothing
    // could be rescued.
    if (!Noted(damaged.has_value()) || !Commit(staged, *place)) return false;
    // Noted after the commit, as the names refer to files in their final place; when the commit
    // fails, no damage is noted.
    for (const std::string& name : *damaged) NoteDamaged(GamePath(*place / name));
    return true;
}

bool Storage::IsWholeArchive(std::string_view path) const {
    auto place = Locate(path);
    return place && IsWholeZip(*place);
}

bool Storage::Unpack(std::string_view archiveContent, std::string_view folder, const std::string& password) {
    auto place = LocateForChange(folder);
    if (!place) return false;
    // The same steps as in UnpackFile, with an archive that is already in memory.
    Staged staged(*place);
    return Noted(UnpackZip(archiveContent, staged.Path(), password)) && Commit(staged, *place);
}

}  // namespace engine
