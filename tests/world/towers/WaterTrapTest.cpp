#include "proto_game_core.pb.h"
#include "world/units/PhysicMove_Cp.h"
#include "world/units/UnitsWorld.h"

namespace fg {
namespace {

/// A lake along the northern shore, with a channel that forks.
struct WaterTraps : UnitsWorld {
    WaterTraps() {
        Fill({0, 20}, {29, 29}, BottomLogic::kWater);
        for (int x : {6, 9, 15, 18}) Put("WaterPanelTrack_I", {x, 21}, 90);
        Put("WaterPanelTrack_T", {12, 21}, 0);
        Put("WaterPanelTrack_I", {12, 24}, 0);
        Put("WaterPanelTrack_L", {12, 27}, 90);
    }

    OSOHost& Put(const std::string& metaID, IVec2 tile, float yaw = 0) {
        return *game.objects.facade.SpawnOnServer(
            {.position = FGCommonUtil::CellCentre(tile), .rotationY = yaw, .metaID = metaID, .shili = kHumans});
    }
    /// As if the game had been saved and loaded.
    void Reload(std::vector<OSOHost*>& rafts) {
        std::vector<Proto_OSO_SaveData_EachObject> saved;
        for (OSOHost* raft : rafts) saved.push_back(raft->CreateSaveRecord());
        for (OSOHost* raft : rafts) game.objects.facade.Remove(*raft);
        for (size_t i = 0; i < rafts.size(); ++i)
            rafts[i] = game.objects.facade.CreateFromSave(saved[i], OSOInitMode::GamePlay_LoadFromSave);
        for (size_t i = 0; i < rafts.size(); ++i) {
            rafts[i]->ForEachComponent<OSOComponent>([](OSOComponent& component) { component.OnAllObjectsLoaded(); });
            EXPECT_EQ(rafts[i]->CreateSaveRecord().DebugString(), saved[i].DebugString()) << "same place, same way";
        }
    }
};

TEST_F(WaterTraps, DriftInTheirChannelEachOnAPieceOfItsOwn) {
    std::vector<OSOHost*> rafts;
    for (IVec2 tile : {IVec2(6, 21), IVec2(12, 24), IVec2(12, 27), IVec2(18, 21)})
        rafts.push_back(&Put("Env_WaterPanel_Hook", tile));
    EXPECT_EQ(game.objects.channels.WithMiddle({6, 21})->taken, rafts[0]) << "at once: two may be bought in one frame";
    map.world.Frame(0);
    EXPECT_FALSE(game.objects.channels.WithMiddle({9, 21})->taken) << "the next may be bought there as the game stands";
    std::vector<Vec3> starts, farthest(rafts.size());
    for (const OSOHost* raft : rafts) starts.push_back(raft->Root().Position());
    for (int second = 0; second < 600; ++second) {
        Pass(1);
        if (second % 7 == 0) Reload(rafts);
        for (size_t i = 0; i < rafts.size(); ++i) {
            const Vec3 place = rafts[i]->Root().Position();
            ASSERT_TRUE(game.terrain.Grid().TryGetTile(FGCommonUtil::CellKey(place))->IsHaveWaterTrap()) << second;
            if (glm::distance(place, starts[i]) > glm::distance(farthest[i], starts[i])) farthest[i] = place;
            for (size_t other = 0; other < i; ++other)
                ASSERT_GT(glm::distance(place, rafts[other]->Root().Position()), 2) << second;
        }
    }
    for (size_t i = 0; i < rafts.size(); ++i) EXPECT_GT(glm::distance(farthest[i], starts[i]), 2) << "stuck: " << i;
}

TEST_F(WaterTraps, DragIntoTheWaterWhomTheyCanMoveAndReach) {
    BuildWays();
    Put("Env_WaterPanel_Hook", {9, 21});
    Ref<OSOHost> light = &Send("Goblin_Infentry", {9, 17}, kGoblins, MindType::Guarding, Vec2(9, 17));
    bool wasPulled = false;
    for (int i = 0; i < 200 && light && !light->IsDead(); ++i) {
        Pass(0.1f);
        if (!light || !light->GetComponent<PhysicMove_Cp>()->IsPulled()) continue;
        wasPulled = true;
        EXPECT_EQ(light->Target()->LastAttackerInfluence(), Name(kHumans)) << "the kill pays";
    }
    EXPECT_TRUE(wasPulled);
    EXPECT_TRUE(!light || light->GetDeadReason() == DeadReason::Drowned);

    Ref<OSOHost> heavy = &Send("Boss_KingCalvary", {6, 17}, kGoblins, MindType::Guarding, Vec2(6, 17));
    for (int x = 14; x < 24; ++x) Put("Wall_Lv1", {x, 18});
    Put("Env_WaterPanel_Hook", {18, 21});
    Ref<OSOHost> sheltered = &Send("Goblin_Infentry", {18, 16}, kGoblins, MindType::Guarding, Vec2(18, 16));
    EXPECT_TRUE(PassUntil(6, [&] { return sheltered && sheltered->GetComponent<PhysicMove_Cp>()->IsPulled(); }));
    Pass(6);
    EXPECT_FALSE(!heavy || heavy->IsDead());
    EXPECT_FALSE(!sheltered || sheltered->IsDead()) << "behind a wall";
}

TEST_F(WaterTraps, TakeRatherWhoDrownsAndOnlyHoldBackWhoIsHeavy) {
    Put("WaterPanelTrack_I", {24, 21}, 90);  // it can't drift away
    BuildWays();
    const OSOHost& tank = Send("Goblin_Tank", {19, 18}, kGoblins, MindType::Marching, {28, 18});
    const Ref<OSOHost> light = &Send("Goblin_Infentry", {26, 16}, kGoblins, MindType::Standing, {});
    const auto isPulled = [](const OSOHost& unit) { return unit.GetComponent<PhysicMove_Cp>()->IsPulled(); };
    Put("Env_WaterPanel_Hook", {24, 21});
    ASSERT_TRUE(PassUntil(3, [&] { return !light || light->IsDead(); }));

    EXPECT_NEAR(PassUntil(9, [&] { return isPulled(tank); }), 5, 0.5f) << "from the moment when the hook let go";
    const float before = tank.Root().Position().x;
    Pass(2);
    EXPECT_TRUE(isPulled(tank));
    EXPECT_GT(tank.Root().Position().x, before + 0.5f) << "walks on";
}

}  // namespace
}  // namespace fg
