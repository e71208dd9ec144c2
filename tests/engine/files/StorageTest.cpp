/*
 * Exercises Storage, which maps paths such as "/Save/x" to files below one root folder. The tests
 * go from plain reading and writing to refused paths, whole folders, a full disk and a process
 * killed while it saves. Writing and moving must leave either the old state or the new one, never
 * a mixture. What a killed program leaves behind has a staged name, which listings pass over and a
 * sweep removes later.
 */
#include "engine/files/Storage.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/file.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/TempFolder.h"
#include "engine/files/Disk.h"
#include "support/FullDisk.h"

namespace engine {
namespace {

using Paths = std::vector<std::string>;

class StorageTest : public testing::Test {
  protected:
    TempFolder folder;
    // The root is a subfolder, so that a test can put files beside it that must stay out of reach.
    Storage storage{folder.path / "data"};
};

TEST_F(StorageTest, WritesReadsAndListsBelowItsRoot) {
    std::string bytes("a\0b\xFF", 4);
    EXPECT_TRUE(storage.Write("/Save/EGM/x.save", bytes));
    EXPECT_TRUE(storage.Write("/Save/EGM/x.desc", ""));
    EXPECT_TRUE(storage.Write("/Save/Other/y.desc", "y"));
    EXPECT_EQ(storage.Read("/Save/EGM/x.save"), bytes);
    // An empty file gives an empty string, a missing one gives no value.
    EXPECT_EQ(storage.Read("/Save/EGM/x.desc"), "");
    EXPECT_FALSE(storage.Read("/Save/EGM/none"));
    EXPECT_TRUE(storage.FileExists("/Save/EGM/x.desc"));
    EXPECT_FALSE(storage.FileExists("/Save/EGM"));
    EXPECT_TRUE(storage.FolderExists("/Save/EGM"));
    // The pattern is held against files at every depth, and the result has full paths in order.
    EXPECT_EQ(storage.ListFiles("/", "*.desc"), (Paths{"/Save/EGM/x.desc", "/Save/Other/y.desc"}));
    EXPECT_EQ(storage.ListFolders("/Save"), (Paths{"/Save/EGM", "/Save/Other"}));
    EXPECT_TRUE(storage.ListFiles("/None").empty());

    auto age = std::chrono::system_clock::now() - storage.ModifiedAt("/Save/EGM/x.save").value();
    EXPECT_LT(std::chrono::abs(age), std::chrono::minutes(1));
}

TEST_F(StorageTest, RefusesPlacesOutsideAndTheRootItself) {
    folder.Write("secret", "x");
    storage.Write("/a/b", "kept");
    LogCapture log;
    // The first three lead out of the root; the other four, once tidied up, mean the root itself
    // or nothing.
    for (const char* path : {"/../secret", "/a/../../secret", "../secret", "/", "", "//./"}) {
        EXPECT_FALSE(storage.Read(path)) << path;
        EXPECT_FALSE(storage.Write(path, "y")) << path;
        EXPECT_FALSE(storage.Delete(path)) << path;
        EXPECT_FALSE(storage.Copy("/a", path)) << path;
        EXPECT_FALSE(storage.Move("/a", path)) << path;
        EXPECT_FALSE(storage.KeepAside(path)) << path;
        EXPECT_FALSE(storage.UnpackFile("/a/b", path)) << path;
    }
    // A folder can't be copied into itself, nor can a file take the place of the folder it lies
    // in: clearing the target first would destroy the source.
    EXPECT_FALSE(storage.Copy("/a", "/a/inner"));
    EXPECT_FALSE(storage.Move("/a/b", "/a"));
    EXPECT_FALSE(storage.Write("/a", "a file in the place of a folder"));
    EXPECT_EQ(storage.Read("/a/b"), "kept");
    EXPECT_EQ(storage.ListFiles("/"), Paths{"/a/b"});
}

TEST_F(StorageTest, CopiesMovesAndDeletesWholeFolders) {
    storage.Write("/from/deep/new", "1");
    storage.Write("/to/old", "2");
    // A time far from now, so that a copy dated with the present would be noticed.
    std::filesystem::last_write_time(folder.path / "data/from/deep/new", {});
    // The target is replaced, not merged: "/to/old" is gone afterwards.
    EXPECT_TRUE(storage.Copy("/from", "/to"));
    EXPECT_EQ(storage.ModifiedAt("/to/deep/new"), storage.ModifiedAt("/from/deep/new"));
    // The missing folder "/fresh" is made on the way.
    EXPECT_TRUE(storage.Copy("/from/deep/new", "/fresh/file"));
    EXPECT_EQ(storage.ListFiles("/"), (Paths{"/fresh/file", "/from/deep/new", "/to/deep/new"}));

    storage.Write("/to/old", "2");
    EXPECT_TRUE(storage.Move("/from", "/to"));
    EXPECT_EQ(storage.ListFiles("/"), (Paths{"/fresh/file", "/to/deep/new"}));
    EXPECT_EQ(storage.ListFolders("/"), (Paths{"/fresh", "/to"}));

    EXPECT_TRUE(storage.Delete("/to"));
    // Deleting what is not there counts as success.
    EXPECT_TRUE(storage.Delete("/to"));
    EXPECT_EQ(storage.ListFiles("/"), Paths{"/fresh/file"});
    LogCapture log;
    // The missing source must be noticed before the target is touched, or "/fresh" would be lost
    // for nothing.
    EXPECT_FALSE(storage.Copy("/to", "/fresh"));
    EXPECT_FALSE(storage.Move("/to", "/fresh"));
    EXPECT_EQ(storage.ListFiles("/"), Paths{"/fresh/file"});
}

TEST_F(StorageTest, KeepsWhatMakesNoSenseUnderNamesOfItsOwn) {
    LogCapture log;
    for (const char* content : {"first", "second", "third"}) {
        storage.Write("/a.save", content);
        EXPECT_TRUE(storage.KeepAside("/a.save"));
    }
    EXPECT_FALSE(storage.FileExists("/a.save"));
    EXPECT_EQ(storage.Read("/a.save.bad"), "first");
    EXPECT_EQ(storage.Read("/a.save.bad2"), "second");
    EXPECT_EQ(storage.Read("/a.save.bad3"), "third");
    // The last round has moved the file away, so there is nothing left to keep.
    EXPECT_FALSE(storage.KeepAside("/a.save"));
}

TEST_F(StorageTest, AFullDiskLeavesTheOldFile) {
    storage.Write("/a.save", "old");
    LogCapture log;
    {
        // The 5000 bytes don't fit into these 1000. The block ends the shortage before the checks.
        fg::FullDisk disk(1000);
        EXPECT_FALSE(storage.Write("/a.save", std::string(5000, 'x')));
    }
    EXPECT_TRUE(log.Has("a.save"));
    EXPECT_EQ(storage.Read("/a.save"), "old");
    // Counts the entries of the folder directly, because listings would hide a staged file.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(storage.Root()), {}), 1) << "nothing is left behind";
}

/// Saves a file and replaces a folder again and again, until it is killed. Tells when it has done so once.
[[noreturn]] void SaveForEver(Storage& storage, int tell) {
    for (int round = 0;; ++round) {
        // Each round has one letter of its own, so a file mixed from two rounds shows by having
        // two letters. The length changes a little as well.
        std::string content(100'000 + round % 7, static_cast<char>('a' + round % 26));
        storage.Write("/a.save", content);
        storage.Write("/next/one", content);
        storage.Write("/next/two", content);
        // Both files are finished before the folder moves into place in one step. So "/folder" has
        // to hold two files of the same round at any time.
        storage.Move("/next", "/folder");
        // Sends the zero that ends the empty string. From here on all three paths exist, and the
        // parent may kill at will. On failure _exit leaves without running the parent's cleanup in
        // the child.
        if (round == 0 && write(tell, "", 1) != 1) _exit(1);
    }
}

TEST_F(StorageTest, AKillAtAnyMomentLeavesWholeFiles) {
    for (int attempt = 0; attempt < 25; ++attempt) {
        int tell[2];
        ASSERT_EQ(pipe(tell), 0);
        pid_t child = fork();
        if (child == 0) SaveForEver(storage, tell[1]);
        char byte = 0;
        // Waits for the first round; a kill before it could find no files at all.
        EXPECT_EQ(read(tell[0], &byte, 1), 1);
        // Moves the kill through the rounds, from 0 to 24 * 337 = 8088 microseconds after the
        // signal.
        usleep(static_cast<useconds_t>(attempt * 337));
        kill(child, SIGKILL);
        // Once the child is reaped, nothing writes any more and the files can be checked.
        waitpid(child, nullptr, 0);
        close(tell[0]);
        close(tell[1]);

        for (const char* path : {"/a.save", "/folder/one", "/folder/two"}) {
            std::string content = storage.Read(path).value_or("");
            // Ends the test on an empty or missing file, for which front() below would not be
            // allowed.
            ASSERT_GE(content.size(), 100'000u) << path;
            EXPECT_EQ(content.find_first_not_of(content.front()), std::string::npos) << path;
        }
        EXPECT_EQ(storage.Read("/folder/one"), storage.Read("/folder/two"));
    }
}

TEST_F(StorageTest, SweepsWhatAKilledProgramLeftLongAgo) {
    folder.Write("other/Save/.~staged-1-0/x", "old");
    folder.Write("other/Save/.~staged-1-1", "of a game that is running");
    folder.Write("other/Save/a", "");
    auto old = std::filesystem::file_time_type::clock::now() - std::chrono::hours(2);
    // Set after the file inside was written, since that gives the folder a new time.
    std::filesystem::last_write_time(folder.path / "other/Save/.~staged-1-0", old);
    // Just as old, but without a staged name, so age alone must not get a file deleted.
    std::filesystem::last_write_time(folder.path / "other/Save/a", old);
    Staged::SweepBelow(folder.path / "other");
    EXPECT_FALSE(std::filesystem::exists(folder.path / "other/Save/.~staged-1-0"));
    EXPECT_TRUE(std::filesystem::exists(folder.path / "other/Save/.~staged-1-1"));
    EXPECT_EQ(ListFilesBelow(folder.path / "other", "*"), Paths{"Save/a"});
}

TEST(StorageRoot, IsNeverSharedByTwoPrograms) {
    TempFolder folder;
    const int other = open(folder.path.c_str(), O_RDONLY | O_DIRECTORY);
    // The lock belongs to this opening of the folder, so it shuts out the Storage below even
    // though both are in one process.
    ASSERT_EQ(flock(other, LOCK_EX), 0);
    EXPECT_EQ(Storage(folder.path).Root(), folder.path.string() + "-2");
    // Closing gives up the lock, and the next Storage gets the folder itself.
    close(other);
    EXPECT_EQ(Storage(folder.path).Root(), folder.path);
    // This folder lies beside the temporary one, not in it, so it has to be removed separately.
    std::filesystem::remove_all(folder.path.string() + "-2");
}

}  // namespace
}  // namespace engine
