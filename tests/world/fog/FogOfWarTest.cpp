/*
 * Checks what a side can see and what follows from it: which objects are shown, which goblins
 * rest, and what a save keeps. Units, finished buildings and named map eyes light the tiles around
 * them. A tile is Black until it is first seen, InView while somebody sees it and Gray afterwards.
 * The tests place these sources, let a few frames pass, and ask for tiles or for objects being
 * shown.
 */
#include "data/meta/objects/Properties.h"
#include "net/NetMessageRouter.h"
#include "world/combat/TargetQuery.h"
#include "world/fog/FogOfWarManager.h"
#include "world/objects/PlayedScene.h"
#include "world/units/DarkAgentSystem.h"

namespace fg {
namespace {

constexpr const char *kHumans = InfluenceData::kGoodGuy, *kGoblins = InfluenceData::kBadGuy;

/// Humans, whose player sits at this device, and goblins, on 60 x 60 tiles.
struct FogOfWar : PlayedScene {
    FogOfWar() {
        terrain.Grid().FillWithLand({60, 60});
        // The land, the router and the players are in place before the fog is made, and the start
        // is announced only when both systems exist.
        GameFacade::Create<NetMessageRouter>(net);
        sides.SetPlayers(kHumans, {StringHash(std::string_view(kHumans))});
        fog = &GameFacade::Create<FogOfWarManager>();
        dark = &GameFacade::Create<DarkAgentSystem>();
        objects.hosts.BroadcastGameStarted();
    }

    // The fog and the darkness are ticked by hand after each frame of the world, so they see where
    // things are in that same frame.
    void Pass(float seconds, float frame = 0.05f) {
        for (float past = 0; past < seconds; past += frame) {
            map.world.Frame(frame);
            fog->Tick();
            dark->Tick();
        }
    }
    FowStatus At(IVec2 tile) const { return FogOfWarManager::GetTileVisibility(sides.SelfSide(), tile); }

