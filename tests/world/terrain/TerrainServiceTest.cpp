/*
 * Runs whole terrains through their life: building, editing, saving, drawing and sharing between a
 * host and a guest. Player bundles a terrain with its own net session and root node, so that two
 * of them can exist side by side in one world. Build only starts a routine; a test has to run
 * frames before isBuilt or error tells the outcome. Paint then changes blocks, and Tiles copies
 * the layers so that two maps can be compared.
 */
#include "world/terrain/TerrainService.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "engine/render/Camera.h"
#include "support/PlayUntil.h"
#include "world/map/MapWorld.h"

namespace fg {
namespace {

/// A player with a map of its own.
struct Player {
    NetSession net;
    // The terrain is constructed from root and net, so both must stay declared before it.
    Ref<Node> root = &Node::Make("Terrain");
    TerrainService terrain;
    std::string error;
    bool isBuilt = false;

    explicit Player(const TerrainSettings& settings = {}) : terrain(settings, *root, net) {}
    void Build() { StartRoutine(&terrain, Run()); }
    // Catches a failure inside the routine and keeps its text for the test. While the terrain is
    // still being built, isBuilt is false and error is empty.
    Routine<> Run() {
        try {
            co_await terrain.Build();
            isBuilt = true;
        } catch (const std::exception& failure) {
            error = failure.what();
        }
    }
    std::vector<std::pair<TileLayer, TileLayer>> Tiles() {
        std::vector<std::pair<TileLayer, TileLayer>> tiles;
        terrain.Grid().ForEachTile([&](const TileInfo& tile) { tiles.emplace_back(tile.bottom, tile.top); });
        return tiles;
    }
    // Takes blocks, not tiles: block (5, 5) covers the tiles from 15 to 17 each way. Both layers
    // are written before the one call of ApplyEdits.
    void Paint(IVec2 block, int ground, int top) {
        terrain.Blocks().CopyBottomToBlock(block, {ground, BottomDisplay::kUndecided});
        terrain.Blocks().CopyTopToBlock(block, {top, TopDisplay::kUndecided});
        terrain.ApplyEdits();
    }
};

TEST(TerrainService, MapsAreStoredAndReadAgain) {
    MapWorld map;
    TerrainSettings settings{.size = {30, 30}, .isStored = true};
    Player author(settings), player(settings);
    author.Build();
    map.world.Frame();
    ASSERT_TRUE(author.isBuilt);
    author.Paint({2, 2}, BottomLogic::kWater, TopLogic::kNothing);
    author.Paint({5, 5}, BottomLogic::kLand, TopLogic::kHill);
    // The notice makes the author's terrain write its map. It has to go out before the player
    // builds, as that is when the stored map is read.
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kSave);

