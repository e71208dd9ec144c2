/*
 * Follows scene objects through their lives: spawning and refusal, ticking, building, saving,
 * removal and reuse, and their copies on guests. Tests create an ObjectsWorld and then a peer that
 * starts as host, spawn through its facade and look at the result, letting frames pass where time
 * matters. The Diary on houses is a small component with a count that is ticked, saved and
 * restored, which makes a lost, doubled or leftover state visible.
 */
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/model/ModelView.h"
#include "engine/objects/ComponentType.h"
#include "input/Mono_GameInput_ScreenTap_Agent.h"
#include "play/session/ShareBBInitFile.h"
#include "proto_game_core.pb.h"
#include "proto_lua_core.pb.h"
#include "support/PlayUntil.h"
#include "world/objects/OSOPropertyWatch.h"
#include "world/objects/ObjectsWorld.h"
#include "world/objects/components/OSO_CP_BuildState.h"
#include "world/objects/containers/Mono_OSO_Container_Build.h"
#include "world/terrain/PathfindingSetup.h"

namespace fg {
namespace {

/// Counts its days, and keeps the count.
class Diary final : public OSOComponent {
  public:
    int days = 0;
    // Seconds between ticks; tests change it while the component runs.
    float dayLength = 1;
    bool isTornOutOnDayThree = false;

