/*
 * Runs the map chooser and the save list over maps and saves that the fixture writes to a
 * temporary folder. Choosing a map ends in one callback with the map and the path of a save, and
 * the fixture turns each call into a text in choices. The save list takes its map from
 * flow.enterArgs instead, so those tests set the scene and the map before they open it.
 */
#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "dialogs/files/MapFileSystemDialog.h"
#include "dialogs/saves/RenameableListDialog.h"
#include "engine/TempFolder.h"
#include "engine/files/Storage.h"
#include "engine/frame/Routine.h"
#include "services/AccountStore.h"
#include "services/backend/RemoteTableCache.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "services/maps/saves/SaveRecord.h"
#include "ui/DialogWorld.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {
namespace {

class MapLists : public testing::Test {
  protected:
    // Runs after all members are built, so storage is there to take the two maps: one among the
    // single player levels, one in the player's workspace.
    MapLists() {
        flow.scene = SceneId::LAN_GAME_LOBBY;
        AddMap("/SingleMap/Map/Level/Mod", "Level");
        AddMap("/WorkSpace/mine", "Mine");
    }
    // The body runs before the members go, so managers are disposed of while the storage and the
    // other services still exist.
    ~MapLists() override { GameFacade::DisposeManagers(); }

    static void AddMap(const std::string& folder, const std::string& name) {
        MapProjectRecord map;
        map.folder = folder;
        map.name = name;
        map.desc.set_type(FileEntry::kMapProject);
        map.desc.set_guid(name);
        map.desc.set_name(name);
        ASSERT_TRUE(map.SaveDesc());
    }
    static SaveRecord AddGame(const std::string& name) {
        SaveRecord game;
        game.folder = "/SingleMap/Map/Level/Mod/Save/Runtime";
        game.name = name;
        game.desc.set_type(FileEntry::kSave);
        game.desc.set_guid(name);
        // EXPECT rather than ASSERT, because ASSERT returns without a value and can't be used in a
        // function that returns one.
        EXPECT_TRUE(game.SaveDesc());
        return game;
    }
    void OpenChoice() {
        MapFileSystemDialog::Show(
            {&owner, [this](std::shared_ptr<const MapProjectRecord> map, const std::string& save) {
                 // Joins the name of the map and the save path: "Mine" is a new game on that map,
                 // and "none" is a window left without a choice.
                 choices.push_back((map ? map->desc.name() : "none") + save);
             }});
        ui.Run(1.5f);
    }
    void TapIn(const std::string& group, const std::string& path) {
        ui.TapNode("MapFileSystem/Core/" + group + "/Wrap/" + path);
    }