    player.Build();
    map.world.Frame();
    EXPECT_EQ(player.Tiles(), author.Tiles());
}

TEST(TerrainService, MarksLieOnTheGround) {
    World world;
    NetSession net;
    EXPECT_FLOAT_EQ(TerrainService::GroundHeightAt({1.5f, 9, 2.5f}), 0.01f) << "in a scene without a map";
    // From here on the static GroundHeightAt finds a terrain, where before it had to do without
    // one.
    MapTileGrid& grid = GameFacade::Create<TerrainService>(TerrainSettings(), Node::Make("Map"), net).Grid();
    grid.FillWithLand({3, 3});
    // Tile (1, 2) spans x from 1 to 2 and z from 2 to 3, so of the points below only (1.5, 2.5) is
    // on the hill. The one at x = -0.5 is off the map and gets the height of flat ground.
    grid.TryGetTile(1, 2)->top.logicType = TopLogic::kHill;
    EXPECT_GT(TerrainService::GroundHeightAt({1.5f, 9, 2.5f}), 1);
    EXPECT_FLOAT_EQ(TerrainService::GroundHeightAt({2.5f, 9, 1.5f}), 0.01f);
    EXPECT_FLOAT_EQ(TerrainService::GroundHeightAt({-0.5f, 9, 2.5f}), 0.01f);
    // The service was created with net, so it is disposed of while net still exists.
    GameFacade::DisposeManagers();
}

TEST(TerrainService, NobodyPlaysOnAMapThatCannotBeRead) {
    MapWorld map;
    map.storage.Write("/Runtime/Init/Terrain.init", "no map at all, but somebody's work");
    Player player({.size = {30, 30}, .isStored = true});
    LogCapture log;
    player.Build();
    map.world.Frame();
    EXPECT_FALSE(player.isBuilt);
    EXPECT_FALSE(player.error.empty());
    // The text that could not be read is kept under another name, so a failed start does not cost
    // anybody their map.
    EXPECT_EQ(map.storage.Read("/Runtime/Init/Terrain.init.bad"), "no map at all, but somebody's work");
}

TEST(TerrainService, AnEditRebuildsItsChunkAlone) {
    MapWorld map;
    Player player({.size = {120, 120}});
    player.Build();
    map.world.Frame();
    player.terrain.Tick();
    int before = player.terrain.Chunks().CountRebuilds();
    // 120 x 120 tiles make 5 x 5 chunks of 24 tiles a side. Tile (36, 36) is in the middle of its
    // chunk, far from any neighbour that might need rebuilding too.
    EXPECT_EQ(before, 25);
    player.terrain.Grid().TryGetTile(36, 36)->top = {TopLogic::kTree, TopDisplay::kUndecided};
    player.terrain.ApplyEdits();
    player.terrain.Tick();
    // The second Tick shows that the chunk is not rebuilt again once it is up to date.
    player.terrain.Tick();
    EXPECT_EQ(player.terrain.Chunks().CountRebuilds(), before + 1);
}

TEST(TerrainService, GroundShowsWhereNobodyMayBuild) {
    MapWorld map;
    Player player({.size = {30, 30}});
    player.Build();
    map.world.Frame();
    TileInfo& tile = *player.terrain.Grid().TryGetTile(10, 10);
    auto tint = [&] {
        // The picture has a margin around the map, so tile 10 starts at (10 + kMargin) * kPerTile.
        // One more pixel leads inside the tile, off its edge.
        constexpr int kPixel = (10 + GroundMap::kMargin) * GroundMap::kPerTile + 1;
        return player.terrain.Chunks().Ground().Picture()->Pixels().At(kPixel, kPixel)[GroundMap::kBarren];
    };
    bool isForbidden = true;
    // The terrain asks for marks with this notice whenever the barren ground has moved. The
    // listener reads isForbidden at each call, so changing the variable changes the next answer.
    FarrowgateFacade::NOTIFY().AddListener(Notices::kMarkBarrenGround, &player.terrain,
                                           [&] { tile.inNoBuildZone = isForbidden; });
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kBarrenGroundMoved);
    // No Tick comes in between, so the picture must be up to date as soon as the broadcast
    // returns.
    EXPECT_EQ(tint(), 255);
    isForbidden = false;
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kBarrenGroundMoved);
    EXPECT_EQ(tint(), 0);
    EXPECT_FALSE(tile.inNoBuildZone);
}

TEST(TerrainService, BothWaysOfDrawingGiveTheSamePicture) {
    MapWorld map;
    Camera& camera = Node::Make("Main Camera").Add<Camera>();
    camera.GetNode().SetLocalEuler({50, 45, 0});
    // Steps back 40 units from the middle of the map against the view. The rotation has to be set
    // first, because Forward depends on it.
    camera.GetNode().SetPosition(Vec3(15, 0, 15) - camera.GetNode().Forward() * 40.0f);
    std::vector<Image> pictures;
    for (bool isInstanced : {true, false}) {
        // Both rounds start from the same seed, so that random choices do not make the pictures
        // differ.
        map.world.random.Seed(1);
        Player player({.look = {.isInstanced = isInstanced}, .size = {30, 30}});
        player.Build();
        map.world.Frame();
        player.Paint({4, 4}, BottomLogic::kLand, TopLogic::kHill);
        player.Paint({6, 5}, BottomLogic::kWater, TopLogic::kNothing);
        player.Paint({5, 6}, BottomLogic::kLand, TopLogic::kTree);
        player.terrain.Tick();
        std::optional<Image> picture = camera.TakePicture({160, 90});
        if (!picture) GTEST_SKIP() << "this machine can't draw";
        pictures.push_back(std::move(*picture));
        map.renderer.BeginFrame();
        // The first terrain must be gone before the second round, or the second picture would show
        // both.
        player.root->DestroyNow();
    }
    int different = 0;
    // Counts single values in the pictures, not whole pixels. A difference of up to 8 is let pass,
    // and fewer than 200 values may differ by more.
    for (size_t i = 0; i < pictures[0].pixels.size(); ++i)
        different += std::abs(pictures[0].pixels[i] - pictures[1].pixels[i]) > 8;
    EXPECT_LT(different, 200) << "of " << pictures[0].pixels.size();
}

