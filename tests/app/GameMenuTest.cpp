/*
 * Drives whole runs of the program with scripts of commands and judges them by the printed states,
 * the complaints and the files in the save folder. Tests in which one run goes on from another
 * hand both the same --data folder. Several rest on play time: a game that was left outlasts a
 * later one until that has come as far. Others follow the menu itself: pause, mini map, language
 * and the standstill after an exit.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/TempFolder.h"
#include "engine/files/Disk.h"
#include "proto_egm_core.pb.h"
#include "support/Program.h"
#include "support/ScriptedAssets.h"

namespace fg {
namespace {

TEST(GameMenu, WhoPlaysAlonePausesSavesAndGoesOn) {
    ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1
        wait 2
        tap Btn_NowPlay
        wait 0.2
        state
        wait 2
        state
        tap Btn_NowPause
        wait 20
        state
        tap BtnGroup/Btn_Save
        until 1 tree "Saved"
        tap Btn_NowPlay
        tap TopRightBar/Btn_Setting
        wait 1
        state
        wait 1
        tap GameMenu/Core/Group/Btn_Continue
        wait 1
        state
        enter play SingleMap_Defence_Lv1_v1 save=last
        state
        tap Btn_NowPlay 2
        wait 2
        key Escape
        until 1 tree GameMenu/Core
        quit
    )");
    EXPECT_EQ(result.complaints, "");
    std::vector<nlohmann::json> games;
    for (const nlohmann::json& state : result.States()) games.push_back(state["game"]);
    // In order: paused, still paused two seconds later, after twenty seconds of play, under the
    // open menu, after Btn_Continue, and loaded again. The save is made right after the third,
    // which is why the last is compared with games[2] and not with the later ones.
    ASSERT_EQ(games.size(), 6u);
    EXPECT_GT(games[0]["time"], 1);
    EXPECT_EQ(games[0]["time"], games[1]["time"]) << "stands still";
    EXPECT_EQ(games[2]["day"], 1);
    EXPECT_EQ(games[2]["gold"], 550) << "a day's income";
    EXPECT_GT(games[4]["time"], games[3]["time"]) << "resumes, even if it was paused before the menu came";
    EXPECT_GE(games[5]["time"], games[2]["time"]) << "is there again";
}

TEST(GameMenu, WhoClosesTheWindowCanGoOnFromThere) {
    const engine::TempFolder data;
    const auto play = [&](const std::string& commands) {
        const ProgramResult result = PlayProgram(commands + "\nstate\nquit\n", {"--data", data.path.string()});
        EXPECT_EQ(result.complaints, "");
        return nlohmann::json::parse(result.output);
    };
    const auto left = play("enter play SingleMap_Defence_Lv1_v1\nbuild House_Lv1 31 25\nwait 25");
    const auto opened = play("enter play SingleMap_Defence_Lv1_v1 save=WhenYouLeft");
    EXPECT_EQ(opened["stock"], left["stock"]);
    EXPECT_EQ(opened["objects"], left["objects"]);
    EXPECT_NEAR(opened["game"]["time"], left["game"]["time"], 0.1);
}

TEST(GameMenu, WhoLeavesCanGoOnFromThere) {
    const engine::TempFolder data;
    const ProgramResult left = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1
        build House_Lv1 31 25
        wait 25
        tap TopRightBar/Btn_Setting
        tap GameMenu/Core/Group/Btn_Exit 5
        until 5 tree "Your game is kept"
        tap Result/Core/BtnGroup/Btn_Exit 5
        until 20 tree Btn_StartGame
        quit
    )",
                                           {"--data", data.path.string()});
    EXPECT_EQ(left.exitCode, 0) << left.complaints;
    const ProgramResult opened = PlayProgram("enter play SingleMap_Defence_Lv1_v1 save=WhenYouLeft\nstate\nquit\n",
                                             {"--data", data.path.string()});
    EXPECT_EQ(nlohmann::json::parse(opened.output)["objects"]["Default_GoodGuy"]["House_Lv1"], 1);
}

TEST(GameMenu, WhoLoadsAnotherGameCanGoBackToTheOneThatRan) {
    // Ends in the midst of a command: with goOn it gives, for example, tap WhenYouLeft/Btn_Load 5
    // between the menu and the confirmation.
    const std::string load = "wait 1\ntap TopRightBar/Btn_Setting\ntap GameMenu/Core/Group/Btn_Load 5\ntap ";
    const std::string goOn = "/Btn_Load 5\ntap Confirm/Core/OkBtn 5\nwait 6\nstate\n";
    const ProgramResult result = PlayProgram(
        "enter play SingleMap_Defence_Lv1_v1\nwait 1\ntap BtnGroup/Btn_Save\nbuild House_Lv1 31 25\nwait 25\n" + load +
        "Special_GUID_QuickSave_Runtime" + goOn + "wait 20\n" + load + "WhenYouLeft" + goOn + "quit\n");
    EXPECT_EQ(result.complaints, "");
    std::vector<size_t> houses;
    for (const nlohmann::json& state : result.States())
        houses.push_back(state["objects"]["Default_GoodGuy"].count("House_Lv1"));
    // The quick save is older than the house, hence 0. Loading it keeps the game that ran, with
    // the house, as WhenYouLeft, hence 1.
    EXPECT_EQ(houses, (std::vector<size_t>{0, 1}));
}

TEST(GameMenu, AGameThatWasLeftWaitsUntilItsPlayerHasComeAsFarFromAnOlderSave) {
    const engine::TempFolder data;
    std::vector<long> saves;
    std::vector<float> times;
    const auto play = [&](const std::string& save, const std::string& commands) {
        const ProgramResult result =
            PlayProgram("enter play SingleMap_Defence_Lv1_v1 " + save + "\nstate\n" + commands + "\nquit\n",
                        {"--data", data.path.string()});
        EXPECT_EQ(result.complaints, "");
        // The state comes before the commands, so this is the time at which a run starts, not
        // where it ends.
        times.push_back(result.States().at(0)["game"]["time"]);
        const auto folder = data.path / "SingleMap/Map/SingleMap_Defence_Lv1_v1/Mod/Save/Runtime";
        saves.push_back(std::ranges::count_if(std::filesystem::directory_iterator(folder),
                                              [](const auto& file) { return file.path().extension() == ".desc"; }));
    };
    play("", "wait 1\ntap BtnGroup/Btn_Save\nwait 60");
    play("save=last", "wait 25");
    play("save=last", "wait 30");
    play("save=WhenYouLeft", "wait 1");
    // The first run lasted 61 seconds. Two runs from the last save came after it, and still
    // WhenYouLeft starts at 60 or later.
    EXPECT_GE(times.back(), 60);
    play("save=WhenYouLeft", R"(
        wait 30
        tap TopRightBar/Btn_Setting
        tap GameMenu/Core/Group/Btn_Load 5
        tap WhenYouLeft/Btn_Load 5
        tap Confirm/Core/OkBtn 5
        wait 6
    )");
    // One number for each run, counted once the program has ended. The first leaves two, the
    // tapped save and the kept game; a third appears while a kept game has to wait beside a newer
    // one.
    EXPECT_EQ(saves, (std::vector<long>{2, 3, 3, 2, 3}));
}

TEST(GameMenu, AGameThatWasLeftIsGoneAfterAVictoryAlsoInARoomForFriends) {
    const engine::TempFolder data;
    const auto folder = data.path / "SingleMap/Map/SingleMap_Defence_Lv1_v1/Mod/Save/Runtime";
    PlayProgram("enter play SingleMap_Defence_Lv1_v1\nwait 25\nquit\n", {"--data", data.path.string()});
    // Were nothing kept to begin with, the last check would pass without a victory. The game in
    // the room also runs 25 seconds before it is won, so it comes as far as the one that was left.
    ASSERT_TRUE(std::filesystem::exists(folder / "WhenYouLeft.desc"));
    const ProgramResult result = PlayProgram(R"(
        enter room SingleMap_Defence_Lv1_v1
        tap Right/Btn_Join 20
        tap Btn_Ready
        tap GroupBtn/Btn_Start 5
        tap Confirm/Core/OkBtn 5
        until 20 tree TopRightBar/Btn_Setting
        wait 25
        win
        wait 3
        quit
    )",
                                             {"--data", data.path.string()});
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_FALSE(std::filesystem::exists(folder / "WhenYouLeft.desc"));
}

/// As versions kept it that didn't write beside the archive how far a game had come.
void ForgetTime(const std::filesystem::path& file) {
    Proto_EGM_FileDesc desc;
    ASSERT_TRUE(desc.ParseFromString(engine::ReadWholeFile(file).value_or("")));
    // There must be a time to forget, or the test that relies on this would try nothing new. A
    // failed ASSERT ends only this function, not its caller.
    ASSERT_GT(desc.save_gametime(), 0);
    desc.clear_save_gametime();
    // The stream is a temporary, closed at the end of this statement, so the file is complete
    // before the program starts again.
    std::ofstream(file, std::ios::binary) << desc.SerializeAsString();
}

TEST(GameMenu, AGameThatAnOlderVersionHasKeptIsGoneOnceAnotherHasComeAsFar) {
    const engine::TempFolder data;
    const auto kept = data.path / "SingleMap/Map/SingleMap_Defence_Lv1_v1/Mod/Save/Runtime/WhenYouLeft.desc";
    const auto win = [&](const char* commands) {
        const ProgramResult result =
            PlayProgram(fmt::format("enter play SingleMap_Defence_Lv1_v1\n{}\nwin\nwait 1\nquit\n", commands),
                        {"--data", data.path.string()});
        EXPECT_EQ(result.complaints, "");
        return std::filesystem::exists(kept);
    };
    PlayProgram("enter play SingleMap_Defence_Lv1_v1\nwait 60\nquit\n", {"--data", data.path.string()});
    ForgetTime(kept);
    // The kept game had run for about 60 seconds: a victory after 25 leaves it, one after 60 from
    // a new start removes it.
    EXPECT_TRUE(win("wait 25"));
    EXPECT_FALSE(win("wait 60"));
}

TEST(GameMenu, NobodyIsLedBackToAGameThatWasLostOrWonAsItWasLeft) {
    // With the shared wait the first two quit 1 and 3.5 seconds after the blow, so both early and
    // late after a defeat; the last one fells a boss instead.
    const char* endings[] = {"hit 29 31 99999 Default_BadGuy\nwait 0.5", "hit 29 31 99999 Default_BadGuy\nwait 3",
                             "create Boss_RockMan 24 24 Default_BadGuy\nwait 0.2\nhit 24 24 99999 Default_GoodGuy"};
    for (const char* ending : endings) {
        // A folder for each ending, so that no game kept by an earlier one is found. After 25
        // seconds a mere quit would keep a game, as other tests show.
        const engine::TempFolder data;
        const ProgramResult result =
            PlayProgram(std::string("enter play SingleMap_Defence_Lv1_v1\nwait 25\n") + ending + "\nwait 0.5\nquit\n",
                        {"--data", data.path.string()});
        EXPECT_EQ(result.exitCode, 0) << result.complaints;
        const auto folder = data.path / "SingleMap/Map/SingleMap_Defence_Lv1_v1/Mod/Save/Runtime";
        EXPECT_FALSE(std::filesystem::exists(folder / "WhenYouLeft.desc")) << ending;
    }
}

TEST(GameMenu, TheMiniMapCanBeSwitchedOffWhileOnePlays) {
    ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1
        until 2 tree MiniMap/Land/Map
        tap TopRightBar/Btn_Setting 5
        tap Btn_RenderSetting 5
        tap Setting_IsShowMiniMap/Switch 5
        tap Settings/Core/CloseBtn 5
        tree TopRightBar
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    // The until has found the mini map before the switch, and only the last tree prints, so this
    // looks at the bar after it.
    EXPECT_EQ(result.output.find("MiniMap"), std::string::npos) << result.output;
}

TEST(GameMenu, WhatIsSaidAndAskedFollowsTheLanguage) {
    // Two taps on Setting_Language/Btn lead from English to Chinese and two more back. What
    // already stands on the screen has to follow: the talk, the task, the day and the pause. The
    // third pair comes after a level-up sheet was opened, which must be gone afterwards.
    const ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1 talks=shown
        until 3 tree "Up already?"
        key Escape
        tap Btn_RenderSetting 5
        tap Setting_Language/Btn 5
        tap Setting_Language/Btn 5
        until 1 tree "起这么早？"
        tap Settings/Core/CloseBtn 5
        wait 3
        tap TalkBar/TouchBlock
        wait 3
        tap TalkBar/TouchBlock
        until 5 tree "建造民居：0/1"
        tap TopRightBar/Btn_Setting 5
        tap Btn_RenderSetting 5
        until 1 tree "第 1 天"
        tap Setting_Language/Btn 5
        tap Setting_Language/Btn 5
        until 1 tree "House: 0 of 1 built"
        until 1 tree "Day 1"
        until 1 tree "Paused"
        enter play SingleMap_Defence_Lv3_v1 endless
        tap ImageOk/Core/CloseBtn 5
        tap AnA_Bar/Btn_LevelUp 5
        until 1 tree ObjectLevelUp
        tap TopRightBar/Btn_Setting 5
        tap Btn_RenderSetting 5
        tap Setting_Language/Btn 5
        tap Setting_Language/Btn 5
        tap Settings/Core/CloseBtn 5
        wait 1
        tree
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(result.output.find("ObjectLevelUp"), std::string::npos) << "a sheet in two languages";
}

TEST(GameMenu, TheFightStandsStillWhileTheGateFallsShutOnIt) {
    ScriptedAssets assets;
    const ProgramResult result = PlayProgram(R"(
        enter levels
        wait 1
        tap SkipBtn
        wait 1
        tap SingleMap_Defence_Lv1_v1
        wait 1
        tap Btn_Start
        until 20 tree TopRightBar/Btn_Setting
        send Goblin_Skinny 5
        hit 29 31 99999 Default_BadGuy
        until 10 tree "Defeat"
        tap Result/Core/BtnGroup/Btn_Exit 5
        state
        wait 0.3
        state
        quit
    )");
    const std::vector<nlohmann::json> states = result.States();
    ASSERT_EQ(states.size(), 2u) << result.complaints;
    // A missing checksum has to stop the test here, for operator[] on a const object may not be
    // asked for a key that isn't there. Goblins were sent before, so there is something to move in
    // the 0.3 seconds between the states.
    ASSERT_TRUE(states[0].contains("checksum"));
    EXPECT_EQ(states[0]["checksum"], states[1]["checksum"]);
}

}  // namespace
}  // namespace fg