    // Bound while the members are being built, so PlayedScene must have made the manager by then.
    InfluenceManager& sides = *GameFacade::Find<InfluenceManager>();
    FogOfWarManager* fog;
    DarkAgentSystem* dark;
};

TEST_F(FogOfWar, LightGoesWithWhoeverGaveIt) {
    using enum FowStatus;
    // Both soldiers see tile 11, 10 between them, so it must stay lit until neither of them gives
    // light.
    OSOHost* first = Spawn("Infentry_Lv1", {10, 10}, kHumans);
    OSOHost* second = Spawn("Infentry_Lv1", {12, 10}, kHumans);
    Pass(0.3f);
    EXPECT_EQ(At({11, 10}), InView);
    EXPECT_EQ(At({40, 40}), Black);

    first->RequestDead(DeadReason::Beaten);
    Pass(0.3f);
    EXPECT_EQ(At({11, 10}), InView) << "the other one is still there";
    second->Container().ServerOnly_SwitchInfluence(kGoblins);
    Pass(0.3f);
    EXPECT_EQ(At({11, 10}), Gray) << "and now he sees for the others";

    // With the clock stopped, eyes must still appear, move and go.
    map.world.clock.SetTimeScale(0);
    fog->AddMapEye("eye", kHumans, {40, 40}, 3);
    Pass(0.1f);
    // The range includes its edge: 40 + 3 = 43.
    EXPECT_EQ(At({43, 40}), InView) << "while the game stands still";
    // The same name moves the eye and doesn't add a second one. From x 30 with range 1 it reaches
    // only 31, so 43 falls back to Gray.
    fog->AddMapEye("eye", kHumans, {30, 40}, 1);
    Pass(0.1f);
    EXPECT_EQ(At({43, 40}), Gray) << "it has moved";
    fog->RemoveMapEye("eye");
    Pass(0.1f);
    // What has once been seen doesn't turn Black again.
    EXPECT_EQ(At({30, 40}), Gray);
}

TEST_F(FogOfWar, AnEyeOfAllPlayersSeesForEachSide) {
    // Makes both sides players, so one eye has to light the tile for two sides separately.
    sides.SetPlayers(kHumans, {StringHash(std::string_view(kHumans)), StringHash(std::string_view(kGoblins))});
    fog->AddMapEye("eye", InfluenceData::kPlayers, {40, 40}, 3);
    Pass(0.3f);
    for (const char* side : {kHumans, kGoblins})
        EXPECT_EQ(FogOfWarManager::GetTileVisibility(sides.SideOf(std::string_view(side)), {40, 40}), FowStatus::InView)
            << side;
}

TEST_F(FogOfWar, NewBuildingsSeeWhenTheyAreFinishedAndImprovedOnesAllTheTime) {
    // A new house of the first level starts as a building site and gives no light yet, while the
    // second level sees at once.
    Spawn("House_Lv1", {10, 40}, kHumans);
    Spawn("House_Lv2", {40, 10}, kHumans);
    Pass(0.3f);
    EXPECT_EQ(At({10, 40}), FowStatus::Black);
    EXPECT_EQ(At({40, 10}), FowStatus::InView);
    // Long enough to finish the house, in coarser frames to save work: 300 instead of 1,200.
    Pass(60, 0.2f);
    EXPECT_EQ(At({10, 40}), FowStatus::InView);
}

TEST_F(FogOfWar, IsGoneForWhomAMapLetsSeeWithoutEnd) {
    // Far more than an int can hold, so the range must be limited before it is counted in tiles.
    // The last corner of the map, 59, 59, must be lit as well.
    properties.instanceTables.GetOrCreate("Seer").GetOrCreate(Properties::kFowRange).SetValue(1e30f);
    ASSERT_TRUE(objects.facade.SpawnOnServer(
        {.position = {10.5f, 0, 10.5f}, .metaID = "Infentry_Lv1", .instanceID = "Seer", .shili = kHumans}));
    Pass(0.3f);
    EXPECT_EQ(At({59, 59}), FowStatus::InView);
}

TEST_F(FogOfWar, HidesWhatNobodySeesNow) {
    OSOHost* goblin = Spawn("Goblin_Skinny", {40, 40}, kGoblins);
    OSOHost* totem = Spawn("Goblin_Totem", {44, 40}, kGoblins);
    OSOHost* house = Spawn("House_Lv1", {50, 10}, kHumans);
    OSOHost* raft = Spawn("Env_WaterPanel_Hook", {20, 40}, kGoblins);
    // Asked before any frame has passed, so the goblin must be hidden from the spawn on.
    EXPECT_FALSE(goblin->IsShown()) << "not even for a moment";
    Pass(0.3f);
    // Looks straight down from 9 above the goblin.
    const Ray tap{goblin->Root().Position() + Vec3(0, 9, 0), {0, -1, 0}};
    const TargetFilter foes{.side = GameFacade::Find<InfluenceManager>()->SideOf(std::string_view(kHumans))};
    EXPECT_FALSE(TargetQuery::UnderRay(tap, foes)) << "who taps there means the ground";
    EXPECT_FALSE(totem->IsShown());
    EXPECT_TRUE(house->IsShown()) << "it is one's own";

    // A range of 6 covers the goblin in the middle, the totem 4 tiles away and the raft's new
    // place.
    fog->AddMapEye("eye", kHumans, {40, 40}, 6);
    // Moved from tile 20, 40, so being shown must follow where it is now, not where it was
    // spawned.
    raft->Root().SetPosition({38.5f, 0, 40.5f});
    Pass(0.3f);
    EXPECT_TRUE(goblin->IsShown() && totem->IsShown());
    EXPECT_TRUE(raft->IsShown()) << "it has drifted here out of the clouds";
    EXPECT_EQ(TargetQuery::UnderRay(tap, foes), goblin->Target());
    OSOHost* soldier = Spawn("Infentry_Lv1", {41, 40}, kHumans);
    // Raised by 3, the soldier is met first by a ray that comes from 9 above. The friend blocks it
    // and isn't skipped in favour of the foe behind.
    soldier->Root().SetPosition(goblin->Root().Position() + Vec3(0, 3, 0));
    EXPECT_FALSE(TargetQuery::UnderRay(tap, foes)) << "a friend stands before it";
    // He has to go before the eye does, since his own sight would keep the goblin shown.
    objects.facade.Remove(*soldier);
    fog->RemoveMapEye("eye");
    Pass(0.3f);
    EXPECT_FALSE(goblin->IsShown() || totem->IsShown() || raft->IsShown());
}

TEST_F(FogOfWar, IdleGoblinsRestUntilSomebodyComes) {
    const Ref<OSOHost> goblin = Spawn("Goblin_Skinny", {40, 40}, kGoblins);
    goblin->TryGetComponent<OSO_CP_Blood>()->ChangeBlood(-1, BloodChangeReason::Beaten);
    const int wounded = LifeOf(*goblin);
    Pass(5);
    ASSERT_TRUE(goblin->IsResting());
    // Resting doesn't take him off the list of hosts: he is still found by his number.
    EXPECT_TRUE(goblin == objects.hosts.GetHost(goblin->Container().UniqueID())) << "a wave isn't over while he rests";

    const Ref<OSOHost> soldier = Spawn("Infentry_Lv1", {39, 40}, kHumans);
    Pass(1);
    EXPECT_FALSE(goblin->IsResting());
    Pass(10);
    // He may be dead and gone by now, so the Ref is asked before his life is.
    EXPECT_TRUE(!goblin || LifeOf(*goblin) < wounded) << "they fight";
}

TEST_F(FogOfWar, KeepsNoGraveStoneFromCallingTheDead) {
    // No human is near, so the stone stands unseen all the time and must do its work nevertheless.
    const Ref<OSOHost> stone = Spawn("Special_GraveStone", {40, 40}, kGoblins);
    const auto countUndead = [this] {
        // The dead can stay listed until they are cleared away, so they are left out of the count.
        return std::ranges::count_if(objects.hosts.All(), [](const OSOHost* host) {
            return !host->IsDead() && host->Container().Quick_OSO_Type().unitInfo.isUndead;
        });
    };
    Pass(9);
    EXPECT_GE(countUndead(), 8);
    Pass(2);
    EXPECT_TRUE(!stone || stone->IsDead()) << "its time is over";
    Pass(12);
    EXPECT_EQ(countUndead(), 0) << "so is theirs";
}

TEST_F(FogOfWar, IsSavedAndGivenToGuests) {
    Spawn("Infentry_Lv1", {10, 10}, kHumans);
    fog->AddMapEye("eye", kHumans, {40, 40}, 3);
    Pass(0.3f);
    Proto_GamePlay_FOW_SaveData saved = fog->ToMessage();
    // Hands what the humans have seen to the goblins, who have seen nothing here themselves.
    // Whatever they know after loading can then only come from the save.
    saved.mutable_list(0)->set_shili_hashid(StringHash(std::string_view(kGoblins)));
    saved.add_list()->set_shili_hashid(12345);  // nobody's
    // Columns -1 and 1000 lie outside the 60 x 60 tiles. Loading has to pass over them, just as
    // over the unknown side above.
    saved.mutable_list(0)->add_infolist()->set_x(-1);
    auto& far = *saved.mutable_list(0)->add_infolist();
    far.set_x(1000);
    far.set_isexplored(true);

    fog->RemoveMapEye("eye");
    Pass(0.3f);
    const Side others = sides.SideOf(std::string_view(kGoblins));
    EXPECT_EQ(FogOfWarManager::GetTileVisibility(others, {10, 10}), FowStatus::Black);
    fog->Take(saved);
    // Explored but not in view, because no goblin stands there. It holds at once, before the next
    // tick.
    EXPECT_EQ(FogOfWarManager::GetTileVisibility(others, {10, 10}), FowStatus::Gray);
    Pass(0.3f);
    // The eye was removed before loading, so this light shows that the save brought it back.
    EXPECT_EQ(At({40, 40}), FowStatus::InView) << "scripts' eyes too";
}

}  // namespace
}  // namespace fg
