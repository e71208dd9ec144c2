/*
 * Installs the maps that ship as assets and checks that they can be played, updated and repaired.
 * The parameterised test runs once per listed map: it installs the map, enters the runtime scene,
 * reads the four stored parts, measures walking distances on the tile grid, then saves and
 * reopens. The install tests point Assets at a temporary copy that they damage or give another
 * version, and look at what the installer and LocalModStore leave in storage. The scene must be
 * entered before an OpenedMap is made, because its constructor prepares the runtime folder and
 * reads from it.
 */
#include "services/maps/BuiltInMaps.h"

#include <gtest/gtest.h>

#include <deque>

#include "app/preload/BuiltInContentInstaller.h"
#include "data/meta/FGCommonUtil.h"
#include "data/schema/InfluenceData.h"
#include "engine/files/Assets.h"
#include "engine/graphics/Image.h"
#include "proto_game_core.pb.h"
#include "services/SavesWorld.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/LocalFileManager.h"
#include "services/maps/published/LocalModStore.h"
#include "services/maps/saves/RuntimeSaveLoader.h"
#include "support/FullDisk.h"
#include "world/map/MapProtoConverter.h"

namespace fg {
namespace {

constexpr const char* kDefence = "SingleMap_Defence_Lv1_v1";

/// Steps over free land from one tile to within three tiles of another; -1 when there is no way.
int WayBetween(const MapTileGrid& grid, IVec2 from, IVec2 to) {
    // Doubles as the set of visited tiles: emplace succeeds the first time a tile is reached, and
    // since the queue works breadth first, that first count is the shortest.
    std::map<std::pair<int, int>, int> steps{{{from.x, from.y}, 0}};
    for (std::deque<IVec2> next{from}; !next.empty(); next.pop_front()) {
        const IVec2 here = next.front();
        const int count = steps[{here.x, here.y}];
        // The distance is a straight line: an offset of (2, 2) is about 2.83 and counts as
        // arrived, (3, 1) is about 3.16 and doesn't. The target's own tile may therefore be
        // occupied, though the search can't step on occupied tiles.
        if (glm::distance(Vec2(here), Vec2(to)) <= 3) return count;
        for (IVec2 side : {IVec2(-1, 0), IVec2(1, 0), IVec2(0, -1), IVec2(0, 1)}) {
            const TileInfo* tile = grid.TryGetTile(here + side);
            if (!tile || !tile->IsLand() || tile->top.logicType != TopLogic::kNothing) continue;
            if (steps.emplace(std::pair(tile->index.x, tile->index.y), count + 1).second) next.push_back(tile->index);
        }
    }
    return -1;
}

struct OpenedMap : Trackable {
    Proto_Terrain_SaveData terrain;
    Proto_Influence_SaveData influences;
    Proto_OSO_SaveData objects;
    Proto_ShareBB_SaveData properties;

