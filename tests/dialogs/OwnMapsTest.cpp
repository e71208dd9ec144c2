/*
 * Creates, copies, renames and deletes the player's own maps and folders on a real temporary disk,
 * then starts the stores again to see what was kept. Most tests follow the same path: act through
 * VirtualFolderListing or the directory store, call StartAgain, and list or play what is found.
 * Others fill the disk, damage the folder settings or kill a process in the middle of writing, and
 * expect the maps to survive. Playing means entering the runtime scene with a map and preparing
 * its folder.
 */
#include <gtest/gtest.h>

#include <csignal>

#include <sys/wait.h>
#include <unistd.h>

#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "dialogs/files/VirtualFolderListing.h"
#include "engine/graphics/Image.h"
#include "engine/ui/Theme.h"
#include "proto_game_core.pb.h"
#include "script/DefaultScripts.h"
#include "services/SavesWorld.h"
#include "services/StoragePaths.h"
#include "services/maps/BuiltInMaps.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/FileStores.h"
#include "services/maps/saves/RuntimeSaveLoader.h"
#include "support/FullDisk.h"

namespace fg {
namespace {

using ProjectPtr = VirtualFolderListing::ProjectPtr;

class OwnMaps : public testing::Test {
  protected:
    OwnMaps() { StartAgain(); }
    ~OwnMaps() override { GameFacade::DisposeManagers(); }

    /// As after another start of the program: only the disk remembers.
    void StartAgain() {
        // The old managers go first, so that nothing remembered in memory can hide a missing file.
        // The directory store goes with them, and folders has to be fetched anew once the stores
        // are open.
        GameFacade::DisposeManagers();
        world.flow.scene = SceneId::EGM_WORKSPACE;
        FileStores::Open();
        folders = GameFacade::Find<VirtualDirectoryStore>();
    }
    static ProjectPtr Create(const std::string& name, const FolderPtr& folder = nullptr) {
        return VirtualFolderListing::CreateProject(name, {.seed = 3}, folder);
    }
    static std::vector<std::string> NamesIn(const FolderPtr& folder) {
        std::vector<std::string> names;
        // Without a folder this lists the maps of all folders and those in none, each once.
        for (const ProjectPtr& project : VirtualFolderListing::ListProjects(StorageArea::WorkSpace, folder))
            names.push_back(project->DisplayName());
        // Sorted because the tests are about which maps there are, not about the order of the
        // list.
        std::ranges::sort(names);
        return names;
    }
    FolderPtr Folder(const std::string& name) {
        for (const FolderPtr& folder : folders->GetFolders(StorageArea::WorkSpace)) {
            // An unknown name gives nullptr, which NamesIn and Create take as no folder at all. A
            // misspelt name in a test would therefore list everything.
            if (folder->name == name) return folder;
        }
        return nullptr;
    }
    using Names = std::vector<std::string>;