    TempFolder folder;
    Storage storage{folder.path};
    SceneFlowState flow;
    ActorConfigTable tables;
    AccountStore account;
    Routines routines;
    RemoteTableCache publishedMaps;
    DialogWorld ui;
    SaveCoordinator saves;
    Trackable owner;
    std::vector<std::string> choices;
};

TEST_F(MapLists, AMapToPlayWithOthersIsChosenOnce) {
    OpenChoice();
    EXPECT_FALSE(ui.IsShown("MapFileSystem/Core/Group_3/Wrap/Data")) << "nothing is chosen yet";
    TapIn("Group_2", "List/Viewport/Content/Level");
    // Changing the list drops the chosen map, so Btn_Start can't start one that is out of sight.
    // Tapping the list that is open already must not do so, or the start further down would have
    // no map.
    TapIn("Group_0", "Btn_Workspace");
    EXPECT_FALSE(ui.IsShown("MapFileSystem/Core/Group_3/Wrap/Data")) << "it isn't in this list";
    TapIn("Group_2", "List/Viewport/Content/Mine");
    TapIn("Group_0", "Btn_Workspace");  // that is open already
    TapIn("Group_3", "Data/GroupBtn/Btn_Start");
    EXPECT_TRUE(choices.empty()) << "while the window leaves";
    ui.Run(1.5f);
    EXPECT_EQ(choices, std::vector<std::string>{"Mine"});

    OpenChoice();
    TapIn("Group_2", "List/Viewport/Content/Level");
    // A map that is merely selected doesn't count: going back reports no map, and still reports it
    // once.
    ui.dialogs.GoBack();
    ui.Run(1.5f);
    EXPECT_EQ(choices, (std::vector<std::string>{"Mine", "none"}));
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
}

TEST_F(MapLists, ASavedGameIsGoneOnWith) {
    // The save lies in the folder of Level, so that map offers both a new game and this one.
    const SaveRecord game = AddGame("WhenYouLeftWithFriends");
    OpenChoice();
    TapIn("Group_2", "List/Viewport/Content/Level");
    TapIn("Group_3", "Data/GroupBtn/Btn_Start");
    // Cancelling returns to the chooser with Level still selected, and Btn_Load can be tapped
    // next.
    ui.TapNode("Confirm/Core/CancelBtn");  // a new one would replace it
    ui.Run(0.5f);
    TapIn("Group_3", "Data/GroupBtn/Btn_Load");
    ui.Run(1);
    ui.TapNode("LoadGame/Core/List/Viewport/Content/WhenYouLeftWithFriends/Btn_Load");
    ui.TapNode("Confirm/Core/OkBtn");
    ui.Run(2);
    // Two windows and a question were open, yet there is one result, with the archive of the save
    // after the name of the map.
    EXPECT_EQ(choices, std::vector<std::string>{"Level" + game.Archive()});
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
}

TEST_F(MapLists, ASaveIsDeletedAndANewOneAskedForOnce) {
    const std::string list = "SaveGame/Core/List/Viewport/Content/";
    AddGame("old");
    AddGame("new");
    flow.scene = SceneId::RUNTIME;
    auto map = std::make_shared<MapProjectRecord>();
    // The folder has to match the one in AddGame, since the saves listed are those under the map's
    // Save/Runtime.
    map->folder = "/SingleMap/Map/Level/Mod";
    flow.enterArgs.mapProject = map;
    RenameableListDialog::Show();
    ui.Run(1);
    ui.TapNode(list + "old/Btn_Delete");
    ui.TapNode("Confirm/Core/OkBtn");
    EXPECT_FALSE(ui.scenes.Find(list + "old"));
    EXPECT_TRUE(ui.IsShown(list + "new"));
    ui.TapNode(list + "NewSaveCell/Bg");
    // One tap on the close button has to be enough. If the cell had opened two inputs, one would
    // still be found below.
    ui.TapNode("TextInputV2/Core/CloseBtn");
    ui.Run(0.5f);
    EXPECT_FALSE(ui.scenes.Find("TextInputV2"));
}

TEST_F(MapLists, AReplacedSaveKnowsTheLandOfTheGameThatTookItsPlace) {
    const SaveRecord game = AddGame("old");
    flow.scene = SceneId::RUNTIME;
    auto map = std::make_shared<MapProjectRecord>();
    map->folder = "/SingleMap/Map/Level/Mod";
    // AddGame sets no size in its description, so the 90 can only get there when the save is
    // replaced.
    map->desc.set_project_mapsize_x(90);  // since an update
    flow.enterArgs.mapProject = map;
    storage.CreateFolder(StoragePaths::kRuntimeFolder);
    RenameableListDialog::Show();
    ui.Run(1);
    ui.TapNode("SaveGame/Core/List/Viewport/Content/old/Btn_Override");
    ui.TapNode("Confirm/Core/OkBtn");
    // The description is read back from the disk, so the coordinator has to finish first.
    saves.Finish();
    EXPECT_EQ(FileEntry::ReadDesc(game.FilePath(".desc"))->project_mapsize_x(), 90);
}

}  // namespace
}  // namespace fg
