/*
 * Checks how factions relate to one another and how they are created, edited, saved, loaded and
 * removed. The fixture tests start a manager as a routine and run one frame before asking it
 * anything, with a shared world supplying storage. Saving goes through a broadcast notice, and a
 * second manager then reads what the first one wrote. The last test uses real buildings instead,
 * to see what becomes of members whose faction goes.
 */
#include "world/influence/InfluenceManager.h"

#include <gtest/gtest.h>

#include "core/scene/MapMode.h"
#include "engine/base/StringHash.h"
#include "engine/net/Peers.h"
#include "proto_game_core.pb.h"
#include "services/SavesWorld.h"
#include "ui/scene/SceneStartError.h"
#include "world/objects/ObjectsWorld.h"

namespace fg {
namespace {

struct InfluenceManagerTest : testing::Test {
    SavesWorld world;
    NetSession host;
    InfluenceManager influences{host};

    // The map mode is global, so the destructor sets it back to None for the tests that follow in
    // the same process.
    InfluenceManagerTest() { SetCurrentMapMode(MapMode::Defence); }
    ~InfluenceManagerTest() override { SetCurrentMapMode(MapMode::None); }

    // Start() is a coroutine; the frame after it lets the routine go on, and the tests expect the
    // factions to be there once this returns.
    void Start(InfluenceManager& manager) {
        StartRoutine(&manager, manager.Start());
        world.Frame();
    }
};

TEST_F(InfluenceManagerTest, AMapWithoutFactionsHasTwoThatFight) {
    Start(influences);
    ASSERT_EQ(influences.All().size(), 2u);
    EXPECT_EQ(influences.All()[0].DisplayName(), "Humans");
    EXPECT_TRUE(influences.IsHostile(InfluenceData::kGoodGuy, InfluenceData::kBadGuy));
    EXPECT_TRUE(influences.IsHostileByHash(2080031958, 640172908));
    EXPECT_TRUE(influences.IsAlly(InfluenceData::kGoodGuy, InfluenceData::kGoodGuy));
    // Being equal isn't enough to be allies: two empty ids are refused, though a real faction is
    // its own ally.
    EXPECT_FALSE(influences.IsAlly("", ""));
    EXPECT_FALSE(influences.IsHostileByHash(5, 5));

    LogCapture log;
    EXPECT_FALSE(influences.IsAlly("Nobody", InfluenceData::kGoodGuy));
    EXPECT_TRUE(log.Has("Error_17361: A:Nobody  B:Default_GoodGuy"));
}

TEST_F(InfluenceManagerTest, TheEditorsChangesAreSaved) {
    Start(influences);
    const std::string good = InfluenceData::kGoodGuy;
    ASSERT_TRUE(influences.CreateInfluence("Green"));
    EXPECT_FALSE(influences.IsAlly("Green", good) || influences.IsHostile(good, "Green"));
    // A new faction is neither ally nor enemy; one step of the cycle makes it an ally, and the
    // relation holds in both directions.
    influences.CycleRelation("Green", good);
    EXPECT_TRUE(influences.IsAlly("Green", good) && influences.IsAlly(good, "Green"));
    EXPECT_EQ(influences.ListInfluencesByRelation(good).size(), 2u);
    EXPECT_EQ(influences.GetCachedListByHash(StringHash(good)), (std::vector{StringHash(good), StringHash("Green")}));
    influences.Edit("Green")->customTagList = {"forest"};
    // With the bad side gone, good and Green are left. The count of 2 after loading also shows
    // that the default pair isn't put back into a saved map.
    influences.RemoveInfluence(InfluenceData::kBadGuy);

    FarrowgateFacade::NOTIFY().Broadcast(Notices::kSave);
    InfluenceManager again(host);
    Start(again);
    ASSERT_EQ(again.All().size(), 2u);
    EXPECT_TRUE(again.IsAlly(good, "Green"));
    EXPECT_EQ(again.FindByCustomTag("forest"), again.Find("Green"));
    // The search text isn't the "Humans" that DisplayName() gives, so matching isn't limited to
    // that name.
    EXPECT_EQ(again.ListMatching("人类"), std::vector{again.Find(good)});

    LogCapture log;
    EXPECT_FALSE(influences.CreateInfluence("Green")) << "exists";
    influences.RemoveInfluence(InfluenceData::kBadGuy);
    EXPECT_TRUE(log.Has("Error_35587"));
}

TEST_F(InfluenceManagerTest, ADamagedFileIsNoMapWithoutSides) {
    // Has to be written before Start(), which reads it. Text that is no valid save must still end
    // with both default sides.
    world.storage.Write(StoragePaths::kInitFolder + std::string("/Influence.init"), "no factions");
    LogCapture log;
    Start(influences);
    EXPECT_TRUE(influences.Find(InfluenceData::kGoodGuy) && influences.Find(InfluenceData::kBadGuy));
}

TEST_F(InfluenceManagerTest, AMapOfThousandsOfFactionsIsRefused) {
    Proto_Influence_SaveData map;
    for (int i = 0; i < 5000; ++i) map.add_influencelist()->set_id(std::to_string(i));
    world.storage.Write(StoragePaths::kInitFolder + std::string("/Influence.init"), map.SerializeAsString());
    bool isRefused = false;
    // References come in as parameters, not captures: a coroutine's frame keeps its parameters,
    // while the lambda object with its captures dies at the end of this statement.
    StartRoutine(&influences, [](InfluenceManager& manager, bool& refused) -> Routine<> {
        try {
            co_await manager.Start();
        } catch (const SceneStartError&) {
            refused = true;
        }
    }(influences, isRefused));
    world.Frame();
    EXPECT_TRUE(isRefused);
}

TEST(InfluenceMembers, GoWithTheirFactionOrToAnother) {
    ObjectsWorld world;
    ObjectsPeer host;
    host.net.StartHost();
    InfluenceManager influences(host.net);
    // This manager is never started, so it has no default pair: three factions, less Green and
    // Blue, leave one.
    for (const char* id : {"Green", "Blue", "Red"}) influences.CreateInfluence(id);
    ASSERT_TRUE(host.Spawn("House_Lv1", {5, 5}, "Green") && host.Spawn("House_Lv1", {12, 12}, "Blue"));
    influences.RemoveInfluenceSwitchMembers("Green", "Red", host.objects);
    influences.RemoveInfluenceDisposeMembers("Blue", host.objects);
    EXPECT_EQ(influences.All().size(), 1u);
    EXPECT_EQ(host.At({5, 5})->Container().ShiLi_String(), "Red");
    EXPECT_FALSE(host.At({12, 12}));
}

}  // namespace
}  // namespace fg
