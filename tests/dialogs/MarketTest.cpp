/*
 * Plays the life of a published map against a fake backend: finding, installing, updating, playing
 * and uploading it. The remote config names a table, the table lists maps with state and version,
 * and a package is then fetched under a name made from the two. Tests put replies in place with
 * Answer before the step that asks for them, and a request without one counts as failed. Packages
 * are built from one of the game's own maps, with extra files in them that an installation must
 * leave out.
 */
#include "core/scene/GameFacade.h"
#include "data/schema/MessageIO.h"
#include "db_mod.pb.h"
#include "dialogs/market/MapBrowserDialog.h"
#include "services/StoragePaths.h"
#include "services/backend/BackendWorld.h"
#include "services/maps/BuiltInMaps.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/LocalFileManager.h"
#include "services/maps/published/LocalModStore.h"
#include "services/maps/published/ModPackage.h"
#include "services/maps/published/ModUploadAgent.h"
#include "services/maps/saves/RuntimeSaveLoader.h"
#include "services/maps/saves/SaveCoordinator.h"

namespace fg {
namespace {

// Part of file names and folders as well: version 2 is fetched as Mod_Friend_Map_2.mod and
// installed under /Market/Map/Friend_Map.
constexpr const char* kId = "Friend_Map";

class MarketTest : public BackendTest {
  protected:
    MarketTest() {
        // The config has to name the same table that Publish fills, here t1, or no map would be
        // found.
        Answer("backend/Keldra_Halvex/GetRemoteConfig", R"({"code":0,"data":{"db_mod":"t1","showInReviewMod":false}})");
        Publish("t1", 1);
    }
    ~MarketTest() override { GameFacade::DisposeManagers(); }

    /// One map that anybody may have, and one that nobody may.
    void Publish(const std::string& table, int version, int mapState = kPublished) {
        ProtoMapInfoWrap list;
        // The two entries differ in id and state alone, so a difference in how they are treated
        // comes from the state. The int{} gives both pairs one type, which the list in braces
        // needs.
        for (auto [id, state] : {std::pair(kId, mapState), std::pair("Taken_Off", int{kTakenOff})}) {
            ProtoEachMapInfo& map = *list.add_list();
            map.set_modid(id);
            map.set_title("A friend's map");
            map.set_state(state);
            map.set_maptype(1);
            map.set_version(version);
        }
        Answer("tables/" + table, WriteMessage(list));
    }

    /// One of the game's own maps under another id, which may call itself yet another one inside.
    std::string PackageOf(const std::string& id, const std::string& idInside = "", int size = 60) {
        const std::string original = "SingleMap_Defence_Lv1_v1", from = "/Made/" + original + ".desc";
        EXPECT_TRUE(storage.Unpack(*Assets::Read(BuiltInMaps::PackageAsset(original)), "/Made"));
        Proto_EGM_FileDesc desc;
        EXPECT_TRUE(ReadMessage(storage.Read(from).value_or(""), desc, from));
        // The id names the .desc file and idInside goes into it as guid. Without idInside they
        // agree, as in an honest package.
        desc.set_guid(idInside.empty() ? id : idInside);
        desc.set_project_mapsize_x(size);
        storage.Delete(from);
        storage.Write("/Made/" + id + ".desc", WriteMessage(desc));
        // A second description in a subfolder, with another guid. It must not turn up as a project
        // of its own after an installation.
        desc.set_guid("stray");
        storage.Write("/Made/More/stray.desc", WriteMessage(desc));
        // The author's running game, which nobody who installs the map should get.
        storage.Write(std::string("/Made") + StoragePaths::kGameQuickSave, "a game of its author's");
        EXPECT_TRUE(storage.Pack("/Made", "/Made.zip"));
        const std::string package = storage.Read("/Made.zip").value_or("");
        // The next call begins with an empty folder, so nothing leaks from one package into
        // another. /Made.zip stays, and the upload test unpacks it.
        storage.Delete("/Made");
        return package;
    }

    /// The package is whole, but not what the map needs most.
    std::string PackageWithoutReadableLand() {
        const std::string save = std::string("/Made") + StoragePaths::kEditorQuickSave;
        // The editor save is an archive inside the package. PackageOf has deleted /Made by the
        // time Unpack fills it again, and && keeps the steps in order.
        EXPECT_TRUE(storage.Unpack(PackageOf(kId), "/Made") && storage.UnpackFile(save, "/Opened"));
        // Both archives stay well formed and just the terrain file is spoilt, so the fault shows
        // only when the contents are read.
        EXPECT_TRUE(storage.Write("/Opened/Init/Terrain.init", "?") && storage.Pack("/Opened", save));
        EXPECT_TRUE(storage.Pack("/Made", "/Made.zip"));
        return storage.Read("/Made.zip").value_or("");
    }

