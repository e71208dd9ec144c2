/*
 * Plays short games by script and compares the stocks and daily incomes that the program reports
 * with numbers worked out beforehand. A `state` command prints one JSON state, and States()
 * returns them in order, so a change is the difference between neighbouring states. Other checks
 * look for text on the screen, either with `until` in the script or in what `tree` has printed.
 * Tests that need a gift replace the level's script through ScriptedAssets before the program
 * starts.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "support/Program.h"
#include "support/ScriptedAssets.h"

namespace fg {
namespace {

TEST(Economy, ComesInEachDayAsTheTablesSay) {
    const ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1
        create Sawmill 24 22
        create Quarry 36 20
        create House_Lv1 33 27
        wait 14
        state
        tap-tile 24 22
        until 2 tree "<color=good>+13</color>"
        key Escape
        wait 24
        state
        quit
    )");
    EXPECT_EQ(result.complaints, "");
    const std::vector<nlohmann::json> states = result.States();
    ASSERT_EQ(states.size(), 2u);
    const auto& daily = states[0]["daily"]["Default_GoodGuy"];
    const auto &before = states[0]["stock"]["Default_GoodGuy"], &after = states[1]["stock"]["Default_GoodGuy"];
    EXPECT_EQ(daily["gold"], 50 + 8) << "castle and house";
    EXPECT_EQ(daily["population"], 8 + 4 - 2 - 2) << "who is free";
    EXPECT_NEAR(daily["stone"], 3 * 0.85, 0.01) << "three rocks in reach";
    EXPECT_GT(daily["wood"], 5);
    for (const auto& [kind, room] : {std::pair("gold", 1000.0f), std::pair("wood", 60.0f), std::pair("stone", 50.0f)}) {
        // The 24 of waiting between the two states bring two days' income, at the rates of the
        // first state. The stores cap it: from 50 wood and 13 a day, 76 would be reached, but
        // there is room for 60 only.
        const float inTwoDays = before[kind].get<float>() + 2 * daily[kind].get<float>();
        EXPECT_NEAR(after[kind].get<float>(), std::min(inTwoDays, room), 0.01) << kind;
    }
}

TEST(Economy, WhatItCostsIsWhatIsTaken) {
    ScriptedAssets assets;
    assets.Script("Challenge_Def_1_1", "function Init() CMD('Reward', 'Tower_Archer_Lv1', 1) end");
    const ProgramResult result = PlayProgram(R"(
        enter play Challenge_Def_1_1
        wait 1
        give 400
        create House_Lv1 33 24
        create Homebase_Defence_Lv2 14 14
        wait 10
        tap-tile 33 24
        until 1 tree "Upgrade your castle first"
        key Escape
        wait 33
        tap Btn_NowPlay
        wait 0.2
        state
        build House_Lv1 36 24
        wait 0.2
        state
        build House_Lv1 39 24
        wait 0.2
        state
        tap-tile 33 24
        wait 0.5
        tap OperateBtns/LevelUp/Bg
        wait 0.5
        tap Btn_LevelUp_One
        wait 0.5
        state
        tap-tile 33 24
        wait 0.5
        tap OperateBtns/Delete/Bg
        wait 0.5
        tap Core/OkBtn
        wait 0.5
        state
        tap BuildBtnGroup/Btn
        wait 0.5
        tap Btn_Storage
        wait 0.5
        tap Content/Tower_Archer_Lv1
        wait 0.5
        tap-at 760 460
        wait 0.2
        tap Btn_OK
        wait 0.5
        state
        tap BuildBtnGroup/Btn
        wait 0.5
        tree Rail/BarRoot
        quit
    )");
    EXPECT_EQ(result.complaints, "");
    // This is about the tree printed last, after the gift has been placed. The name also stands in
    // a command above, so the check relies on the output not echoing commands.
    EXPECT_EQ(result.output.find("Btn_Storage"), std::string::npos) << "the one tower there is used up";
    // Each row is the difference between two neighbouring states, with costs negative. Tearing
    // down gives back half of what the level just bought had cost: 130, 20 and 10 become 65, 10
    // and 5.
    const struct {
        const char* what;
        float gold, wood, stone;
    } changes[] = {{"a second house", -90, -10, 0},
                   {"a third one", -100, -10, 0},
                   {"a higher level", -130, -20, -10},
                   {"half of it back", 65, 10, 5},
                   {"a tower from the storage", 0, 0, 0}};
    std::vector<nlohmann::json> stocks;
    for (const nlohmann::json& state : result.States()) stocks.push_back(state["stock"]["Default_GoodGuy"]);
    // Five changes lie between six states; one state too few would shift the rows after it.
    ASSERT_EQ(stocks.size(), std::size(changes) + 1);
    for (size_t i = 0; i < std::size(changes); ++i) {
        const auto change = [&](const char* kind) {
            return stocks[i + 1][kind].get<float>() - stocks[i][kind].get<float>();
        };
        const auto& [what, gold, wood, stone] = changes[i];
        // Compared without tolerance, so no daily income may fall between two of these states, and
        // longer waits in the script would let it in.
        EXPECT_EQ(std::tuple(change("gold"), change("wood"), change("stone")), std::tuple(gold, wood, stone)) << what;
    }
}

TEST(Economy, TheBarsTellWhatCanBeSpent) {
    // 48 less 38.4 is 9.6, and the bar has to show 9 and not 10, as a price of 10 could not be
    // paid.
    const ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1
        create Sawmill 36 36
        until 30 tree "48/60"
        give -38.4
        until 1 tree "9/60"
        create Tower_Archer_Lv1 33 24
        tap-tile 33 24
        until 2 tree "+2<"
        tap OperateBtns/Delete/Bg 1
        tap Confirm/Core/OkBtn 1
        until 1 tree "12/60"
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
}

TEST(Economy, WhatIsGivenAndWhatAHigherCastleAllowsComesIntoTheOpenBuildBar) {
    ScriptedAssets assets;
    // The gift comes after a delay of 3, when the build bar has already been opened, so its button
    // has to appear in a bar that is on the screen.
    assets.Script("Challenge_Def_1_1",
                  "function Init() CMD('Wait', 'Delay', 3) CMD('Reward', 'Tower_Archer_Lv1', 1) end");
    const ProgramResult result = PlayProgram(R"(
        enter play Challenge_Def_1_1
        wait 1
        tap BuildBtnGroup/Btn
        create Homebase_Defence_Lv2 14 14
        until 5 tree Btn_Storage
        until 50 tree Bank_Lv1
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
}

TEST(Economy, AnUpgradeTellsWhatABuildingWillEarnWhereItStands) {
    const ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv3_v1
        wait 1
        give 400
        create Homebase_Defence_Lv2 20 20
        create House_Lv1 47 38
        create Bank_Lv1 44 34
        wait 45
        tap-tile 47 38
        wait 0.5
        tap OperateBtns/LevelUp/Bg
        wait 0.5
        tree Panel/GainTF
        state
        tap Btn_LevelUp_One
        wait 13
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_NE(result.output.find("11</color> <icon=arrow-right> <color=good>24"), std::string::npos) << "near a bank";
    const auto states = result.States();
    const auto daily = [&](size_t i) { return states.at(i)["daily"]["Default_GoodGuy"]["gold"].get<float>(); };
    // The sheet promised 24 instead of 11, so the daily gold has to rise by 13; the tolerance of 1
    // leaves room for the rounding of the numbers shown.
    EXPECT_NEAR(daily(1) - daily(0), 24 - 11, 1);
}

}  // namespace
}  // namespace fg