    // Reads whichever save the current scene arguments lead to, so two instances can hold
    // different contents when the arguments or the saves changed between them.
    OpenedMap() {
        SaveCoordinator& saves = SaveCoordinator::Get();
        EXPECT_TRUE(RuntimeSaveLoader::PrepareRuntimeFolder());
        EXPECT_EQ(saves.ReadState("Terrain.init", terrain), StoredState::Whole);
        EXPECT_EQ(saves.ReadState("Influence.init", influences), StoredState::Whole);
        EXPECT_EQ(saves.ReadState("OSO.init", objects), StoredState::Whole);
        EXPECT_EQ(saves.ReadState("ShareBB.init", properties), StoredState::Whole);
    }
    // The lambdas hand over the messages as they are at the time of saving, so changes made after
    // this call still get into the save.
    void KeepAll() {
        SaveCoordinator& saves = SaveCoordinator::Get();
        saves.Keep("Terrain.init", this, [](OpenedMap& map) { return map.terrain; });
        saves.Keep("Influence.init", this, [](OpenedMap& map) { return map.influences; });
        saves.Keep("OSO.init", this, [](OpenedMap& map) { return map.objects; });
        saves.Keep("ShareBB.init", this, [](OpenedMap& map) { return map.properties; });
    }
    std::string Bytes() {
        return WriteMessage(terrain) + WriteMessage(influences) + WriteMessage(objects) + WriteMessage(properties);
    }
};

class BuiltInMapsTest : public testing::TestWithParam<std::string> {
  protected:
    static std::string FolderOf(const std::string& id) { return StoragePaths::kSingleMapFolder + ("/Map/" + id); }
    SavesWorld world;
};

TEST_P(BuiltInMapsTest, CanBePlayedFromTheFirstStart) {
    ASSERT_TRUE(BuiltInContentInstaller::InstallOne(GetParam()));
    EXPECT_FALSE(BuiltInContentInstaller::InstallOne(GetParam())) << "only once";
    std::shared_ptr<MapProjectRecord> project = DescFileIndex(SceneId::SINGLE_GAME_MAP).FindProject(GetParam());
    ASSERT_TRUE(project);
    // A missing preview becomes an empty string, which fails to decode and so fails the test
    // instead of throwing.
    EXPECT_TRUE(Image::Decode(project->PreviewBytes().value_or(""), "preview"));
    EXPECT_NE(project->DisplayName(), project->desc.name());

    world.Enter(SceneId::RUNTIME, project);
    OpenedMap map;
    MapTileGrid grid;
    MapProtoConverter::LoadFromProto(map.terrain, project->MapSize(), grid);
    EXPECT_EQ(map.terrain.tilelist_size(), project->MapSize().x * project->MapSize().y);
    ASSERT_GE(map.objects.osolist_size(), 2);
    const auto tileOf = [](const auto& object) { return FGCommonUtil::CellKey({object.posx(), 0, object.posz()}); };
    // The first object in the list is taken as the home that the enemies' ways are measured to.
    const IVec2 home = tileOf(map.objects.osolist(0));
    std::vector<int> ways;
    int foundations = 0;
    for (const auto& object : map.objects.osolist()) {
        // An enemy without a way home adds -1, which then becomes the shortest way and fails the
        // check for more than 15 steps.
        if (object.teamid() == InfluenceData::kBadGuy) ways.push_back(WayBetween(grid, tileOf(object), home));
        foundations += object.metaid() == "TD_TowerFoundation" && grid.TryGetTile(tileOf(object))->IsHill();
    }
    // Foundations on hills must exist in maps of the TD mode and be absent from the others; a
    // foundation on lower ground doesn't count.
    EXPECT_EQ(foundations > 0, project->Mode() == MapMode::TD);
    const auto [shortest, longest] = std::minmax_element(ways.begin(), ways.end());
    EXPECT_GT(*shortest, 15) << "time to get ready";
    // With a shortest way of 20 steps the longest must stay below 30.
    EXPECT_LT(*longest, *shortest * 1.5) << "no side is much closer";

    const InfluenceData players = InfluenceData::FromProto(map.influences)[0];
    EXPECT_TRUE(players.isPlayerCanJoin);
    // Measured from the tile where the players are born to the last object of the list; -1 would
    // mean that heroes are cut off from it.
    EXPECT_GE(WayBetween(grid, players.bornTile, tileOf(*map.objects.osolist().rbegin())), 0)
        << "heroes get everywhere";

    // A game that is saved goes on as it was, and the map stays what it is.
    const std::string untouched = map.Bytes();
    map.KeepAll();
    // Makes the game differ from the map, so that the two comparisons below can tell which of them
    // was loaded.
    map.objects.mutable_osolist()->RemoveLast();
    ASSERT_TRUE(SaveCoordinator::Get().QuickSave(false));
    const std::string played = map.Bytes();
    world.Enter(SceneId::RUNTIME, project);
    EXPECT_EQ(OpenedMap().Bytes(), played);
    // The same project now loads the map as installed, although a saved game exists; this shows
    // that the quick save went elsewhere.
    world.flow.enterArgs.isFreshStart = true;
    EXPECT_EQ(OpenedMap().Bytes(), untouched);
}

// The map's id becomes the name of the test, so ids must be unique and consist of letters, digits
// and underscores, as GoogleTest demands.
INSTANTIATE_TEST_SUITE_P(, BuiltInMapsTest, testing::ValuesIn(BuiltInMaps::List()),
                         [](const auto& test) { return test.param; });

/// With assets that a test can damage.
class BuiltInMapsInstall : public BuiltInMapsTest {
  protected:
    // Both assets have to be copied before SetFolder, since afterwards Assets would look for them
    // in the still empty temporary folder.
    BuiltInMapsInstall() {
        for (const std::string& asset : {descAsset, packageAsset}) assets.Write(asset, *Assets::Read(asset));
        Assets::SetFolder(assets.path);
    }
    // The folder is a global setting, and without this reset later tests would look in a temporary
    // folder that is deleted with the fixture.
    ~BuiltInMapsInstall() override { Assets::SetFolder({}); }

    // Changes nothing but the version in the description; the package stays the same.
    void SetShippedVersion(int version) {
        Proto_EGM_ModDesc desc = *BuiltInMaps::ReadDesc(kDefence);
        desc.set_version(version);
        assets.Write(descAsset, WriteMessage(desc));
    }

