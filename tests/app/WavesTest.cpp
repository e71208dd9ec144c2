#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/TempFolder.h"
#include "support/Program.h"

namespace fg {
namespace {

std::vector<nlohmann::json> StatesOf(const ProgramResult& result) {
    std::istringstream lines(result.output);
    std::vector<nlohmann::json> states;
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with("{")) states.push_back(nlohmann::json::parse(line));
    }
    return states;
}

TEST(Waves, AreToldAndComeByThemselves) {
    for (const char* map : {"SingleMap_Defence_Lv1_v1", "SingleMap_TD_Lv1_v1"}) {
        SCOPED_TRACE(map);
        const ProgramResult result =
            PlayProgram(std::string("enter play ") + map + "\nwait 2\nstate\nwait 60\nstate\nquit\n");
        EXPECT_EQ(result.complaints, "");
        const auto states = StatesOf(result);
        ASSERT_EQ(states.size(), 2u);
        EXPECT_EQ(states[0]["waves"]["told"].size(), 1u);
        EXPECT_EQ(states[0]["objects"]["Default_BadGuy"].size(), 1u) << "portals alone";
        EXPECT_GT(states[1]["objects"]["Default_BadGuy"].size(), 1u);
    }
}

/// Waits until somebody says something, and reads it to its end.
std::string ReadTalks(int count) {
    std::string commands;
    for (int i = 0; i < count; ++i)
        commands += "until 400 tree TalkBar/TouchBlock\nwait 9\ntap TalkBar/TouchBlock\nwait 0.5\n";
    return commands;
}

// By the buttons that a player taps, with towers that stand at once
TEST(Waves, TheFirstLevelIsWonAndLeadsOn) {
    const ProgramResult result = PlayProgram(R"(
        enter levels
        wait 1
        tap SkipBtn
        wait 2
        tap SingleMap_Defence_Lv1_v1
        wait 1
        tap Btn_Start
        until 20 tree TopRightBar/Btn_Setting
        create Tower_Archer_Lv3 22 28
        create Tower_Archer_Lv3 34 28
        create Tower_Archer_Lv3 34 32
        create Tower_Archer_Lv3 22 32
        create Tower_Archer_Lv3 30 36
        create Tower_Archer_Lv3 26 24
    )" + ReadTalks(5) + R"(
        until 600 tree "Victory!"
        wait 2
        state
        tap Btn_Exit
        until 10 tree LevelRoot
        wait 1
        tap SingleMap_Defence_Lv2_v1
        wait 1
        tap Btn_Start
        until 20 tree TopRightBar/Btn_Setting
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(StatesOf(result).at(0)["result"], "won");
}

TEST(Waves, WhoBuildsNothingLosesAndTriesAgain) {
    const ProgramResult result = PlayProgram(R"(
        enter levels
        wait 1
        tap SkipBtn
        wait 2
        tap SingleMap_Defence_Lv1_v1
        wait 1
        tap Btn_Start
        until 20 tree TopRightBar/Btn_Setting
    )" + ReadTalks(4) + R"(
        hit 30 31 2900
        until 600 tree "Defeat"
        wait 2
        tap Btn_Exit
        until 10 tree LevelRoot
        wait 1
        tap SingleMap_Defence_Lv1_v1
        wait 1
        tap Btn_Start
        until 20 tree TopRightBar/Btn_Setting
        wait 1
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const auto again = StatesOf(result).at(0);
    EXPECT_LT(again["game"]["time"], 5);
    EXPECT_EQ(again["homebases"]["Default_GoodGuy"], 3000);
}

// In the middle of a wave, with another one told, and units that were sent and haven't set out yet
TEST(Waves, ASavedGameGoesOnAlikeEveryTime) {
    const engine::TempFolder saved;
    const auto play = [](const std::string& commands, const std::filesystem::path& data) {
        const ProgramResult result = PlayProgram(commands, {"--data", data.string(), "--seed", "7"});
        EXPECT_EQ(result.complaints, "");
        return StatesOf(result);
    };
    const auto before = play(R"(
        enter play SingleMap_Defence_Lv1_v1
        wait 1
        build Tower_Archer_Lv1 22 28
        build Tower_Archer_Lv1 34 28
        wait 54.5
        send Goblin_Bee 5
        send Goblin_Spear 20
        wait 3
        tap BtnGroup/Btn_Save
        wait 0.1
        state
        quit
    )",
                             saved.path);
    ASSERT_EQ(before.size(), 1u);

    std::string goOn = "enter play SingleMap_Defence_Lv1_v1 save=last\n";
    for (int i = 0; i < 300; ++i) goOn += "state\nwait 0.1\n";
    std::vector<std::vector<nlohmann::json>> games;
    for (int i = 0; i < 2; ++i) {
        const engine::TempFolder copy;
        std::filesystem::copy(saved.path, copy.path, std::filesystem::copy_options::recursive);
        games.push_back(play(goOn + "quit\n", copy.path));
        ASSERT_EQ(games.back().size(), 300u);
    }
    EXPECT_EQ(games[0][0]["objects"], before[0]["objects"]);
    EXPECT_EQ(games[0][0]["waves"]["coming"], before[0]["waves"]["coming"]);
    EXPECT_EQ(games[0][0]["waves"]["told"].size(), before[0]["waves"]["told"].size());
    for (size_t i = 0; i < 300; ++i)
        ASSERT_EQ(games[0][i]["checksum"], games[1][i]["checksum"]) << "after " << i << " tenths of a second";
    EXPECT_NE(games[0][0]["checksum"], games[0][299]["checksum"]);
}

}  // namespace
}  // namespace fg
