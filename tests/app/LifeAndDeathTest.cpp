#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "support/Program.h"

namespace fg {
namespace {

using Json = nlohmann::json;

/// What each `state` of the commands said.
std::vector<Json> PlayMap(const std::string& map, const std::string& commands) {
    ProgramResult result = PlayProgram("enter play " + map + "\nwait 1\n" + commands + "quit\n");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    return result.States();
}

TEST(LifeAndDeath, NothingIsLeftOfTwoSidesThatAreHitUntilTheEnd) {
    const char* kinds[] = {"Goblin_Infentry", "Goblin_Bee",    "Boss_RockMan",     "Infentry_Lv1",     "House_Lv1",
                           "Wall_Lv1",        "Trap_Mine_Lv1", "Tower_Cannon_Lv1", "Barrack_Sword_Lv1"};
    std::string commands = "state\n";
    for (const char* side : {"Default_GoodGuy", "Default_BadGuy"}) {
        int row = 20;
        for (const char* kind : kinds) {
            const std::string place = fmt::format("{} {}", side == std::string("Default_GoodGuy") ? 36 : 40, row += 4);
            commands += fmt::format("create {0} {1} {2}\nhit {1} 1 Nobody\n", kind, place, side);
            if (row % 8) commands += "wait 0.1\n";
            commands += fmt::format("hit {} 1000000 Nobody\n", place);
        }
    }
    const std::vector<Json> states = PlayMap("SingleMap_Defence_Lv1_v1", commands + "state\nwait 7\nstate\n");
    ASSERT_EQ(states.size(), 3u);
    EXPECT_EQ(states[1]["objects"], states[0]["objects"]);
    EXPECT_EQ(states[2]["objects"], states[0]["objects"]);
}

TEST(LifeAndDeath, OnTowerDefenceMapsWhoStruckLastIsPaid) {
    const std::vector<Json> states = PlayMap("SingleMap_TD_Lv1_v1", R"(
        state
        create Goblin_Big 41 50 Default_BadGuy
        hit 41 50 100 Default_BadGuy
        hit 41 50 10000 Default_GoodGuy
        create Infentry_Lv1 41 50 Default_GoodGuy
        hit 41 50 10000 Default_GoodGuy
        state
    )");
    ASSERT_EQ(states.size(), 2u);
    EXPECT_EQ(states[1]["stock"]["Default_GoodGuy"]["gold"].get<int>(),
              states[0]["stock"]["Default_GoodGuy"]["gold"].get<int>() + 22)
        << "for the goblin, and nothing for one's own";
    EXPECT_EQ(states[1]["stock"]["Default_BadGuy"], states[0]["stock"]["Default_BadGuy"]);
}

TEST(LifeAndDeath, WhoGetsIntoATreasuryTakesALifeAndIsSeenRunningOff) {
    const std::vector<Json> states = PlayMap("SingleMap_TD_Lv1_v1", R"(
        see 48 50 7
        state
        create Goblin_Skinny 50 49 Default_BadGuy
        until 5 tree FX/Thief
        wait 6
        state
    )");
    ASSERT_EQ(states.size(), 2u);
    EXPECT_EQ(states[1]["game"]["life"].get<int>(), states[0]["game"]["life"].get<int>() - 1);
    EXPECT_EQ(states[1]["objects"], states[0]["objects"]);
}

TEST(LifeAndDeath, SpidersBurstAndPoisonWhoIsNear) {
    const std::vector<Json> states = PlayMap("SingleMap_Defence_Lv1_v1", R"(
        create Infentry_Lv1 32 24
        state
        create Goblin_Spider 31 23 Default_BadGuy
        hit 31 23 10000 Nobody
        wait 1.3
        state
    )");
    ASSERT_EQ(states.size(), 2u);
    EXPECT_LT(states[1]["lives"]["Default_GoodGuy"], states[0]["lives"]["Default_GoodGuy"]);
    EXPECT_EQ(states[1]["objects"], states[0]["objects"]) << "nothing lies there";
}

TEST(LifeAndDeath, TheWoundedGetBetterBesideTheirCastleAndBesidePriests) {
    for (const auto& [place, healer] : {std::pair("33 25", ""), {"12 14", "create Priest_Lv1 13 15\n"}}) {
        const std::vector<Json> states = PlayMap(
            "Challenge_Def_1_1",
            fmt::format("create Infentry_Lv1 {0}\nhit {0} 60 Nobody\n{1}state\n", place, healer) + "wait 8\nstate\n");
        ASSERT_EQ(states.size(), 2u);
        EXPECT_GT(states[1]["lives"]["Default_GoodGuy"], states[0]["lives"]["Default_GoodGuy"]) << place;
    }
}

}  // namespace
}  // namespace fg
