/*
 * Checks that a save is written completely or leaves the former one in place, and that a damaged
 * one is put aside instead of being lost. The tests share one project and one Counter, whose
 * number is the state that is saved. Open enters a scene, prepares the runtime folder, reads the
 * number back and registers the counter for saving, so it comes before a save of the counter. In
 * between the tests limit file sizes, kill a forked process, flip bits in the archive or spoil
 * single parts, and then look at what is loaded and which files remain.
 */
#include <gtest/gtest.h>

#include <csignal>

#include <sys/wait.h>
#include <unistd.h>

#include "core/FGToolUtil.h"
#include "proto_game_core.pb.h"
#include "services/SavesWorld.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/LocalFileManager.h"
#include "services/maps/saves/RuntimeSaveLoader.h"
#include "support/FullDisk.h"

namespace fg {
namespace {

// A small system with state to save: the number travels in the message's unique id, a note makes
// the part as large as a test needs, and isBroken makes the conversion throw in the middle of a
// save.
struct Counter : Trackable {
    int value = 0;
    bool isBroken = false;
    std::string note;

    Proto_OSO_SaveData ToMessage() {
        if (isBroken) throw std::runtime_error("no number");
        Proto_OSO_SaveData saved;
        saved.set_genuniqueid(value);
        if (!note.empty()) saved.add_osolist()->set_metaid(note);
        return saved;
    }
};

class Saves : public testing::Test {
  protected:
    // Stores the description alone, so a test begins with a project that has no archive yet.
    Saves() {
        project->desc.set_type(FileEntry::kMapProject);
        project->desc.set_guid("map");
        project->folder = "/WorkSpace/map";
        project->name = "map";
        EXPECT_TRUE(project->SaveDesc());
    }

    // Overwrites the counter with what is stored, which is 0 when there is no save, so an unsaved
    // value can't slip through. The returned state tells whether the part could be read.
    StoredState Open(SceneId scene = SceneId::EGM_EDIT) {
        world.Enter(scene, project);
        EXPECT_TRUE(RuntimeSaveLoader::PrepareRuntimeFolder());
        Proto_OSO_SaveData saved;
        const StoredState state = world.saves.ReadState("Counter.init", saved);
        counter.value = static_cast<int>(saved.genuniqueid());
        world.saves.Keep("Counter.init", &counter, &Counter::ToMessage);
        return state;
    }

