/*
 * Checks what buffs do to their owner: life taken or given in ticks, changed speed and abilities,
 * and countdowns that end it. The fixture starts a host, fills the property tables and only then
 * announces the start of the game. The tests give buffs to freshly spawned objects, let simulated
 * time pass, and read either the life lost or the owner's combined buff state.
 */
#include "play/session/ShareBBInitFile.h"
#include "proto_game_core.pb.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/combat/buffs/BuffManager_Cp.h"
#include "world/objects/ObjectsWorld.h"

namespace fg {
namespace {

/// Somebody with 1,000 life, in a running game.
struct Buffs : testing::Test {
    // Declared before the game, so it is built first and destroyed last.
    ObjectsWorld map;
    ObjectsPeer game;

    Buffs() {
        game.net.StartHost();
        ShareBBInitFile properties(game.properties);
        properties.Init();
        game.objects.hosts.BroadcastGameStarted();
    }

    // Each one stands 3 tiles beside the last, at x 9, 12, 15 and so on. Maximum and current life
    // are both overwritten, so that losses count from the same 1,000 whatever the template says.
    OSOHost& Spawn(const char* metaID = "Goblin_Skinny") {
        OSOHost& host = *game.Spawn(metaID, {9 + 3 * spawned_++, 9}, "Default_BadGuy");
        host.OwnProperties().GetOrCreate<ShareBB_Int>("Property_MaxBlood").SetValue(kLife);
        host.OwnProperties().GetOrCreate<ShareBB_Int>("Property_NowBlood").SetValue(kLife);
        return host;
    }
    void Give(OSOHost& host, const char* buff) { host.GetComponent<BuffManager_Cp>()->AddBuff(host, buff); }
    // Changes the table kept under the buff's name, not a single object, so it has to come before
    // the buff is given.
    void Set(const char* buff, const char* key, float value) {
        game.properties.metaTables.GetOrCreate(buff).GetOrCreate<ShareBB_Float>(key).SetValue(value);
    }
    int Lost(OSOHost& host) const { return kLife - host.GetComponent<OSO_CP_Blood>()->NowBlood(); }

