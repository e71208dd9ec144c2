#pragma once
#include <atomic>
#include <chrono>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Service.h"
#include "engine/files/Disk.h"

namespace engine {

/// Why something could not be written.
enum class DiskRefusal { None, Full, NotAllowed, Other };

/// Everything that the game keeps on the player's disk, below one folder. Paths begin with "/", which is that folder:
/// "/Save/Quick.save". One that would leave it is refused.
///
/// Whatever is written, copied, moved or unpacked takes its place whole or not at all, also when the program is killed.
/// What fails says so in the log and returns false. Bytes and texts are both held in a std::string. For the main
/// thread; Write, Copy, Delete and Pack for any, as long as nobody else is at the same files.
class Storage : public Service<Storage> {
  public:
    /// $XDG_DATA_HOME/farrowgate, else ~/.local/share/farrowgate.
    static std::filesystem::path DefaultRoot();

    /// While another program has the folder, this one takes "farrowgate-2" beside it, and so on: they would spoil each
    /// other's files.
    explicit Storage(std::filesystem::path root = DefaultRoot());
    ~Storage();
    const std::filesystem::path& Root() const { return root_; }
    /// The real path, for other programs and libraries; nothing when it would leave the root.
    std::optional<std::filesystem::path> Locate(std::string_view path) const;

    /// For folders whose content is made anew from other files at every start: a power failure may damage it, and
    /// writing there takes a small part of the time.
    void AddScratchFolder(std::string_view path);

    bool FileExists(std::string_view path) const;
    bool FolderExists(std::string_view path) const;
    std::optional<std::chrono::system_clock::time_point> ModifiedAt(std::string_view path) const;

    /// Nothing when the file is missing or can't be read. Ask `FileExists` where that makes a difference.
    std::optional<std::string> Read(std::string_view path) const;
    bool Write(std::string_view path, std::string_view content);

    /// Moves a file or folder that makes no sense to "NAME.bad" ("NAME.bad2", ...), so that the next save doesn't
    /// destroy what could still be rescued. Gives the new path, to tell the player.
    std::optional<std::string> KeepAside(std::string_view path);

    // What players should know, whoever asked for something: all since the last call.
    DiskRefusal TakeRefusal() { return refusal_.exchange(DiskRefusal::None); }
    /// How often the disk has refused something since the program began.
    int RefusalCount() const { return refusalCount_; }
    /// Files that made no sense or weren't whole.
    std::vector<std::string> TakeDamaged() { return std::exchange(damaged_, {}); }
    /// For one that stays where it is.
    void NoteDamaged(std::string_view path) { damaged_.emplace_back(path); }

    // Files and whole folders.
    bool CreateFolder(std::string_view path);
    /// Replaces what is there. The files of a folder keep their dates.
    bool Copy(std::string_view from, std::string_view to);
    bool Move(std::string_view from, std::string_view to);  ///< replaces what is there
    bool Delete(std::string_view path);                     ///< true also when nothing was there

    /// Files in the folder and all below it whose name matches, such as "*.desc"; sorted.
    std::vector<std::string> ListFiles(std::string_view folder, const std::string& pattern = "*") const;
    /// The folders directly in the folder, sorted.
    std::vector<std::string> ListFolders(std::string_view folder) const;

    // Zip archives; see Zip.h for what is refused, and for errno. An empty password means none. The archive lies
    // outside the folder.
    bool Pack(std::string_view folder, std::string_view archive, const std::string& password = {});
    /// The folder holds what the archive holds and nothing else afterwards.
    bool UnpackFile(std::string_view archive, std::string_view folder, const std::string& password = {});
    bool Unpack(std::string_view archiveContent, std::string_view folder, const std::string& password = {});
    /// Unpacks a damaged archive as far as it can be read. False when it can't be told what it holds.
    bool Rescue(std::string_view archive, std::string_view folder);
    bool IsWholeArchive(std::string_view path) const;

  private:
    bool ClaimRoot();
    /// Logs what is refused: paths outside, and the root itself.
    std::optional<std::filesystem::path> LocateForChange(std::string_view path) const;
    std::string GamePath(const std::filesystem::path& path) const;
    Safety SafetyAt(const std::filesystem::path& place) const;
    bool Commit(Staged& staged, const std::filesystem::path& place);
    /// Keeps for the player why the last step failed, which stands in errno. Gives `isDone`.
    bool Noted(bool isDone);

    std::filesystem::path root_;
    int lock_ = -1;  // a file handle
    std::vector<std::filesystem::path> scratchFolders_;
    std::atomic<DiskRefusal> refusal_ = DiskRefusal::None;
    std::atomic<int> refusalCount_ = 0;
    std::vector<std::string> damaged_;
};

}  // namespace engine