    const std::string archive = "/WorkSpace/map" + std::string(StoragePaths::kEditorQuickSave);
    SavesWorld world;
    std::shared_ptr<MapProjectRecord> project = std::make_shared<MapProjectRecord>();
    Counter counter;
};

TEST_F(Saves, WhatWasSavedIsThereAgainAndGamesHaveTheirOwn) {
    Open();
    EXPECT_EQ(counter.value, 0);
    counter.value = 7;
    ASSERT_TRUE(world.saves.QuickSave(false));
    // Changed after the save and therefore expected to be gone: the next Open must give 7.
    counter.value = 8;

    Open(SceneId::RUNTIME);
    // No game has been saved yet, so the runtime scene starts from the editor's archive.
    EXPECT_EQ(counter.value, 7);
    EXPECT_FALSE(LocalFileManager::HasRuntimeSaves(*project));
    counter.value = 20;
    ASSERT_TRUE(world.saves.QuickSave(false));
    // The quick save keeps 20 and the named save gets 30, so the number loaded later tells which
    // one was used.
    counter.value = 30;
    std::optional<SaveRecord> named = LocalFileManager::CreateSaveRecord("thirty");
    ASSERT_TRUE(named && world.saves.Save(*named, false));

    Open(SceneId::RUNTIME);
    EXPECT_EQ(counter.value, 20) << "the game goes on";
    world.flow.enterArgs.isFreshStart = true;
    EXPECT_EQ(RuntimeSaveLoader::CurrentSavePath(), archive) << "a new one begins on the map as it was drawn";
    // isFreshStart is still true here, which shows that a chosen path outranks it, just as it
    // outranks the quick save of the game.
    world.flow.enterArgs.savePath = named->Archive();
    EXPECT_EQ(RuntimeSaveLoader::CurrentSavePath(), named->Archive()) << "what the player chose goes first";

    std::vector<SaveRecord> found = DescFileIndex::ScanSaves(LocalFileManager::RuntimeSaveFolder(*project));
    ASSERT_EQ(found.size(), 2u);
    EXPECT_EQ(found[0].desc.name(), "thirty");
    EXPECT_EQ(found[1].DisplayName(), "Quick save");
    EXPECT_TRUE(found[0].Delete());
    EXPECT_EQ(DescFileIndex::ScanSaves(LocalFileManager::RuntimeSaveFolder(*project)).size(), 1u);

    Open();
    EXPECT_EQ(counter.value, 7) << "playing doesn't change the map";
}

TEST_F(Saves, TheGameGoesOnWhileItIsWritten) {
    Open();
    for (int value : {7, 8}) {
        counter.value = value;
        world.saves.QuickSaveBeside(false);  // the second waits for the first
        // Set while the save may still be running: the value must have been taken before
        // QuickSaveBeside returned, or 100 would end up in the archive.
        counter.value = 100;
    }
    world.saves.Finish();
    Open();
    EXPECT_EQ(counter.value, 8);
    EXPECT_FALSE(world.storage.FolderExists(StoragePaths::kSavingFolder));
}

TEST_F(Saves, AMapThatLiesAmongOthersDoesNotTakeThemAlong) {
    LogCapture log;
    MapProjectRecord stray;
    // This is the folder that holds the other projects, so deleting it as if it belonged to one
    // map would take the project along.
    stray.folder = StoragePaths::kWorkSpaceFolder;
    EXPECT_FALSE(stray.Delete());
    EXPECT_TRUE(world.storage.FileExists(project->FilePath(".desc")));
    EXPECT_TRUE(project->Delete());
    EXPECT_FALSE(world.storage.FileExists(project->FilePath(".desc")));
}

TEST_F(Saves, AFailureLeavesTheOldSave) {
    Open();
    counter.value = 7;
    ASSERT_TRUE(world.saves.QuickSave(false));
    const std::optional<std::string> before = world.storage.Read(archive);
    LogCapture log;

    counter.value = 8;
    counter.isBroken = true;
    EXPECT_FALSE(world.saves.QuickSave(true)) << "a system that can't say what it has";
    counter.isBroken = false;
    {
        counter.note = std::string(20000, 'x');  // which becomes small in the archive
        // The limit lies below the 20000 bytes of the part but above the compressed archive, so it
        // is the part that fails to be written.
        FullDisk disk(8192);
        EXPECT_FALSE(world.saves.QuickSave(true)) << "no room for one of the parts";
    }
    counter.note.clear();

    // Random text hardly shrinks. The script is already in place before the limit applies and the
    // counter's part is small, so this time the archive is what doesn't fit.
    world.storage.Write("/Runtime/Script/big.lua", FGToolUtil::RandomText(20000));
    {
        FullDisk disk(4096);
        EXPECT_FALSE(world.saves.QuickSave(true)) << "no room for the archive";
        world.saves.QuickSaveBeside(true);
        // Waits inside the scope, so that the limit still holds while the save beside the game is
        // being written.
        world.saves.Finish();
    }
    {
        FullDisk disk;
        EXPECT_FALSE(world.saves.QuickSave(true)) << "no room for anything";
    }
    EXPECT_EQ(world.storage.Read(archive), before);
    // The failures must not block later saves: with room on the disk again the value 8 gets
    // through.
    EXPECT_TRUE(world.saves.QuickSave(true));
    Open();
    EXPECT_EQ(counter.value, 8);
}

TEST_F(Saves, AKillAtAnyMomentLeavesAWholeSave) {
    Open();
    ASSERT_TRUE(world.saves.QuickSave(false));
    int last = 0;
    // Moves the kill in steps of 9 milliseconds, from 0 to 117, to hit different moments of a
    // save.
    for (int milliseconds = 0; milliseconds < 120; milliseconds += 9) {
        int tell[2];
        ASSERT_EQ(pipe(tell), 0);
        const pid_t program = fork();
        if (program == 0) {
            for (;;) {
                // The child inherits the number that Open loaded last and counts on from it,
                // switching between both ways of saving. After a loaded 5 its first save holds 6.
                if (++counter.value % 2) {
                    world.saves.QuickSave(false);
                } else {
                    world.saves.QuickSaveBeside(false);
                    world.saves.Finish();
                }
                // Sends the terminating zero of the empty string as one byte, to tell that a save
                // is complete. _exit leaves without running the destructors and exit handlers
                // inherited from the test.
                if (write(tell[1], "", 1) != 1) _exit(1);
            }
        }
        char saved = 0;
        // Waits for the first complete save, which guarantees that the number found after the kill
        // is greater than last.
        EXPECT_EQ(read(tell[0], &saved, 1), 1);
        close(tell[0]);
        close(tell[1]);
        usleep(milliseconds * 1000);
        kill(program, SIGKILL);
        // The child must be gone before Open, or both processes could work on the same files.
        waitpid(program, nullptr, 0);
        ASSERT_EQ(Open(), StoredState::Whole);
        ASSERT_GT(counter.value, last);
        last = counter.value;
    }
}

TEST_F(Saves, ASceneStartsOnlyOnAWholeSave) {
    LogCapture log;
    world.Enter(SceneId::RUNTIME, project);
    EXPECT_FALSE(RuntimeSaveLoader::PrepareRuntimeFolder()) << "nothing to play on";
    world.storage.Write(archive, "no archive");
    EXPECT_FALSE(RuntimeSaveLoader::PrepareRuntimeFolder());
    world.Enter(SceneId::EGM_EDIT, project);
    EXPECT_FALSE(RuntimeSaveLoader::PrepareRuntimeFolder()) << "an empty map would replace it";
    // The refusal must leave the file as it is, even though it can't be read.
    EXPECT_EQ(world.storage.Read(archive), "no archive");

    // The drawn map is still damaged, so with a damaged game as well there is nothing left to fall
    // back on.
    const std::string game = "/WorkSpace/map" + std::string(StoragePaths::kGameQuickSave);
    world.storage.Write(game, "no archive");
    world.Enter(SceneId::RUNTIME, project);
    EXPECT_FALSE(RuntimeSaveLoader::PrepareRuntimeFolder());
    EXPECT_EQ(world.storage.Read(game + ".bad"), "no archive") << "where the next save doesn't replace it";
}

TEST_F(Saves, NoWrongByteLocksAMap) {
    Open();
    Proto_Terrain_SaveData land;
    // Gives the archive a part with content and, below, an empty one beside the counter's, so that
    // the flipped bits hit different kinds of entries.
    land.add_tilelist()->set_bottomlogictype(1);
    world.storage.Write("/Runtime/Init/Terrain.init", WriteMessage(land));
    world.storage.Write("/Runtime/Init/OSO.init", "");
    const auto save = [this](std::optional<SaveRecord> record, int value) {
        counter.value = value;
        EXPECT_TRUE(record && world.saves.Save(*record, false));
    };
    // The older version holds 1 and the quick save 2, so a 1 after opening shows that the older
    // version was used instead.
    save(LocalFileManager::CreateSaveRecord("yesterday"), 1);
    save(LocalFileManager::GetQuickSaveRecord(), 2);
    const std::string whole = world.storage.Read(archive).value();

    LogCapture log;
    int rescued = 0;
    for (size_t i = 0; i < whole.size(); ++i) {
        std::string damaged = whole;
        // Flips one bit of one byte, on a fresh copy of the whole archive each time.
        damaged[i] ^= 0x10;
        world.storage.Write(archive, damaged);
        Open();
        ASSERT_TRUE(world.storage.FileExists("/Runtime/Init/Terrain.init")) << i;
        // An archive still in its place was opened in spite of the damage and must not have been
        // rewritten; otherwise it was put aside as .bad.
        if (world.storage.FileExists(archive)) {
            ++rescued;
            ASSERT_EQ(world.storage.Read(archive), damaged) << i;
        } else {
            ASSERT_EQ(counter.value, 1) << "the version before it";
            // Frees the .bad name for the next round, which expects to find its own archive there.
            ASSERT_TRUE(world.storage.Move(archive + ".bad", archive));
        }
    }
    // More than half of the positions must be survivable: for an archive of 600 bytes at least
    // 301.
    EXPECT_GT(rescued, static_cast<int>(whole.size()) / 2);
}

TEST_F(Saves, AMapIsFoundWhenItsDescriptionIsLost) {
    LogCapture log;
    const std::string path = project->FilePath(".desc"), whole = world.storage.Read(path).value();
    world.storage.Write(path, "");
    EXPECT_TRUE(DescFileIndex(SceneId::WELCOME).FindProject("map"));
    // The search itself restores the description, byte for byte as it was.
    EXPECT_EQ(world.storage.Read(path), whole);
}

TEST_F(Saves, DamagedPartsAreNeverSavedOverUnasked) {
    Open();
    // These bytes begin a number that doesn't end, so the message can't be parsed.
    world.storage.Write("/Runtime/Init/Counter.init", "\xff\xff\xff");
    SaveRecord damaged = *LocalFileManager::GetQuickSaveRecord();
    // Packs the runtime folder without asking the counter for its state, so the archive itself is
    // intact but contains the unreadable part.
    ASSERT_TRUE(damaged.Save());
    const std::optional<std::string> before = world.storage.Read(archive);
    LogCapture log;

    EXPECT_EQ(Open(), StoredState::Unreadable);
    EXPECT_FALSE(world.saves.QuickSave(false)) << "opening a map must not cost it";
    EXPECT_EQ(world.storage.Read(archive), before);

    // The argument true is the player's consent to saving without the unreadable part; the archive
    // that contains it is kept as .bad.
    EXPECT_TRUE(world.saves.QuickSave(true)) << "the player may go on without them";
    EXPECT_EQ(world.storage.Read(archive + ".bad"), before);
    EXPECT_EQ(Open(), StoredState::Whole);
    EXPECT_TRUE(world.saves.QuickSave(false));

    world.storage.Write("/Runtime/Init/Counter.init", "\xff\xff\xff");
    ASSERT_TRUE(damaged.Save());
    Open();
    std::optional<SaveRecord> version = LocalFileManager::CreateSaveRecord("before another one is opened");
    // A save under a new name needs no consent, but the damaged quick save is still kept, as .bad2
    // because .bad is taken.
    EXPECT_TRUE(world.saves.Save(*version, false));
    EXPECT_TRUE(world.storage.FileExists(archive + ".bad2"));
    EXPECT_TRUE(world.saves.Save(damaged, true)) << "chosen from the list";
    EXPECT_TRUE(world.storage.FileExists(archive + ".bad3"));
}

}  // namespace
}  // namespace fg