    const std::string descAsset = BuiltInMaps::DescAsset(kDefence), packageAsset = BuiltInMaps::PackageAsset(kDefence);
    const std::string folder = FolderOf(kDefence), game = folder + "/Mod" + StoragePaths::kGameQuickSave;
    TempFolder assets;
};

TEST_F(BuiltInMapsInstall, WhatFailsIsDoneAtTheNextStart) {
    const std::string package = *Assets::Read(packageAsset);
    LogCapture log;
    assets.Write(packageAsset, package.substr(0, package.size() / 2));
    EXPECT_FALSE(BuiltInContentInstaller::InstallOne(kDefence));
    EXPECT_TRUE(log.Has("Error_57256"));
    assets.Write(packageAsset, package);
    {
        // Files of up to 4096 bytes can still be written, so the installation may get some way
        // before it fails, and what it wrote has to be removed again.
        FullDisk disk(4096);
        EXPECT_FALSE(BuiltInContentInstaller::InstallOne(kDefence));
    }
    // A new store is made for the check, so the answer can't come from what an earlier one
    // remembered.
    EXPECT_FALSE(LocalModStore().Find(kDefence));
    EXPECT_TRUE(world.storage.ListFiles("/").empty()) << "nothing half done is left";
    EXPECT_TRUE(BuiltInContentInstaller::InstallOne(kDefence));
    EXPECT_TRUE(LocalModStore().Find(kDefence));
}

TEST_F(BuiltInMapsInstall, GamesOutliveWhateverHappensToTheirMap) {
    ASSERT_TRUE(BuiltInContentInstaller::InstallOne(kDefence));
    // The text needn't be a real archive: the test compares its bytes and doesn't load it.
    world.storage.Write(game, "a game");
    const std::string desc = folder + "/" + kDefence + ".mod";

    // The program was ended before the description was written; the description or the package was damaged.
    const std::function<void()> accidents[] = {[&] { world.storage.Delete(desc); },
                                               [&] { world.storage.Write(desc, "\xff\xff"); },
                                               [&] { world.storage.Write(desc, ""); }};
    // The rounds build on each other: every accident hits the map that the round before repaired,
    // and the game must come through all of them.
    for (const auto& accident : accidents) {
        accident();
        LogCapture log;
        EXPECT_TRUE(BuiltInContentInstaller::InstallOne(kDefence));
        EXPECT_EQ(world.storage.Read(game), "a game");
        EXPECT_TRUE(LocalModStore().Find(kDefence));
    }

    LocalModStore mods;
    // Success is reported as an empty code, so the start value has to be something else to reveal
    // a callback that didn't run.
    std::string answer = "none";
    const auto onDone = Callback<const std::string&>::Unowned([&](const std::string& code) { answer = code; });
    mods.UpdateMod(kDefence, onDone);
    EXPECT_EQ(answer, "Error_54834") << "it is the newest";
    SetShippedVersion(3);
    {
        // No file can grow at all here, so the update must fail and leave the installed map with
        // its old version, or HasNewerVersion below would be false.
        FullDisk disk;
        LogCapture log;
        mods.UpdateMod(kDefence, onDone);
        EXPECT_EQ(answer, "Error_44535");
    }
    EXPECT_TRUE(mods.Find(kDefence)->HasNewerVersion()) << "it can be tried again";
    mods.UpdateMod(kDefence, onDone);
    EXPECT_EQ(answer, "");
    EXPECT_FALSE(mods.Find(kDefence)->HasNewerVersion());
    // The store that did the update and a new one must agree, which shows that the version reached
    // storage.
    EXPECT_EQ(LocalModStore().Find(kDefence)->desc.version(), 3);
    EXPECT_EQ(world.storage.Read(game), "a game");
    // Version 3 is installed by now: a shipped 2 is lower and leaves it alone, a shipped 4 is
    // higher and replaces it.
    SetShippedVersion(2);
    EXPECT_FALSE(BuiltInContentInstaller::InstallOne(kDefence)) << "an older program can play it, too";
    SetShippedVersion(4);
    EXPECT_TRUE(BuiltInContentInstaller::InstallOne(kDefence)) << "its script is for the new land";
    EXPECT_EQ(world.storage.Read(game), "a game");
    DescFileIndex files(SceneId::SINGLE_GAME_MAP);
    files.RescanFolder(kDefence, folder);
    EXPECT_EQ(files.Find(kDefence)->area, StorageArea::SingleMap) << "it stays among the game's own";

    // Deleting the map takes its whole folder along, the saved game included, unlike the updates
    // and repairs above.
    EXPECT_TRUE(mods.Delete(kDefence));
    EXPECT_FALSE(world.storage.FolderExists(folder));
}

}  // namespace
}  // namespace fg