TEST(TerrainService, PlantsGoAndComeBackWithTheSetting) {
    MapWorld map;
    Camera& camera = Node::Make("Main Camera").Add<Camera>();
    camera.GetNode().SetLocalEuler({90, 0, 0});
    camera.GetNode().SetPosition({15, 40, 15});
    Player player({.size = {30, 30}});
    player.Build();
    map.world.Frame();
    std::vector<Image> pictures;
    // The third picture must equal the first to the last value, so the plants have to come back
    // just as they were.
    for (float share : {1.0f, 0.0f, 1.0f}) {
        map.renderer.BeginFrame();
        player.terrain.Chunks().SetPlantShare(share);
        player.terrain.Tick();
        std::optional<Image> picture = camera.TakePicture({160, 90});
        if (!picture) GTEST_SKIP() << "this machine can't draw";
        pictures.push_back(std::move(*picture));
    }
    EXPECT_NE(pictures[0].pixels, pictures[1].pixels);
    EXPECT_EQ(pictures[0].pixels, pictures[2].pixels);
}

TEST(TerrainService, GuestsGetTheHostsMapAndItsEdits) {
    MapWorld map;
    Player host({.size = {30, 30}}), guest({.size = {30, 30}});
    host.net.StartHost();
    host.Build();
    map.world.Frame();
    host.Paint({3, 3}, BottomLogic::kWater, TopLogic::kNothing);

    guest.net.StartClient("127.0.0.1", host.net.OpenToOthers(47100).value());
    auto until = [&](auto isTrue) { return PlayUntil(map.world, {&host.net, &guest.net}, isTrue); };
    ASSERT_TRUE(until([&] { return guest.net.IsConnected(); }));
    guest.Build();
    int painted = 0;  // while the map is on its way
    ASSERT_TRUE(until([&] {
        // The host paints at each check, so edits fall into the time when the map is being sent.
        // The blocks run through the 10 x 10 of the map row by row: 23 gives block (3, 2), and 100
        // starts again at (0, 0).
        host.Paint({painted % 10, painted / 10 % 10}, BottomLogic::kLand, TopLogic::kHill);
        ++painted;
        return guest.isBuilt;
    })) << guest.error;
    // The last edits may still be on their way when the guest has finished building, so equality
    // is waited for and not expected at once.
    EXPECT_TRUE(until([&] { return guest.Tiles() == host.Tiles(); }));

    host.Paint({5, 5}, BottomLogic::kWater, TopLogic::kNothing);
    host.Paint({6, 5}, BottomLogic::kWater, TopLogic::kNothing);
    EXPECT_TRUE(until([&] { return guest.Tiles() == host.Tiles(); }));
}

TEST(TerrainService, AGuestDoesNotWaitForever) {
    MapWorld map;
    Player host, guest;
    host.net.StartHost();  // and has no map
    guest.net.StartClient("127.0.0.1", host.net.OpenToOthers(47200).value());
    ASSERT_TRUE(PlayUntil(map.world, {&host.net, &guest.net}, [&] { return guest.net.IsConnected(); }));
    guest.Build();
    for (int i = 0; i < 10; ++i) map.world.Frame();
    // After ten frames the guest must still be waiting, without an error.
    EXPECT_TRUE(guest.error.empty());
    // 650 frames of 0.05 are 32.5 seconds of game time, within which the guest has to give up and
    // report an error.
    for (int i = 0; i < 650; ++i) map.world.Frame(0.05f);
    EXPECT_FALSE(guest.isBuilt);
    EXPECT_FALSE(guest.error.empty());
}

}  // namespace
}  // namespace fg
