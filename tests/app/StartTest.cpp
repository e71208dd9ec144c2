#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/TempFolder.h"
#include "engine/files/Disk.h"
#include "support/Program.h"

namespace fg {
namespace {

TEST(Start, LeadsFromTheFirstQuestionToTheMenuAndAsksOnlyOnce) {
    engine::TempFolder data;
    ProgramResult first = PlayProgram(R"(
        enter start
        until 3 tree FirstQuestion/Core/OkBtn
        wait 0.6
        tap FirstQuestion/Core/OkBtn
        wait 0.6
        tap ScreenTouch
        until 1 tree "read and accept"
        wait 0.6
        tap Message/Core/OkBtn
        wait 0.6
        tap CheckBox
        tap ScreenTouch
        until 3 tree "Welcome to Farrowgate!"
        wait 0.6
        tap Announcement/Core/Btn_Ok
        quit
    )",
                                      {"--data", data.path.string()});
    EXPECT_EQ(first.exitCode, 0) << first.complaints;
    EXPECT_EQ(first.complaints, "");

    ProgramResult second = PlayProgram(R"(
        enter start
        wait 0.5
        tap ScreenTouch
        until 3 tree "Welcome to Farrowgate!"
        wait 0.6
        tap Announcement/Core/CloseBtn
        wait 0.6
        tap Btn_EGM
        tap Message/Core/OkBtn 5
        tap Group_Top/Btn_Back 5
        until 5 tree Btn_StartGame
        wait 2
        tap Btn_StartGame
        quit
    )",
                                       {"--data", data.path.string()});
    EXPECT_EQ(second.exitCode, 0) << "the news come once\n" << second.complaints;
}

TEST(Start, AMapIsPlayedAndLeftAgain) {
    ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1
        until 1 tree TopRightBar/Btn_Setting
        enter menu
        wait 2
        tap Btn_StartGame
        until 3 tree SkipBtn
        wait 1
        tap SkipBtn
        wait 2
        tap SingleMap_Defence_Lv1_v1
        wait 1
        tap Btn_Start
        until 10 tree TopRightBar/Btn_Setting
        state
        wait 1
        tap Btn_Setting
        wait 0.6
        tap Btn_Exit
        tap BtnGroup/Btn_Exit 3
        until 10 tree LevelRoot
        wait 2
        key Escape
        until 3 tree Btn_StartGame
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(result.complaints, "");
    EXPECT_EQ(nlohmann::json::parse(result.output)["scene"], "GamePlay");
}

TEST(Start, WhoPlaysIsChosenByWords) {
    const std::string play = "enter play SingleMap_Defence_Lv1_v1 ";
    ProgramResult result = PlayProgram(play + "hero=Dwarf towers=all name=\"Kim K\" save=last\nstate\nquit\n");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    for (const char* mistake : {"hero=Nobody", "colour=red", "towers", "save=NoSuch"}) {
        EXPECT_NE(PlayProgram(play + mistake + "\nuntil 1 tree TopBar\nquit\n").exitCode, 0) << mistake;
    }
}

TEST(Start, EveryScreenBehindTheMenuLeadsBack) {
    const std::pair<std::string, std::string> places[] = {
        {"levels", "tap SkipBtn\nwait 0.6\ntap Btn_Back"},
        {"lobby", "tap Btn_Back"},
        {"workspace", "tap Message/Core/OkBtn\nwait 0.6\ntap Btn_Back"}};
    for (const auto& [place, way] : places) {
        ProgramResult result =
            PlayProgram("enter " + place + "\nwait 2\n" + way + "\nuntil 5 tree Btn_StartGame\nquit\n");
        EXPECT_EQ(result.exitCode, 0) << place << ": " << result.complaints;
    }
}

TEST(Start, SettingsHoldAtOnceAndAreKept) {
    engine::TempFolder data;
    const std::vector<std::string> options{"--data", data.path.string()};
    const std::string open = "enter menu\nwait 2\ntap Btn_Setting\nwait 1\n";
    ProgramResult first = PlayProgram(open + R"(
        tap Setting_Language/Btn
        wait 0.6
        tap Setting_Language/Btn
        until 1 tree "设置"
        key F11
        wait 0.6
        tap Setting_FullScreen/Switch
        quit
    )",
                                      options);
    EXPECT_EQ(first.exitCode, 0) << first.complaints;
    const std::string kept = engine::ReadWholeFile(data.path / "Entries.json").value_or("");
    EXPECT_NE(kept.find(R"("Key_FullScreen": false)"), std::string::npos) << "the switch follows the key\n" << kept;
    ProgramResult second = PlayProgram(open + "until 1 tree \"中文\"\nuntil 1 tree \"Settings\"\nquit\n", options);
    EXPECT_EQ(second.exitCode, 0) << "what the command line says goes first\n" << second.complaints;
}

TEST(Start, WhoSaysNoLeavesAndIsAskedAgain) {
    engine::TempFolder data;
    for (int start = 0; start < 2; ++start) {
        ProgramResult result = PlayProgram(
            "enter start\nuntil 3 tree FirstQuestion/Core/CancelBtn\nwait 0.6\ntap FirstQuestion/Core/CancelBtn\n"
            "wait 5\nstate\n",
            {"--data", data.path.string()});
        EXPECT_EQ(result.exitCode, 0) << result.complaints;
        EXPECT_EQ(result.output, "") << "it went on";
    }
}

}  // namespace
}  // namespace fg