    void OnBegin(const OSOInitContext& context) override {
        // Saved text is there for an object that comes from a save; a new one keeps its 0. The key
        // must be the one that SaveKey() gives.
        if (const std::string* saved = context.SavedData("diary")) days = std::stoi(*saved);
    }
    float TickInterval() const override { return dayLength; }
    void OnTick() override {
        ++days;
        // Removes its own host in the middle of a tick, which whoever calls the ticks has to
        // survive.
        if (isTornOutOnDayThree && days == 3) Services().facade.Remove(Host());
    }
    std::string SaveKey() const override { return "diary"; }
    std::string SaveData() const override { return std::to_string(days); }
};

}  // namespace

/// All levels of the house keep a diary, just because this class has their name.
class Mono_OSO_House final : public Mono_OSO_Container_Build {
    void Install(OSOHost& host) override {
        // The base goes first, so the diary joins what buildings have anyway, such as the build
        // state that tests ask for.
        Mono_OSO_Container_Build::Install(host);
        host.AddComponent<Diary>();
    }
};
REGISTER_COMPONENT(Mono_OSO_House);

namespace {

// As text, records can be compared in one go, and a failure shows which field differs. The order
// of the hosts counts too.
std::vector<std::string> Records(const OSOServices& objects) {
    std::vector<std::string> records;
    for (const OSOHost* host : objects.hosts.All()) records.push_back(host->CreateSaveRecord().ShortDebugString());
    return records;
}

TEST(SceneObjects, AreSavedWithAllThatTheyAre) {
    ObjectsWorld map;
    std::vector<std::string> before;
    {
        // Lives in a scope of its own, so that the first game is gone before the second one loads.
        ObjectsPeer player;
        player.net.StartHost();
        ShareBBInitFile properties(player.properties);
        properties.Init();
        StartRoutine(&player.terrain, player.objects.LoadSaved());
        OSOHost* house = player.objects.facade.SpawnOnServer(
            {.position = {5.5f, 0, 5.5f},
             .rotationY = 270,
             .metaID = "House_Lv1",
             .instanceID = "Town hall",
             .shili = "Default_GoodGuy",
             .ext = {.isHaveData = true, .luaCustomTag = "old", .csharpCustomTag = "first"}});
        ASSERT_TRUE(house);
        house->TryGetComponent<Diary>()->days = 12;
        // Half built: the value 5'000 must come back below as a progress of 0.5.
        house->OwnProperties().GetOrCreate<ShareBB_Int>("GM_Property_BuildState").SetValue(5'000);
        ASSERT_TRUE(player.Spawn("Goblin_Skinny", {9, 9}, "Default_BadGuy"));
        before = Records(player.objects);
        FarrowgateFacade::NOTIFY().Broadcast(Notices::kSave);
        // Drops the first game's listeners, so that they don't hear what the second one
        // broadcasts.
        FarrowgateFacade::CleanAllNotify();
    }
    ObjectsPeer player;
    player.net.StartHost();
    ShareBBInitFile properties(player.properties);
    properties.Init();
    StartRoutine(&player.terrain, player.objects.LoadSaved());
    EXPECT_EQ(Records(player.objects), before);
    const OSOHost* house = player.objects.hosts.FindHostByInstanceID("Town hall");
    ASSERT_TRUE(house);
    EXPECT_EQ(house->TryGetComponent<Diary>()->days, 12);
    EXPECT_EQ(house->TryGetComponent<OSO_CP_BuildState>()->GetProgress01(), 0.5f);
    // House and goblin had 1 and 2. The next number is 3, so the counter goes on after loading and
    // doesn't start anew.
    EXPECT_EQ(player.Spawn("House_Lv1", {20, 20})->Container().UniqueID(), 3u) << "ids are never used again";
}

TEST(SceneObjects, ExistForEverythingInTheTables) {
    ObjectsWorld map;
    ObjectsPeer player;
    player.net.StartHost();
    // From here on objects are spawned into a game that has begun.
    player.objects.hosts.BroadcastGameStarted();
    // Captured after the setup, so that the final check for an empty log is about spawning and
    // removing alone.
    LogCapture log;
    int created = 0;
    for (const MetaRecord* record : map.tables.Records()) {
        // The tables also hold records that describe no object; these are passed over.
        if (!dynamic_cast<const IOSOTypeMeta*>(record)) continue;
        OSOHost* host = player.Spawn(record->MetaID(), {15, 15});
        ASSERT_TRUE(host) << record->MetaID();
        // Clears the tile before the next one is spawned at the same place.
        player.objects.facade.Remove(*host);
        ++created;
    }
    // Keeps the test from passing when the tables are empty or hardly read.
    EXPECT_GT(created, 150);
    EXPECT_TRUE(player.objects.hosts.All().empty());
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
}

TEST(SceneObjects, StandOnlyWhereThereIsRoom) {
    ObjectsWorld map;
    ObjectsPeer player;
    player.net.StartHost();
    const OSOHost* house = player.Spawn("House_Lv1", {10, 10});
    ASSERT_TRUE(house);
    for (IVec2 tile : {IVec2(10, 10), IVec2(11, 11)}) EXPECT_EQ(player.At(tile), house) << "two tiles wide";
    EXPECT_EQ(player.At({12, 10}), nullptr);

    LogCapture log;
    // Each entry fails for one reason. A house at 9.5 covers tiles 9 and 10 and meets the one at
    // (10, 10); at 29.5 it would need tile 30, but the last is 29. NaN and -1e30 can't become a
    // tile index, so they have to be caught before they are turned into one.
    const struct {
        const char* why;
        OSOCreateBatchRecord what;
    } refused[] = {
        {"there is the house", {.position = {9.5f, 0, 9.5f}, .metaID = "House_Lv1"}},
        {"half of it is off the map", {.position = {29.5f, 0, 5.5f}, .metaID = "House_Lv1"}},
        {"nobody knows such a thing", {.position = {5.5f, 0, 5.5f}, .metaID = "House_Lv99"}},
        {"nowhere", {.position = {std::numeric_limits<float>::quiet_NaN(), 0, 5}, .metaID = "House_Lv1"}},
        {"farther away than anybody can count", {.position = {5, 0, -1e30f}, .metaID = "Goblin_Skinny"}},
        {"nobody pays yet", {.createType = OSOFacade::kPaid, .position = {5.5f, 0, 5.5f}, .metaID = "House_Lv1"}}};
    for (const auto& [why, what] : refused) EXPECT_FALSE(player.objects.facade.SpawnOnServer(what)) << why;
    // Refusals must leave nothing half made: the first house is still alone.
    EXPECT_EQ(player.objects.hosts.All().size(), 1u);
}

TEST(SceneObjects, HaveNumbersOfTheirOwnEvenWhenAllWereUsed) {
    ObjectsWorld map;
    ObjectsPeer player;
    player.net.StartHost();
    const OSOHost* first = player.Spawn("House_Lv1", {5, 5});
    // The next step wraps to 0, which stands for nobody, and 1 belongs to the first house, so the
    // new one has to get 2.
    player.objects.facade.uniqueIDCounter = std::numeric_limits<uint32_t>::max();  // as a map may say it
    const OSOHost* next = player.Spawn("House_Lv1", {15, 15});
    ASSERT_TRUE(first && next);
    EXPECT_EQ(player.objects.hosts.GetHost(1), first);
    EXPECT_EQ(next->Container().UniqueID(), 2u) << "0 is nobody";
}

TEST(SceneObjects, WalkersGoAroundBuildings) {
    ObjectsWorld map;
    ObjectsPeer player;
    player.net.StartHost();
    StartRoutine(&player.terrain, PathfindingSetup::Run(player.terrain.Grid()));
    // The setup is a routine; the first question about the ground has to wait until it has run.
    map.Pass(0.5f);
    // Building and removing change the ground in the background, so this updates until no rebuild
    // is left. Asking earlier could give the answer from before the change.
    const auto isWalkable = [&](IVec2 tile) {
        map.navigation.Update(0.2f, 0.2f);  // sends the cuts to the workers
        while (map.navigation.IsRebuilding()) map.navigation.Update(0.2f, 0.2f);
        return map.navigation.IsWalkable(FGCommonUtil::CellCentre(tile), PathfindingSetup::kGround);
    };
    OSOHost* wall = player.Spawn("Wall_Lv1", {10, 10});
    // A trap and a portal stand on the ground like the wall does, but mustn't close it to walkers.
    ASSERT_TRUE(wall && player.Spawn("Trap_Mine_Lv1", {15, 15}) && player.Spawn("Goblin_Portal", {20, 20}));
    ASSERT_TRUE(player.Spawn("Env_TDHill_2", {25, 10}));
    EXPECT_FALSE(isWalkable({10, 10}));
    EXPECT_FALSE(isWalkable({25, 10})) << "a hill is in everybody's way";
    EXPECT_TRUE(isWalkable({15, 15}));
    EXPECT_TRUE(isWalkable({20, 20})) << "they come out of it";
    // Taking the wall away has to give its tile back.
    player.objects.facade.Remove(*wall);
    EXPECT_TRUE(isWalkable({10, 10}));
}

TEST(SceneObjects, LeaveNothingBehindForTheirNextLife) {
    ObjectsWorld map;
    ObjectsPeer player;
    player.net.StartHost();
    OSOHost* house = player.objects.facade.SpawnOnServer(
        {.position = {5.5f, 0, 5.5f}, .metaID = "House_Lv1", .instanceID = "A", .ext = {.luaCustomTag = "old"}});
    ASSERT_TRUE(house);
    // From here to the property table, the house gets traces that a next life could wrongly
    // inherit: a count, a tag and a table under its instance id.
    house->TryGetComponent<Diary>()->days = 7;
    player.properties.instanceTables.GetOrCreate("A").GetOrCreate<ShareBB_Int>("Rooms").SetValue(3);
    // The bare address is kept for comparing, to recognise the same node when the pool hands it
    // out again.
    const Node* node = &house->Root();
    // A Ref must be empty after the removal and stay so when the same object comes back to life:
    // it meant the old house.
    const Ref<OSOHost> known = house;

    map.flow.isSwitching = true;  // the gate is closing, and the game goes on behind it
    player.objects.facade.Remove(*house);
    map.flow.isSwitching = false;
    EXPECT_FALSE(known);
    EXPECT_FALSE(player.At({5, 5}));
    EXPECT_FALSE(player.objects.hosts.GetHost(1));
    // The table belongs to the instance; left behind, its values would go to the next object
    // called "A".
    EXPECT_FALSE(player.properties.instanceTables.Contains("A"));

    OSOHost* next = player.Spawn("House_Lv1", {15, 15});
    ASSERT_TRUE(next);
    ASSERT_EQ(&next->Root(), node) << "the pool gave the same one again";
    EXPECT_FALSE(known);
    EXPECT_EQ(next->Container().Lua_CustomTag(), "");
    EXPECT_EQ(next->TryGetComponent<Diary>()->days, 0);
}

TEST(SceneObjects, ComponentsHaveTheirTimeWhileTheGameRuns) {
    ObjectsWorld map;
    ObjectsPeer player;
    player.net.StartHost();
    OSOHost* house = player.Spawn("House_Lv1", {5, 5});
    ASSERT_TRUE(house);
    const auto days = [&] { return house->TryGetComponent<Diary>()->days; };
    // Twelve frames of a quarter second, which would be three days if ticks ran before the game
    // starts.
    map.Pass(3, 0.25f);
    EXPECT_EQ(days(), 0) << "the game hasn't begun";
    player.objects.hosts.BroadcastGameStarted();
    map.Pass(10);
    EXPECT_NEAR(days(), 10, 1);
    // Days are now shorter than frames: 5 seconds make 50 days in 20 frames, so a frame has to
    // tick two or three times.
    house->TryGetComponent<Diary>()->dayLength = 0.1f;
    map.Pass(5, 0.25f);
    EXPECT_NEAR(days(), 10 + 50, 12) << "frames that are longer than a day lose none";

    const Ref<OSOHost> shortLived = player.Spawn("House_Lv1", {15, 15});
    shortLived->TryGetComponent<Diary>()->isTornOutOnDayThree = true;
    // The house's first diary is long past day three, so a second one that starts at 0 does the
    // removing. This host has two diaries ticking when it goes, the other has one.
    house->AddComponent<Diary>().isTornOutOnDayThree = true;
    // Both diaries reach day three after about 3 seconds.
    map.Pass(5);
    EXPECT_TRUE(player.objects.hosts.All().empty()) << "they removed themselves";
}

TEST(SceneObjects, BuildingsTakeTheirTime) {
    ObjectsWorld map;
    ObjectsPeer player;
    player.net.StartHost();
    player.objects.hosts.BroadcastGameStarted();
    int finished = 0;
    // The terrain merely serves as the owner under which the listener is registered.
    FarrowgateFacade::NOTIFY().AddListener(Notices::kBuilt, &player.terrain, [&](OSOHost*) { ++finished; });

    OSOHost* house = player.Spawn("House_Lv1", {5, 5});
    ASSERT_TRUE(house);
    const auto* state = house->TryGetComponent<OSO_CP_BuildState>();
    const Node& head = *house->Root().Find("TopPH");
    // 2 of the 4 seconds that ObjectsPeer sets for buildings. The tolerance leaves room for whole
    // frames.
    map.Pass(ObjectsPeer::kBuildTime / 2.0f);
    EXPECT_NEAR(state->GetProgress01(), 0.5f, 0.06f);
    EXPECT_EQ(head.Children().size(), 1u) << "a bar tells how far it is";
    // The extra 0.2 seconds carry it past the end. The notice and the sound must come once, and
    // the bar must be gone.
    map.Pass(ObjectsPeer::kBuildTime / 2.0f + 0.2f);
    EXPECT_FALSE(state->IsUnderConstruction());
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(map.soundManager.CountPlaying("Audio_Building_Finish"), 1);
    EXPECT_TRUE(head.Children().empty());

    // A record that says nothing about a build state: an object that is part of a map counts as
    // finished.
    Proto_OSO_SaveData_EachObject old;
    old.set_metaid("House_Lv1");
    old.set_posx(20);
    old.set_posz(20);
    house = player.objects.facade.CreateFromSave(old, OSOInitMode::GamePlay_First_LoadEGM);
    EXPECT_FALSE(house->TryGetComponent<OSO_CP_BuildState>()->IsUnderConstruction()) << "it came with its map";
}

TEST(SceneObjects, WallsJoin) {
    ObjectsWorld map;
    ObjectsPeer player;
    player.net.StartHost();
    // Model name and turn in one text, so that a check covers both.
    const auto look = [](const OSOHost* wall) {
        const ModelView* view = wall->Root().Find("Model")->Get<ModelView>();
        return fmt::format("{} {}", view->Model(), view->GetNode().Yaw());
    };
    OSOHost* left = player.Spawn("Wall_Lv1", {5, 5});
    OSOHost* middle = player.Spawn("Wall_Lv1", {6, 5});
    // The three make an L: the middle one has neighbours on its left and above, the others one
    // each.
    OSOHost* above = player.Spawn("Wall_Lv1", {6, 6});
    ASSERT_TRUE(left && middle && above);
    EXPECT_EQ(look(left), "Wall_Lv1_2 180");
    EXPECT_EQ(look(middle), "Wall_Lv1_5 0");
    EXPECT_EQ(look(above), "Wall_Lv1_2 270");
    player.objects.facade.Remove(*middle);
    // The wall at (6, 6) touches this one by a corner at most, so it now stands alone and loses
    // its turn as well.
    EXPECT_EQ(look(left), "Wall_Lv1_1 0");
}

TEST(SceneObjects, WavesComeAFewAtATime) {
    ObjectsWorld map;
    Proto_Lua_Team_EachGroup group;
    // 14 and 11 are the units that can come, 25 in all. The unknown name is logged and skipped,
    // and a count of -1 adds nobody.
    const struct {
        const char* metaID;
        int count;
    } units[] = {{"Goblin_Skinny", 14}, {"Goblin_Nobody", 5}, {"Goblin_Big", 11}, {"Goblin_Pig", -1}};
    for (const auto& [metaID, count] : units) {
        auto& unit = *group.add_unitlist();
        unit.set_metaid(metaID);
        unit.set_num(count);
    }
    const auto count = [](const ObjectsPeer& player) { return player.objects.hosts.All().size(); };
    {
        ObjectsPeer player;
        player.net.StartHost();
        player.objects.batches.Start();
        LogCapture log;
        player.objects.batches.EnqueueTeam(group, {.from = {15, 0, 15}, .influenceID = "Default_BadGuy"});
        EXPECT_TRUE(log.Has("Goblin_Nobody"));
        map.world.Frame();
        // A batch is ten a frame, which leaves 15 waiting when the game is saved.
        ASSERT_EQ(count(player), 10u);
        for (const OSOHost* host : player.objects.hosts.All()) {
            // Units are spread around the point but stay within half a tile of it on both axes.
            const Vec3 away = glm::abs(host->Root().Position() - Vec3(15, 0, 15));
            EXPECT_LE(std::max(away.x, away.z), 0.5f);
        }
        FarrowgateFacade::NOTIFY().Broadcast(Notices::kSave);
        FarrowgateFacade::CleanAllNotify();
    }
    ObjectsPeer player;
    player.net.StartHost();
    player.objects.batches.Start();
    // The saved objects aren't loaded here, so these are the 15 that still waited: ten in the
    // first frame, five in the second, then no more.
    for (size_t expected : {10, 15, 15}) {
        map.world.Frame();
        EXPECT_EQ(count(player), expected) << "who was still to come";
    }
}

TEST(SceneObjects, ComeInAnyNumberThatDevicesCanMoveBesideThoseOfTheMap) {
    ObjectsWorld map;
    ObjectsPeer player;
    player.net.StartHost();
    // Fills the limit exactly, so the next spawn is the first one too many. Goblins may share a
    // tile, so room isn't what refuses it.
    for (size_t i = 0; i < OSOCreateBatchQueue::kMostUnits; ++i) player.Spawn("Goblin_Skinny", {5, 5});
    EXPECT_FALSE(player.Spawn("Goblin_Skinny", {5, 5}));
    // Starting the queue counts those already there as part of the map, so the limit applies to
    // newcomers from here on.
    player.objects.batches.Start();
    EXPECT_TRUE(player.Spawn("Goblin_Skinny", {5, 5})) << "now they are the map's own";
}

TEST(SceneObjects, TellChangesOfTheirProperties) {
    ObjectsWorld map;
    ObjectsPeer player;
    player.net.StartHost();
    OSOHost* house = player.Spawn("House_Lv1", {5, 5});
    OSOHost* other = player.Spawn("House_Lv1", {10, 10});
    ASSERT_TRUE(house && other);
    int told = 0;
    // Watches "Rooms" for one house, whichever table the value comes from. With no table holding
    // it the answer is empty, not 0.
    OSOPropertyWatch rooms(*house, "Rooms", {&player.terrain, [&] { ++told; }});
    EXPECT_EQ(rooms.Get<int>(), std::nullopt);

    const auto set = [&](FGBlackboardRegistry& tables, const std::string& table, int value) {
        tables.GetOrCreate(table).GetOrCreate<ShareBB_Int>("Rooms").SetValue(value);
    };
    set(player.properties.metaTables, "House_Lv1", 3);
    // The table of the meta id speaks for all houses of that kind and serves as the fallback.
    EXPECT_EQ(rooms.Get<int>(), 3);
    set(player.properties.instanceTables, house->Container().OSO_InstanceID(), 4);
    // The instance's own value wins over the 3 of its kind.
    EXPECT_EQ(rooms.Get<int>(), 4);
    EXPECT_EQ(told, 2);
    set(player.properties.instanceTables, other->Container().OSO_InstanceID(), 5);
    EXPECT_EQ(told, 2) << "that is another house";
    // Taking away the instance's table counts as a change as well: the watch is told and the 3
    // shows again.
    player.properties.instanceTables.Remove(house->Container().OSO_InstanceID());
    EXPECT_EQ(told, 3);
    EXPECT_EQ(rooms.Get<int>(), 3);
}

TEST(SceneObjects, ATapOnAFoundationIsMeantForItsTower) {
    ObjectsWorld map;
    ObjectsPeer player;
    player.net.StartHost();
    OSOHost* foundation = player.Spawn("TD_TowerFoundation", {10, 10});
    ASSERT_TRUE(foundation);
    const OSOHost* selected = nullptr;
    FarrowgateFacade::NOTIFY().AddListener(Notices::kSelected, &player.terrain,
                                           [&](OSOHost* host) { selected = host; });
    // Taps the foundation each time, even when a tower stands on it; who gets selected is what the
    // test is about.
    const auto tap = [&] { foundation->Root().Get<Mono_GameInput_ScreenTap_Agent>()->OnTapPerformed(); };
    tap();
    EXPECT_EQ(selected, foundation);
    const OSOHost* tower = player.Spawn("Tower_Archer_Lv1", {10, 10});
    ASSERT_TRUE(tower) << "a foundation leaves room for it";
    tap();
    EXPECT_EQ(selected, tower);
    // Cleared first, so that a selection made by the next tap would show.
    selected = nullptr;
    // With the tower's agent switched off the tap is lost; it must not fall back to the foundation
    // underneath.
    tower->Root().Get<Mono_GameInput_ScreenTap_Agent>()->SetEnabled(false);
    tap();
    EXPECT_EQ(selected, nullptr) << "a friend's";
}

TEST(SceneObjects, GuestsSeeWhatTheHostHas) {
    ObjectsWorld map;
    ObjectsPeer guest, host;
    host.net.StartHost();
    // Spawned before the guest joins, so it has to arrive with the state of the map; the portal
    // further down comes while the guest is there.
    OSOHost* old = host.Spawn("House_Lv1", {5, 5});
    ASSERT_TRUE(old);

    guest.net.StartClient("127.0.0.1", host.net.OpenToOthers(47300).value());
    const auto until = [&](auto isTrue) { return PlayUntil(map.world, {&host.net, &guest.net}, isTrue); };
    ASSERT_TRUE(until([&] { return guest.net.IsConnected(); }));
    // Follows the connection: the test waits for copies of the host's objects after the guest has
    // said it is ready.
    guest.net.SetReady();
    ASSERT_TRUE(until([&] { return guest.objects.hosts.GetHost(1); }));
    EXPECT_TRUE(host.Spawn("Goblin_Portal", {15, 15}, "Default_BadGuy"));
    ASSERT_TRUE(until([&] { return guest.objects.hosts.GetHost(2); }));
    // Same records in the same order: number, place, faction and whatever else is saved have all
    // travelled.
    EXPECT_EQ(Records(guest.objects), Records(host.objects));
    // The guest's own terrain has to know the copy as well, or its tile would seem free.
    EXPECT_EQ(guest.At({5, 5}), guest.objects.hosts.GetHost(1));
    EXPECT_FALSE(guest.objects.hosts.GetHost(1)->Container().IsMasterClient());

    // Changed on the host alone; the guest's copy has to follow, which takes some frames.
    old->Container().ServerOnly_SwitchInfluence("Default_BadGuy");
    EXPECT_TRUE(until([&] { return guest.At({5, 5})->Container().ShiLi_String() == "Default_BadGuy"; }));
    host.objects.facade.Remove(*old);
    // The removal must free the guest's tile too, and not just take the copy out of its list.
    EXPECT_TRUE(until([&] { return !guest.At({5, 5}); }));
    EXPECT_FALSE(guest.objects.hosts.GetHost(1));
}

}  // namespace
}  // namespace fg