    SavesWorld world;
    Theme theme;
    ActorConfigTable tables;
    VirtualDirectoryStore* folders = nullptr;
};

TEST_F(OwnMaps, ANewOneCanBePlayedAtOnceWhateverItIsCalled) {
    // Names that would climb out of a folder, split a path, break a line or a markup tag, need
    // more than ASCII, are reserved on Windows, or are too long for a file name. They have to come
    // back unchanged, so the map is found by its guid below and not by its name.
    for (const std::string& name : Names{"../../evil", "/", "a\\b\n{0} <b>", "岛 🏝", "con", std::string(5000, 'x')}) {
        ProjectPtr map = Create(name);
        ASSERT_TRUE(map) << name;
        EXPECT_EQ(map->MapSize(), IVec2(60));
        EXPECT_TRUE(Image::Decode(map->PreviewBytes().value_or(""), name));
        StartAgain();
        map = GameFacade::Find<DescFileIndex>()->FindProject(map->desc.guid());
        ASSERT_TRUE(map);
        EXPECT_EQ(map->DisplayName(), name);

        world.Enter(SceneId::RUNTIME, map);
        ASSERT_TRUE(RuntimeSaveLoader::PrepareRuntimeFolder());
        Proto_OSO_SaveData objects;
        EXPECT_EQ(world.saves.ReadState("OSO.init", objects), StoredState::Whole);
        EXPECT_GE(objects.osolist_size(), 2) << "a home, and somebody who wants it";
    }
}

TEST_F(OwnMaps, FoldersCopiesAndNewNamesOutliveTheProgram) {
    folders->CreateFolder("Islands", StorageArea::WorkSpace);
    // Neither an empty name nor one already in use makes a folder, which leaves one of the three
    // calls.
    folders->CreateFolder("", StorageArea::WorkSpace);
    {
        LogCapture log;  // of the remarks for the player
        folders->CreateFolder("Islands", StorageArea::WorkSpace);
    }
    EXPECT_EQ(folders->GetFolders(StorageArea::WorkSpace).size(), 1u);
    const ProjectPtr first = Create("First", Folder("Islands"));
    const ProjectPtr second = Create("Second");
    world.storage.Write(first->folder + "/Save/Runtime/game.save", "a game");
    // The description is a text key here. The copy must hold the text itself, since a player edits
    // words and not keys.
    VirtualFolderListing::Describe(*first, "First", "Map/FirstIslandText");  // as the game's own maps have it
    const ProjectPtr copy = VirtualFolderListing::CloneProject(*first, Folder("Islands"));
    EXPECT_EQ(copy->desc.desc(), Texts::Get().Find("Map/FirstIslandText")) << "what the player can change";
    VirtualFolderListing::Describe(*second, "Renamed", "About it");

    StartAgain();
    EXPECT_EQ(NamesIn(Folder("Islands")), (Names{"Copy_First", "First"}));
    EXPECT_EQ(NamesIn(nullptr), (Names{"Copy_First", "First", "Renamed"})) << "in any folder and in none";
    EXPECT_EQ(world.storage.Read(copy->folder + "/Save/Runtime/game.save"), "a game");

    // Only the copy's files may go. The original lies in the same virtual folder but has its own
    // on the disk.
    VirtualFolderListing::DeleteProject(*copy);
    folders->RenameFolder(Folder("Islands"), "Old");
    EXPECT_EQ(NamesIn(Folder("Old")), Names{"First"});
    EXPECT_TRUE(world.storage.FolderExists(first->folder));
    EXPECT_FALSE(world.storage.FolderExists(copy->folder));
    // Both maps are in the folder when it is deleted. They have to remain as maps without one.
    folders->MoveFile(*second, Folder("Old"));
    folders->DeleteFolder(Folder("Old"));
    StartAgain();
    EXPECT_EQ(NamesIn(nullptr), (Names{"First", "Renamed"})) << "a folder takes nothing with it";
    EXPECT_TRUE(folders->GetFolders(StorageArea::WorkSpace).empty());
}

TEST_F(OwnMaps, ANewFolderIsOfferedAFreeName) {
    const StorageArea area = StorageArea::WorkSpace;
    for (int each = 0; each < 2; ++each) folders->CreateFolder(folders->ProposeName(area), area);
    // One of two folders is left. A name made from the number of folders alone could now propose
    // the one still in use.
    folders->DeleteFolder(folders->GetFolders(area).front());
    EXPECT_FALSE(Folder(folders->ProposeName(area)));
}

TEST_F(OwnMaps, TheCopyOfALevelHasTheLevelsWaves) {
    const std::string level = "SingleMap_Defence_Lv3_v1";
    ASSERT_TRUE(BuiltInMaps::Install(level, "/SingleMap/Map/" + level));
    StartAgain();
    const ProjectPtr original = GameFacade::Find<DescFileIndex>()->FindProject(level);
    const ProjectPtr copy = VirtualFolderListing::CloneProject(*original, nullptr);
    // The copy's editor save is an archive, and its script is checked inside it.
    ASSERT_TRUE(world.storage.UnpackFile(copy->folder + StoragePaths::kEditorQuickSave, "/Copy"));
    const std::vector<std::string> scripts = world.storage.ListFolders("/Copy/Script");
    ASSERT_EQ(scripts.size(), 1u);
    // The script's folder is named after its id, and the Lua file in it as well. The same id has
    // to stand in ShareBB.init, or the script would be there without being run.
    const std::string id = scripts[0].substr(scripts[0].rfind('/') + 1);
    EXPECT_EQ(world.storage.Read(scripts[0] + "/" + id + ".lua"), DefaultScripts::Read(level));
    EXPECT_NE(world.storage.Read("/Copy/Init/ShareBB.init")->find(id), std::string::npos) << "it runs";
}

TEST_F(OwnMaps, AFullDiskCostsNothingThatWasThere) {
    const ProjectPtr map = Create("Mine");
    LogCapture log;
    {
        // Lasts until the end of its block, so the restart further down works with a normal disk
        // again.
        FullDisk disk(2000);
        EXPECT_FALSE(Create("Another"));
        EXPECT_FALSE(VirtualFolderListing::CloneProject(*map, nullptr));
    }
    {
        FullDisk disk;
        // The write fails, and the name in memory must stay as it is on the disk.
        VirtualFolderListing::Describe(*map, "Renamed", "");
        EXPECT_EQ(map->DisplayName(), "Mine") << "lists don't show what isn't so";
    }
    StartAgain();
    EXPECT_EQ(NamesIn(nullptr), Names{"Mine"});
}

TEST_F(OwnMaps, DamagedFoldersAreKeptAsideAndMapsStay) {
    const std::string path = "/WorkSpace/Editor/Setting/VirtualFolder.setting";
    Create("Mine");
    // Takes the place of the folder settings while the map's own files stay whole.
    world.storage.Write(path, "\xff\xff\xff");
    LogCapture log;
    StartAgain();
    EXPECT_EQ(NamesIn(nullptr), Names{"Mine"});
    // Saves the settings anew. The damaged bytes must still be in the .bad file afterwards.
    folders->CreateFolder("New", StorageArea::WorkSpace);
    EXPECT_EQ(world.storage.Read(path + ".bad"), "\xff\xff\xff");
}

TEST_F(OwnMaps, AKillAtAnyMomentLeavesWholeMaps) {
    // Ten delays from 5 to 392 milliseconds, spread so that the kill falls on different steps of
    // creating a map.
    for (int milliseconds = 5; milliseconds < 400; milliseconds += 43) {
        const pid_t program = fork();
        if (program == 0) {
            // The child never leaves this loop, so it can't go on into the parent's checks or
            // clean up the folder they share.
            for (;;) Create("Killed");
        }
        usleep(milliseconds * 1000);
        // SIGKILL can't be caught, so the child gets no chance to finish or tidy up. Waiting for
        // it makes sure that it has stopped writing before the stores open again.
        kill(program, SIGKILL);
        waitpid(program, nullptr, 0);
        StartAgain();
        // Finished maps pile up from round to round. A half-written one may be absent from the
        // list, but whatever is listed has to be playable.
        for (const ProjectPtr& map : VirtualFolderListing::ListProjects(StorageArea::WorkSpace, nullptr)) {
            world.Enter(SceneId::RUNTIME, map);
            EXPECT_TRUE(RuntimeSaveLoader::PrepareRuntimeFolder()) << map->folder;
        }
    }
    StartAgain();
    // What the killed programs left behind must not get in the way of a new map.
    EXPECT_TRUE(Create("After all"));
}

}  // namespace
}  // namespace fg
