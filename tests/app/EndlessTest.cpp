/*
 * Plays the endless mode, entered directly or after a won level, and checks its score, purchases,
 * waves and saves. Scripts bring a game to a known point with commands such as create, hit and
 * win, then print states or wait for words on the screen. Where a test needs waves or gifts of its
 * own, ScriptedAssets replaces the mode's script before the program starts. Tests about saving
 * play several runs on one data folder, and there the order of the runs matters. The shared pieces
 * of script end in a newline, so that they can be joined.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/TempFolder.h"
#include "support/Program.h"
#include "support/ScriptedAssets.h"

namespace fg {
namespace {

const std::string kEnter =
    "enter play SingleMap_Defence_Lv3_v1 endless\nwait 2.5\ntap ImageOk/Core/CloseBtn 3\nwait 0.5\n";
const std::string kOpenSheetTwice = "tap AnA_Bar/Btn_LevelUp\ntap AnA_Bar/Btn_LevelUp\n";  // one is seen
const std::string kBuy = "tap AnALevelUpRow/Btn_LevelUp 3\nwait 0.5\n";

/// Whatever stands on this tile.
std::string Strengthen(const std::string& tile) {
    // Buys one level: selects the tile, opens the sheet of what stands there and taps the button
    // in its row. Calling it twice for a tile buys two levels.
    return "tap-tile " + tile + "\nwait 0.5\ntap OperateBtns/AnA_LevelUp/Bg 3\n" + kBuy;
}

// By taps alone, from a victory to the list of the best scores. What somebody was just saying ends with the level.
TEST(Endless, WhoHasWonGoesOnUntilTheCastleFallsAndFindsTheScoreOnTheList) {
    // A goblin is created and then hit from the players' side, so that there is a score before the
    // castle at 29 31 is hit and the result appears.
    const ProgramResult result = PlayProgram(R"(
        enter levels
        wait 1
        tap SkipBtn
        wait 1
        tap SingleMap_Defence_Lv1_v1
        wait 1
        tap Btn_Start
        until 20 tree TopRightBar/Btn_Setting
        win
        until 20 tree Btn_Endless
        tap BtnGroup/Btn_Endless 3
        until 5 tree "The king writes"
        wait 3
        tap TalkBar/TouchBlock
        until 5 tree "five minutes"
        wait 6
        tap TalkBar/TouchBlock
        until 5 tree ImageOk
        tap ImageOk/Core/CloseBtn 3
        until 3 tree Clock/TF_GameDay
        create Goblin_Big 34 25 Default_BadGuy
        wait 0.1
        hit 34 25 9999 Default_GoodGuy
        wait 1
        state
        hit 29 31 99999 Default_BadGuy
        until 10 tree "A new record!"
        tap BtnGroup/Btn_Rank
        wait 1
        tree Ranks
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const nlohmann::json state = result.States().at(0);
    EXPECT_LT(state["game"]["time"], 10) << "its clock begins anew";
    // Read while the castle still stands; the list has to show the same number at the end.
    const int score = state["endless"]["score"];
    EXPECT_GT(score, 0);
    // The closing quote is part of the search, so a score of 12 is not found in 120.
    EXPECT_NE(result.output.find(fmt::format("TF_Score \"{}\"", score)), std::string::npos) << result.output;
}

TEST(Endless, NothingOfTheLevelIsStillOpenNorAskedForNorMarchesOn) {
    // The level is won with a task on the screen, a building's bar open and a truck sent out, so
    // that each of them would show if it were carried over.
    const ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1
        until 10 tree TaskBar/MsgTF
        tap-tile 30 30
        until 2 tree OperateBar/TouchBlock
        send Goblin_Truck 1
        win
        until 20 tree Btn_Endless
        state
        tap BtnGroup/Btn_Endless 3
        until 5 tree ImageOk
        tap ImageOk/Core/CloseBtn 3
        wait 2
        tree
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    // Proves that the tree was printed with the mode's own buttons in it; without this, the two
    // searches for absent names would also succeed on an empty output.
    EXPECT_NE(result.output.find("AnA_Group"), std::string::npos) << result.output;
    EXPECT_EQ(result.output.find("TaskBar"), std::string::npos) << result.output;
    EXPECT_EQ(result.output.find("OperateBar/TouchBlock"), std::string::npos) << result.output;
    // This holds for both states, the one after the victory and the one in the endless mode: the
    // truck is gone and just the two portals are left.
    for (const nlohmann::json& state : result.States())
        EXPECT_EQ(state["objects"]["Default_BadGuy"], nlohmann::json({{"Goblin_Portal", 2}}));
}

TEST(Endless, OnMapsOutsideOfTheCampaignTheBestScoreIsKept) {
    // Shared by both rounds, since the second game has to find the best score of the first.
    const engine::TempFolder data;
    data.Write("Entries.json", R"({"FirstTimeRecord": -1})");  // nothing is explained
    // The order matters: the big goblin sets the record, and the skinny one in the second game has
    // to stay below it. The first pair names its type, which lets the second be written in braces
    // alone.
    for (const auto& [goblin, result] : {std::pair("Goblin_Big", "A new record!"), {"Goblin_Skinny", "Your best"}}) {
        const ProgramResult game = PlayProgram(fmt::format(R"(
            enter play TD_Market_1 endless
            wait 1
            create {} 22 14 Default_BadGuy
            wait 0.1
            hit 22 14 9999 Default_GoodGuy
            wait 1
            tap Btn_Setting 3
            tap Btn_Exit 3
            until 5 tree "{}"
            quit
        )",
                                                           goblin, result),
                                               {"--data", data.path.string()});
        EXPECT_EQ(game.exitCode, 0) << game.complaints;
    }
}

TEST(Endless, WhoGoesOnAloneWithWhatFriendsHaveWonHasNoBestScoreForIt) {
    const engine::TempFolder data;
    data.Write("Entries.json", R"({"FirstTimeRecord": -1})");  // nothing is explained
    const std::vector<std::string> options{"--data", data.path.string()};
    // The friend's run leaves a saved game with a kill in it, which the run below loads from the
    // same folder under another player's name.
    PlayProgram(R"(
        enter play TD_Market_1 endless player=Friend
        wait 1
        create Goblin_Big 22 14 Default_BadGuy
        wait 0.1
        hit 22 14 9999 Default_GoodGuy
        tap BtnGroup/Btn_Save
        wait 1
        quit
    )",
                options);
    const ProgramResult result = PlayProgram(R"(
        enter play TD_Market_1 save=last player=Myself
        wait 1
        tap Btn_Setting 3
        tap Btn_Exit 3
        until 5 tree ResultSummary
        tree ResultSummary
        quit
    )",
                                             options);
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    // An honor of 4 proves that the summary was printed with its numbers, so the button that is
    // missing below is not missing for want of a tree.
    EXPECT_NE(result.output.find("TF_Honor \"4\""), std::string::npos) << result.output;
    EXPECT_EQ(result.output.find("Btn_Rank"), std::string::npos) << result.output;
}

TEST(Endless, TheResultTellsWhichWaveHasComeAcrossASave) {
    ScriptedAssets assets;
    // Two alerts come within about two seconds and the third after 600 more, so the count stands
    // at 2 when the game is saved and does not move on during the test.
    assets.Script("Lua_Default_Global_Defence_Endless",
                  R"(function Init() for i, seconds in ipairs {1, 1, 600} do CMD("Wait_Alert", seconds) end end)");
    const engine::TempFolder data;
    const std::vector<std::string> options{"--data", data.path.string()};
    PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1 endless
        wait 2.5
        tap ImageOk/Core/CloseBtn 3
        wait 3
        tap BtnGroup/Btn_Save
        wait 1
        quit
    )",
                options);
    // The castle is hit soon after loading, so the number in the result has to come through the
    // save.
    const ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1 save=last
        wait 1
        hit 29 31 99999 Default_BadGuy
        until 10 tree "Wave 2"
        quit
    )",
                                             options);
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
}

TEST(Endless, IsThereFromTheStartWhereTheMapsScriptBeginsItAtOnce) {
    ScriptedAssets assets;
    // Here the map's own script begins the mode, which is why the command below enters the level
    // without the word endless.
    assets.Script("SingleMap_Defence_Lv1_v1", "function Init() LowAPI.Active_EndlessMode() end");
    // One big goblin is all that this script sends, so finding exactly one shows that the script
    // ran, and ran once.
    assets.Script("Lua_Default_Global_Defence_Endless", R"(function Init() CMD("SendUnit", "Goblin_Big", 1) end)");
    const ProgramResult result =
        PlayProgram("enter play SingleMap_Defence_Lv1_v1\nwait 2\ntree AnA_Group\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints << "there are no buttons for it";
    EXPECT_EQ(result.States().at(0)["objects"]["Default_BadGuy"]["Goblin_Big"], 1) << "its own waves come";
}

TEST(Endless, HeroesKeepTheLifeThatAScriptGivesTheirSide) {
    ScriptedAssets assets;
    assets.Script("Lua_Default_Global_Defence_Endless",
                  R"(function Init() CMD("Enhance", "势力", "Default_GoodGuy", "All", "ExtraBlood", 900) end)");
    const ProgramResult result = PlayProgram(kEnter + R"(
        state
        teach 150
        wait 0.5
        state
        hit 43 39 9999 Default_BadGuy
        wait 13
        state
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    std::vector<int> lives;
    for (const nlohmann::json& state : result.States()) lives.push_back(state["hero"]["life"]);
    // Without the 900 from the script, the hero has 520 at first and 620 after `teach`. The third
    // number is read after a hit of 9999 and a wait of 13 in which he comes back, and it has to
    // keep both gains.
    EXPECT_EQ(lives, (std::vector<int>{1420, 1520, 1520})) << "also at his next level, and when he comes back";
}

TEST(Endless, WaitsForWhoLeftItAlsoWhenHeBeginsTheLevelAnewAndLeaves) {
    const engine::TempFolder data;
    std::string output;
    const char* another =  // would take its place
        "\nwin\nuntil 20 tree Btn_Endless\ntap BtnGroup/Btn_Endless 3\nuntil 5 tree Confirm";
    // Four runs on one folder: play endless and leave, play the plain level and leave, win and ask
    // for endless again, then load what was left first. The third run has to meet a question
    // before the old game is replaced, and it quits without an answer. A leading newline ends the
    // `enter` command, so those runs start the level without an option.
    for (const char* game : {"endless\nwait 25", "\nwait 25", another, "save=WhenYouLeftEndless\nwait 1\nstate"}) {
        const ProgramResult result = PlayProgram(fmt::format("enter play SingleMap_Defence_Lv1_v1 {}\nquit\n", game),
                                                 {"--data", data.path.string()});
        EXPECT_EQ(result.exitCode, 0) << result.complaints;
        // Each round overwrites this, so what remains is the output of the last one, which loads
        // the game and prints a state.
        output = result.output;
    }
    EXPECT_NE(output.find("\"endless\""), std::string::npos) << output;
}

TEST(Endless, EndsAtOnceForWhoLostTheCastleWhileHeReadOfTheVictory) {
    // The castle is hit after the victory but before the button is tapped, so the tap has to lead
    // to the result and not to further play.
    const ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1
        wait 1
        win
        until 20 tree Btn_Endless
        hit 29 31 99999 Default_BadGuy
        wait 3
        tap BtnGroup/Btn_Endless 3
        until 10 tree ResultSummary
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
}

TEST(Endless, TheTowerOfADwarfIsAsStrongAsWhatWasBoughtForHim) {
    const ProgramResult result = PlayProgram(R"(
        enter play Challenge_Def_1_1 endless hero=Dwarf
        wait 2.5
        tap ImageOk/Core/CloseBtn 3
        wait 0.5
        give 1000
        tap Skill_Slot_2/Btn_LevelUp
        tap AnA_Bar/Btn_LevelUp
        tap AnALevelUpRow/Btn_LevelUp 3
        wait 0.5
        tap Skill_Slot_2/Btn
        wait 3
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const nlohmann::json levels = result.States().at(0)["endless"]["levels"];
    // The tower comes from the hero's skill after the purchase and has to carry the level bought
    // for him. The whole object is compared, so an entry for anything else would fail too.
    EXPECT_EQ(levels, (nlohmann::json{{"Hero_Dwarf", 1}, {"Tower_DwarfBuild_Lv1", 1}}));
}

TEST(Endless, SoldiersGainWhatIsBoughtForTheirBarracks) {
    const ProgramResult result = PlayProgram(R"(
        enter play Challenge_Def_1_1 endless
        wait 2.5
        tap ImageOk/Core/CloseBtn 3
        give 100
        create Barrack_Sword_Lv1 25 25
        see 25 25
        wait 1
        tap-tile 25 25
        wait 0.5
        tap OperateBtns/Flag/Bg
        wait 0.5
        tap FlagBar/Safe/Btn_Ok
        wait 9
        tap-tile 25 25
        wait 0.5
        tap OperateBtns/AnA_LevelUp/Bg
        wait 0.5
        tap AnALevelUpRow/Btn_LevelUp
        wait 1.2
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    // A single purchase at the barracks has to show up twice, for the building and for the
    // soldiers that come out of it.
    EXPECT_EQ(result.States().at(0)["endless"]["levels"],
              nlohmann::json({{"Barrack_Sword_Lv1", 1}, {"Infentry_Lv1", 1}}));
}

// The tower by an upgrade and new ones elsewhere, which have them while they are built, the hero by his death, all of
// it by a saved game
TEST(Endless, BoughtLevelsOutlastWhatTheyWereBoughtFor) {
    const engine::TempFolder saved;
    // Both games run on the same folder, so the second one finds what the first has saved.
    const auto play = [&](const std::string& commands) {
        const ProgramResult result = PlayProgram(commands, {"--data", saved.path.string()});
        EXPECT_EQ(result.exitCode, 0) << result.complaints;
        return result.States();
    };
    // Before the first state, the hero gets one level and is then hit, the tower at 36 44 gets
    // two, and the house is extended. Before the second, that tower is upgraded. Before the third,
    // it is destroyed, the one at 40 40 is upgraded, another is built and torn down, and a new one
    // is begun at 36 44.
    const auto before = play(kEnter + "give 5000\n" + kOpenSheetTwice + kBuy + R"(
        hit 43 39 9999 Default_BadGuy
        create Homebase_Defence_Lv2 52 30
        create Tower_Archer_Lv1 36 44
        create Tower_Archer_Lv1 40 40
        create House_Lv3 48 36
        create Boss_RockMan 34 48 Default_GoodGuy
        create Boss_RockMan 46 34 Default_GoodGuy
        wait 45
    )" + Strengthen("36 44") +
                             Strengthen("36 44") +
                             R"(
        tap-tile 48 36
        wait 0.5
        tap OperateBtns/AnA_Economy/Bg 3
        tap BtnGroup/Btn_LevelUp 3
        wait 0.5
        state
        tap-tile 36 44
        wait 0.5
        tap OperateBtns/LevelUp/Bg 3
        wait 0.5
        tap Btn_LevelUp_One 3
        wait 22
        state
        hit 36 44 99999 Default_BadGuy
        tap-tile 40 40
        wait 0.5
        tap OperateBtns/LevelUp/Bg 3
        wait 0.5
        tap Btn_LevelUp_One 3
        wait 22
        build Tower_Archer_Lv1 40 44
        wait 22
        tap-tile 40 44
        wait 0.5
        tap OperateBtns/Delete/Bg 3
        wait 0.5
        tap Core/OkBtn 3
        wait 2
        build Tower_Archer_Lv1 36 44
        wait 1
        state
        tap BtnGroup/Btn_Save
        wait 0.5
        quit
    )");
    ASSERT_EQ(before.size(), 3u);
    const nlohmann::json extended{{"House_Lv3", 1}};
    EXPECT_EQ(before[0]["endless"]["levels"], nlohmann::json({{"Hero_Knight", 1}, {"Tower_Archer_Lv1", 2}}));
    // The upgrade carries the two levels over from the name of the first tower to that of the
    // second.
    EXPECT_EQ(before[1]["endless"]["levels"], nlohmann::json({{"Hero_Knight", 1}, {"Tower_Archer_Lv2", 2}}));
    // The tower begun last has been under construction for 1 only, and the two levels are already
    // listed under its name.
    EXPECT_EQ(before[2]["endless"]["levels"], nlohmann::json({{"Hero_Knight", 1}, {"Tower_Archer_Lv1", 2}}));
    const auto after = play("enter play SingleMap_Defence_Lv3_v1 save=last\nwait 1\nstate\nquit\n");
    ASSERT_EQ(after.size(), 1u);
    EXPECT_EQ(after[0]["endless"]["extended"], extended);
    EXPECT_EQ(after[0]["endless"]["levels"], before[2]["endless"]["levels"]);
    // The levels have to be equal, but the score may be higher, as the game runs on between the
    // state and the save and again after loading.
    EXPECT_GE(after[0]["endless"]["score"], before[2]["endless"]["score"]);
}

TEST(Endless, GrowsHarderWithEachWaveAndEachRound) {
    ScriptedAssets assets;
    assets.Script("Lua_Default_Global_TD_Endless", R"(
        require("shared/Endless")
        Endless {start = 30, more = 1, growth = 0, most = 450, between = 20, isRoad = true}
    )");
    const ProgramResult result = PlayProgram(R"(
        enter play TD_Market_1 endless
        wait 2.5
        tap ImageOk/Core/CloseBtn 3
        wait 20
        state
        wait 10
        state
        wait 60
        state
        wait 20
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    std::vector<int> lives;
    for (const nlohmann::json& state : result.States()) lives.push_back(state["lives"]["Default_BadGuy"]);
    EXPECT_GT(lives.at(1), lives[0]) << "the first wave";
    // Differences are compared and not totals, so that what stood on the map before a wave cancels
    // out. If the first wave adds 100, the fifth has to add more than 200.
    EXPECT_GT(lives.at(3) - lives[2], 2 * (lives[1] - lives[0])) << "the fifth";
    // The side's own number goes from 0 to 1 between the third and the fourth state, the same
    // stretch in which the fifth wave comes.
    EXPECT_EQ(result.States()[2]["endless"]["sides"]["Default_BadGuy"], 0);
    EXPECT_EQ(result.States()[3]["endless"]["sides"]["Default_BadGuy"], 1);
}

TEST(Endless, ATowerHurtsMoreByWhatIsBoughtForIt) {
    // Two equal stretches of 18 are measured, one before and one after three purchases for the
    // tower, each with a state at its beginning and its end. The goblin's loss of life in the
    // second is then compared with that in the first.
    const ProgramResult result = PlayProgram(R"(
        enter play Challenge_Def_1_1 endless
        wait 2.5
        tap ImageOk/Core/CloseBtn 3
        give 1000
        create Tower_Archer_Lv1 35 24
        create Goblin_Guard 39 24 Default_BadGuy
        wait 1
        tap-tile 22 24
        wait 25
        state
        wait 18
        state
    )" + Strengthen("35 24") + Strengthen("35 24") +
                                             Strengthen("35 24") + R"(
        state
        wait 18
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    std::vector<int> lives;
    for (const nlohmann::json& state : result.States()) lives.push_back(state["lives"]["Default_BadGuy"]);
    // Three levels of six percent make about 18, and asking for more than 10 leaves room for a
    // shot more or less within a stretch. If the goblin lost 100 before, he has to lose more than
    // 110 now.
    EXPECT_GT(lives.at(2) - lives.at(3), (lives[0] - lives[1]) * 1.1) << "by six percent a level";
}

TEST(Endless, ItsGiftsGoToTheSideThatTheMapGivesToPlayers) {
    // Begins in the middle of a path, since the name of a side goes before it. The same taps are
    // played for both sides, and toggling each box once passes the right to join from one side to
    // the other.
    const std::string canJoin = "/Btn_Edit 5\ntap Group_IsPlayerCanJoin/CheckBox 5\ntap Edit/Core/CloseBtn 5\n";
    const ProgramResult result = PlayProgram(R"(
        enter editor TD_Market_1
        until 20 tree Btn_Menu
        wait 1
        tap Btn_Menu
        tap Btn_Influence 5
        tap Default_GoodGuy)" + canJoin + "tap Default_BadGuy" +
                                             canJoin + R"(
        tap List/Core/CloseBtn 5
        tap Menu/Core/CloseBtn 5
        tap Btn_Save 5
        wait 1
        enter play TD_Market_1 endless
        wait 0.5
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const nlohmann::json stock = result.States().at(0)["stock"];
    // The state lists a stock for both sides, so the comparison tells which of them got the gifts.
    EXPECT_GT(stock["Default_BadGuy"]["life"], stock["Default_GoodGuy"]["life"]);
}

TEST(Endless, AScriptMayGiveWithoutEnd) {
    ScriptedAssets assets;
    // 2147483647 is the largest signed number of 32 bits, and two rewards of 2000000000 make
    // 4000000000, which lies beyond it. A sum kept in such a number could not hold that and would
    // typically turn negative, which the checks below look for.
    assets.Script("Lua_Default_Global_Defence_Endless", R"(function Init()
        CMD("Enhance", "势力", "Default_GoodGuy", "All", "ExtraBlood", 2147483647)
        for i = 1, 2 do CMD("Reward", "Gold", 2000000000) end
        LowAPI.SetHeroExpRate(1000000000)
    end)");
    const ProgramResult result = PlayProgram(kEnter + R"(
        create Goblin_Big 34 25 Default_BadGuy
        wait 0.1
        hit 34 25 9999 Default_GoodGuy
        wait 0.5
        state
        tree Bar_Gold/Numbers
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const nlohmann::json hero = result.States().at(0)["hero"];
    // A life that had wrapped around to below zero would fail here.
    EXPECT_GT(hero["life"], 1'000'000);
    // However high the rate of experience, the hero's level has to stop at 10.
    EXPECT_EQ(hero["level"], 10);
    // Searches the printed bar for a number that begins with a minus, which is how an overflown
    // stock of gold would show.
    EXPECT_EQ(result.output.find("NumTF \"-"), std::string::npos) << result.output;
}

}  // namespace
}  // namespace fg