    SceneFlowState flow;

    void OpenMarket() {
        StartRoutine(&owner, MapBrowserDialog::Open({}));
        Run(0.8f);
    }
};

TEST_F(MarketTest, AMapIsFoundInstalledAndUpdated) {
    Answer("files/Mod_Friend_Map_1.mod", PackageOf(kId));
    LogCapture log;  // its picture is missing
    OpenMarket();
    ui.TapNode("MapBrowser/Core/List/Viewport/Content/Card");
    Run(0.4f);
    ui.TapNode("ModDetail/Core/Buttons/Btn_Download");
    Run(0.4f);
    EXPECT_TRUE(ui.IsShown("QuickPlay/Core/Btn_QuickPlay"));
    EXPECT_TRUE(DescFileIndex(SceneId::WELCOME).FindProject(kId)) << "it can be played";
    EXPECT_FALSE(DescFileIndex(SceneId::WELCOME).FindProject("stray")) << "it passes for another one";
    const std::string map = std::string("/Market/Map/") + kId + "/Mod";
    EXPECT_FALSE(storage.FileExists(map + StoragePaths::kGameQuickSave)) << "everybody begins anew";
    // The player's own game, which has to outlive the failed updates and the good one.
    storage.Write(map + "/Save/Runtime/Mine.save", "a game");

    auto& mods = *GameFacade::Find<LocalModStore>();
    // Version 2 is under review first and published afterwards. It may be offered as newer only in
    // the second round.
    for (const auto& [table, state] : {std::pair("t2", kUnderReview), {"t3", kPublished}}) {
        Publish(table, 2, state);
        Answer("backend/Keldra_Halvex/GetRemoteConfig",
               fmt::format(R"({{"code":0,"data":{{"db_mod":"{}","showInReviewMod":false}}}})", table));
        ui.Frame(181);
        // The config comes first, because it tells which table to load. The other way round, the
        // old table would be read once more.
        EXPECT_TRUE(Wait(flags.Refresh(true)));
        EXPECT_TRUE(Wait(maps.Load(true)));
        EXPECT_EQ(mods.Find(kId)->HasNewerVersion(), state == kPublished);
    }
    std::vector<std::string> results;
    const LocalModStore::Done onDone{&owner, [&](const std::string& error) { results.push_back(error); }};
    // No file for version 2 is there yet, so this update ends with "5000".
    mods.UpdateMod(kId, onDone);
    Run(0.2f);
    for (const std::string& package :
         {PackageOf("Another_Map"), PackageOf(kId, "Another_Map"), PackageWithoutReadableLand()}) {
        Answer("files/Mod_Friend_Map_2.mod", package);
        mods.UpdateMod(kId, onDone);
        Run(0.2f);
    }
    Answer("files/Mod_Friend_Map_2.mod", PackageOf(kId));
    mods.UpdateMod(kId, onDone);
    Run(0.2f);
    // Five calls give five results in order: no file, three refused packages, and an empty text
    // for success.
    EXPECT_EQ(results, (std::vector<std::string>{"5000", "Error_53084", "Error_53084", "Error_53084", ""}));
    EXPECT_EQ(mods.Find(kId)->desc.version(), 2);
    EXPECT_TRUE(storage.FileExists(map + "/Save/Runtime/Mine.save"));
}

TEST_F(MarketTest, GamesGoOnOnTheLandWhereTheyBegan) {
    SaveCoordinator saves;
    const auto install = [this](int size) {
        Proto_EGM_ModDesc desc;
        desc.set_mod_id(kId);
        // The second pair of parentheses keeps the commas inside the braces from splitting the
        // macro's arguments.
        EXPECT_TRUE((ModPackage{desc, PackageOf(kId, "", size)}.Install(std::string("/Market/Map/") + kId)));
        flow.scene = SceneId::RUNTIME;
        // Looked up again after each installation, so the project carries the size just installed.
        flow.enterArgs = {.mapProject = DescFileIndex(SceneId::WELCOME).FindProject(kId)};
    };
    install(60);
    SaveRecord game = *LocalFileManager::CreateSaveRecord("new"), old = *LocalFileManager::CreateSaveRecord("old");
    old.desc.clear_project_mapsize_x();  // as older programs saved it
    // Both games are written while the land is 60 wide, before the map grows.
    for (SaveRecord* save : {&game, &old})
        ASSERT_TRUE(save->Write(flow.enterArgs.mapProject->folder + "/Save/EGM", std::nullopt));

    install(90);
    // An empty path starts a new game on the new land, 90 wide. Both saves keep 60, even the one
    // whose description has no size, so a missing size must not be taken from the installed map.
    for (const auto& [save, size] : {std::pair(std::string(), 90), {game.Archive(), 60}, {old.Archive(), 60}}) {
        flow.enterArgs.savePath = save;
        EXPECT_TRUE(RuntimeSaveLoader::PrepareRuntimeFolder());
        EXPECT_EQ(flow.enterArgs.mapProject->MapSize().x, size) << save;
    }
}

TEST_F(MarketTest, WhatOnePlayerPublishesAnotherCanInstall) {
    // Called for the /Made.zip it leaves behind; the bytes it returns aren't needed.
    PackageOf("mine");
    ASSERT_TRUE(storage.UnpackFile("/Made.zip", "/WorkSpace/mine"));
    storage.Write("/WorkSpace/mine/Save/Runtime/Private.save", "a game");
    const auto project = DescFileIndex(SceneId::WELCOME).FindProject("mine");
    ASSERT_TRUE(project);
    backend->upload = "http://storage";
    const std::string game = "backend/Keldra_Halvex/";
    Answer(game + "Mod_GetUserAllMod", R"({"code":0,"count":"0"})");
    Answer(game + "Mod_CreateNew", R"({"code":0,"ModID":"Given_Id"})");
    Answer(game + "Mod_UpdateNewVersion_V2", R"({"code":0})");
    Answer("backend/Common/Qiniu_GetUploadToken", R"({"code":0,"data":"let me in"})");

    EXPECT_TRUE(Wait(ownMaps.RefreshIfStale()));
    const std::string id = Wait(ownMaps.CreateNew());
    ASSERT_EQ(id, "Given_Id");
    {
        LogCapture log;
        // "storage" has no reply yet. A failed upload must leave the version at 0, so the same id
        // can be tried again.
        EXPECT_FALSE(Wait(ModUploadAgent::Upload(project, id))) << "the storage doesn't answer";
        EXPECT_EQ(ownMaps.TryGetByModId(id)->version(), 0);
    }
    Answer("storage", "");
    // Forgets the requests of the failed attempt, so that the count and the index below belong to
    // the second one.
    asked.clear();
    EXPECT_TRUE(Wait(ModUploadAgent::Upload(project, id)));
    EXPECT_EQ(ownMaps.TryGetByModId(id)->version(), 1);
    EXPECT_EQ(ownMaps.TryGetByModId(id)->state(), 1) << "under review";

    ASSERT_EQ(asked.size(), 5u) << "a token and a file, twice, and the new version";
    // The requests run token, file, token, file, version, so index 1 is the first file. Its fields
    // are the name, the token and the bytes of the package.
    const std::vector<WebField>& sent = asked[1].fields;
    EXPECT_EQ(sent[0].value, "Mod_Given_Id_1.mod");
    EXPECT_EQ(sent[1].value, "let me in");
    Proto_EGM_ModDesc desc;
    desc.set_mod_id("Given_Id");
    // Installs the very bytes that were sent, as another player would after a download.
    EXPECT_TRUE((ModPackage{desc, sent[2].value}.Install("/Market/Map/Given_Id")));
    EXPECT_FALSE(storage.FolderExists("/Market/Map/Given_Id/Mod/Save/Runtime")) << "games stay private";
    EXPECT_TRUE(storage.FileExists(std::string("/Market/Map/Given_Id/Mod") + StoragePaths::kEditorQuickSave));
    EXPECT_FALSE(storage.FolderExists("/Temp/Publish"));
}

TEST_F(MarketTest, AnInstalledMapThatHasLostItsDescriptionCanBeHadAgain) {
    Proto_EGM_ModDesc desc;
    desc.set_mod_id(kId);
    const std::string map = std::string("/Market/Map/") + kId;
    ASSERT_TRUE((ModPackage{desc, PackageOf(kId)}.Install(map)));
    // Without this file the folder is no longer recognised as the map, so the offer must be a
    // download again.
    storage.Delete(map + "/Mod/" + kId + ".desc");
    LogCapture log;
    OpenMarket();
    ui.TapNode("MapBrowser/Core/List/Viewport/Content/Card");
    Run(0.4f);
    EXPECT_TRUE(ui.IsShown("ModDetail/Core/Buttons/Btn_Download"));
}

TEST_F(MarketTest, WithoutAnAnswerThePlayerHearsWhyAndTheMenuStays) {
    // Takes away the config and the table that the constructor set up, so opening the market can't
    // get a reply.
    answers.clear();
    LogCapture log;
    OpenMarket();
    EXPECT_TRUE(ui.IsShown("Wiki/Core"));
    EXPECT_FALSE(ui.scenes.Find("MapBrowser"));
    ui.TapNode("Wiki/Core/OkBtn");
    Run(0.4f);
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
}

}  // namespace
}  // namespace fg