    static constexpr int kLife = 1'000;
    int spawned_ = 0;
};

TEST_F(Buffs, HarmAndHealInTheirRhythmAtAnyFrameRate) {
    // The healing cases begin hurt, because life stops at its maximum and healing would not show:
    // from 200 lost, 2 * 50 healed leaves 100. Harm begins at full life, so Buff_Fire_Lv1 ends at
    // 4 * 3 = 12 lost.
    const struct {
        const char* buff;
        int lostBefore, lost;
    } cases[] = {{"Buff_Fire_Lv1", 0, 4 * 3},          {"Buff_Poison_Spike", 0, 8 * 6},
                 {"Buff_Priest_Healing_Lv1", 100, 75}, {"Buff_Homebase_Healing", 200, 200 - 2 * 50},
                 {"Buff_Judgement_Lv1", 0, 3 * 8},     {"Buff_DarkDragon_Fire", 0, 6 * 20},
                 {"Buff_DeathWither_Lv2", 0, 3 * 11}};
    // Both rates must give the same sums: a frame three times as long may neither swallow a tick
    // nor add one.
    for (float frame : {1 / 60.0f, 1 / 20.0f}) {
        for (const auto& each : cases) {
            OSOHost& host = Spawn();
            if (each.lostBefore > 0)
                host.GetComponent<OSO_CP_Blood>()->ChangeBlood(-each.lostBefore, BloodChangeReason::Beaten);
            Give(host, each.buff);
            map.Pass(6, frame);
            EXPECT_EQ(Lost(host), each.lost) << each.buff << " at " << frame;
            host.RequestDead(DeadReason::Deleted);
        }
    }
}

TEST_F(Buffs, OfAHerosLightHealsBesideTheCastlesAndLeavesThatAsItWas) {
    OSOHost& hero = Spawn();
    // The three measurements below heal 100, 220 and 100, which is 420 in all. With 900 lost, full
    // life never cuts the healing short.
    hero.GetComponent<OSO_CP_Blood>()->ChangeBlood(-900, BloodChangeReason::Beaten);
    // Gives the buffs again at the start of each second to keep them going, and returns how much
    // the loss has shrunk.
    const auto healedInTwoSeconds = [&](const char* light) {
        const int lost = Lost(hero);
        for (int second = 0; second < 2; ++second) {
            Give(hero, "Buff_Homebase_Healing");
            if (light) Give(hero, light);
            map.Pass(1);
        }
        return lost - Lost(hero);
    };
    // Given half a second ahead, so that the first measurement doesn't begin at the very moment
    // the buff does.
    Give(hero, "Buff_Homebase_Healing");
    map.Pass(0.5f);
    EXPECT_EQ(healedInTwoSeconds(nullptr), 2 * 50);
    // Both heal side by side: 100 from the castle and 120 from the light.
    EXPECT_EQ(healedInTwoSeconds("Buff_JudgementHeal_Lv2"), 2 * 50 + 4 * 30);
    EXPECT_EQ(healedInTwoSeconds(nullptr), 2 * 50);
}

TEST_F(Buffs, ChangeWhatTheirOwnerCanDoAndLeaveNoTrace) {
    OSOHost& goblin = Spawn();
    for (const char* buff : {"Buff_IceTower_Lv1", "Buff_BoostTower_Lv1", "Buff_Dizzy_Lv1", "Buff_NotWorking"})
        Give(goblin, buff);
    map.Pass(0.1f);
    EXPECT_FLOAT_EQ(goblin.Buffs().speedFactor, 0.75f);
    EXPECT_FLOAT_EQ(goblin.Buffs().cooldownFactor, 0.7f);
    EXPECT_TRUE(goblin.Buffs().stopAI);
    EXPECT_TRUE(goblin.Buffs().stopWorking);
    // Compared for equality, so a flag too many fails as well as a missing one.
    EXPECT_EQ(goblin.Buffs().topFxFlags, TopFxFlag::kCooldown | TopFxFlag::kDizzy);

    // Only one cold counts at a time. If both did, the factor would be 0.75 * 0.55, about 0.41.
    Give(goblin, "Buff_IceTower_Lv3");
    map.Pass(0.1f);
    EXPECT_FLOAT_EQ(goblin.Buffs().speedFactor, 0.55f) << "the stronger cold takes over";
    Give(goblin, "Buff_IceTower_Lv1");
    map.Pass(2);
    EXPECT_FLOAT_EQ(goblin.Buffs().speedFactor, 0.55f) << "a weaker one only renews it";
    // By now, 9 seconds after the last cold was given, all the buffs must have run out and put
    // back what they changed.
    map.Pass(7);
    EXPECT_FLOAT_EQ(goblin.Buffs().speedFactor, 1);
    EXPECT_FLOAT_EQ(goblin.Buffs().cooldownFactor, 1);
    EXPECT_FALSE(goblin.Buffs().stopAI || goblin.Buffs().stopWorking);
    EXPECT_EQ(goblin.Buffs().topFxFlags | goblin.Buffs().bodyFxFlags | goblin.Buffs().materialFlags, 0u);

    OSOHost& boss = Spawn("Boss_RockMan");
    Give(boss, "Buff_Dizzy_Lv1");
    map.Pass(1.2f);
    EXPECT_FALSE(boss.Buffs().stopAI) << "bosses are dizzy half as long";
}

TEST_F(Buffs, ASummonedOneGoesWhenItsTimeIsOverAlsoAfterLoading) {
    // The times below are built on a countdown of 20 seconds.
    Set("Buff_KingCalvary_SummonUnit", "Buff_Duration", 20);
    for (const char* countdown : {"Buff_Countdown_Dead_Curse", "Buff_KingCalvary_SummonUnit"}) {
        OSOHost& summoned = Spawn();
        Give(summoned, countdown);
        // A second buff, so that the record holds more than the countdown. Its harm is far too
        // small to kill somebody with 1,000 life.
        Give(summoned, "Buff_Fire_Lv1");
        map.Pass(15);
        // Saved after 15 of 20 seconds. The first one is dead at 15 + 5.2 = 20.2. The loaded one
        // has 5 left, so it lives at 4.7 and is dead at 5.3; a countdown that began anew would
        // keep it alive much longer.
        const Proto_OSO_SaveData_EachObject saved = summoned.CreateSaveRecord();
        map.Pass(5.2f);
        EXPECT_TRUE(summoned.IsDead()) << countdown;
        game.objects.facade.Remove(summoned);

        const OSOHost* loaded = game.objects.facade.CreateFromSave(saved, OSOInitMode::GamePlay_LoadFromSave);
        ASSERT_TRUE(loaded);
        map.Pass(4.7f);
        EXPECT_FALSE(loaded->IsDead()) << countdown;
        map.Pass(0.6f);
        EXPECT_TRUE(loaded->IsDead()) << countdown;
    }
}

}  // namespace
}  // namespace fg
