#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "support/Program.h"

namespace fg {
namespace {

TEST(Building, FromTheFirstTapToTheFirstTowers) {
    const ProgramResult result = PlayProgram(R"(
        enter play Challenge_Def_1_1
        wait 1
        tap BuildBtnGroup/Btn
        wait 0.5
        tap Btn_Tower
        wait 0.1
        tap Tower_Archer_Lv1
        wait 0.5
        drag 640 360 530 330 0.3
        tree MsgBar
        state
        tap Target/Btn_Cancel
        wait 0.5
        state
        tap BuildBtnGroup/Btn
        wait 0.5
        tap Btn_Tower
        wait 0.1
        tap Tower_Archer_Lv1
        wait 0.5
        tap-at 760 460
        tap Btn_OK
        wait 0.5
        tap Btn_OK
        wait 0.5
        key Escape
        wait 0.5
        state
        tap-at 760 460
        until 2 tree "Archer tower Lv.1"
        wait 0.5
        wheel 1
        wait 0.5
        state
        drag 300 450 500 450 0.2
        state
        quit
    )");
    EXPECT_EQ(result.exitCode, 0);
    EXPECT_EQ(result.complaints, "");
    EXPECT_NE(result.output.find("There is no room here"), std::string::npos) << "in the castle";
    const std::vector<nlohmann::json> states = result.States();
    ASSERT_EQ(states.size(), 5u);
    EXPECT_EQ(states[0]["timeScale"], 0) << "the game waits for who plans";
    EXPECT_EQ(states[1]["game"]["gold"], 500) << "nothing was built";
    EXPECT_EQ(states[1]["timeScale"], 1);
    EXPECT_EQ(states[2]["objects"]["Default_GoodGuy"]["Tower_Archer_Lv1"], 2) << "the second beside the first";
    EXPECT_LT(states[2]["game"]["gold"], 310);
    EXPECT_EQ(states[2]["timeScale"], 1) << "the game goes on";
    EXPECT_LT(states[3]["camera"]["size"], states[2]["camera"]["size"]) << "an open bar holds no map";
    EXPECT_NE(states[4]["camera"]["focus"], states[3]["camera"]["focus"]);
}

TEST(Building, YesAndNoHangOverTheRoofToo) {
    const ProgramResult result = PlayProgram(R"(
        enter play Challenge_Def_1_1
        wait 1
        tap BuildBtnGroup/Btn
        wait 0.5
        tap Wall_Lv1
        wait 0.5
        tap-at 675 402
        wait 0.5
        tap-at 675 402
        wait 0.5
        tap-at 675 402
        wait 0.5
        state
        drag 600 410 600 310 0.3
        state
        tap SUI_ConfirmBar/Buttons/Btn_Cancel
        wait 0.5
        state
        quit
    )");
    EXPECT_EQ(result.exitCode, 0);
    EXPECT_EQ(result.complaints, "");
    const std::vector<nlohmann::json> states = result.States();
    ASSERT_EQ(states.size(), 3u);
    EXPECT_NE(states[1]["camera"]["focus"], states[0]["camera"]["focus"]) << "a drag is meant for what lies below";
    EXPECT_EQ(states[2]["objects"]["Default_GoodGuy"]["Wall_Lv1"], 3) << "a row is placed with taps at one place";
    EXPECT_EQ(states[2]["timeScale"], 1);
}

TEST(Building, TheGameWaitsForWhoReadsAboutABuilding) {
    const ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1
        wait 1
        tap BuildBtnGroup/Btn
        wait 1
        tap House_Lv1/Btn_Build/Btn_Help
        wait 1
        state
        tap MetaHelp/Core/OkBtn
        wait 1
        state
        quit
    )");
    EXPECT_EQ(result.complaints, "");
    const std::vector<nlohmann::json> states = result.States();
    ASSERT_EQ(states.size(), 2u);
    EXPECT_EQ(states[0]["timeScale"], 0);
    EXPECT_EQ(states[1]["timeScale"], 1);
}

TEST(Building, ATowerComesToTheFoundationThatIsTapped) {
    for (const char* way : {"tap BuildBtnGroup/Btn\nwait 0.5\ntap Tower_Archer_Lv1\nwait 0.5\ntap-at 385 237\n",
                            "tap-at 385 237\nwait 0.5\ntap Tower_Archer_Lv1\nwait 0.5\n"}) {
        const ProgramResult result = PlayProgram(std::string("enter play SingleMap_TD_Lv1_v1\nwait 1\n") + way + R"(
            tap Btn_OK
            wait 0.5
            key Escape
            wait 0.5
            tap-at 385 237
            until 2 tree "Archer tower Lv.1"
            quit
        )");
        EXPECT_EQ(result.exitCode, 0) << way;
        EXPECT_EQ(result.complaints, "") << way;
    }
}

TEST(Building, WhoLeavesWithAPlanInHandBeginsAnew) {
    const ProgramResult result = PlayProgram(R"(
        enter play Challenge_Def_1_1
        wait 1
        tap BuildBtnGroup/Btn
        wait 0.5
        tap Sawmill
        wait 0.5
        enter start
        wait 1
        enter play Challenge_Def_1_1
        wait 1
        state
        tap BuildBtnGroup/Btn
        wait 0.5
        tap Wall_Lv1
        wait 0.5
        tap Btn_OK
        wait 0.5
        tap Btn_OK
        wait 0.5
        tap Btn_OK
        wait 0.5
        state
        quit
    )");
    EXPECT_EQ(result.exitCode, 0);
    EXPECT_EQ(result.complaints, "");
    const std::vector<nlohmann::json> states = result.States();
    ASSERT_EQ(states.size(), 2u);
    EXPECT_EQ(states[0]["timeScale"], 1);
    EXPECT_EQ(states[1]["objects"]["Default_GoodGuy"]["Wall_Lv1"], 3) << "one beside the other";
}

TEST(Building, AQuarryTellsOfAStorehouseAndOfRocksThatAreMissing) {
    const ProgramResult result = PlayProgram(R"(
        enter play Challenge_Def_1_1
        wait 1
        create Storage_Lv1 31 31
        wait 1
        tap BuildBtnGroup/Btn
        wait 0.5
        tap Quarry
        wait 0.5
        until 1 tree package-variant
        tap-at 640 500
        until 1 tree "<color=bad>+0"
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
}

TEST(Building, WhoRebuildsInAPauseFindsThePlaceFree) {
    const ProgramResult result = PlayProgram(R"(
        enter play Challenge_Def_1_1
        wait 1
        create House_Lv1 33 24
        wait 0.5
        tap Btn_NowPlay
        wait 0.5
        tap-tile 33 24
        wait 0.5
        tap OperateBtns/Delete/Bg
        wait 0.5
        tap Core/OkBtn
        wait 1.2
        build Tower_Archer_Lv1 33 24
        quit
    )");
    EXPECT_EQ(result.exitCode, 0);
    EXPECT_EQ(result.complaints, "");
}

TEST(Building, WhereNothingCanStandASentenceSaysWhy) {
    const struct {
        const char *map, *build, *why;
    } cases[] = {
        {"SingleMap_Defence_Lv3_v1", "create Infentry_Lv1 22 30\nwait 1\nbuild House_Lv1 22 28", "No energy here"},
        {"SingleMap_Defence_Lv1_v1", "create Infentry_Lv1 10 34\nwait 1\nbuild House_Lv1 8 35",
         "this is the goblins' ground"},
        {"SingleMap_TD_Lv1_v1", "build Tower_Archer_Lv1 24 24", "Towers need a free foundation"},
        {"SingleMap_TD_Lv1_v1", "create TD_TowerFoundation 24 24 Default_BadGuy\nbuild Tower_Archer_Lv1 24 24",
         "This foundation belongs to somebody else"}};
    for (const auto& [map, build, why] : cases) {
        const ProgramResult result =
            PlayProgram(std::string("enter play ") + map + "\nwait 0.5\n" + build + "\nquit\n");
        EXPECT_NE(result.complaints.find(why), std::string::npos) << build << ": " << result.complaints;
    }
}

TEST(Building, ACardCanBeDraggedOntoTheLand) {
    // To the second, a finger goes sideways and ends not far above the bar; the third begins on the button that tells
    // more.
    const std::pair<std::string, std::string> ways[] = {
        {"330 100", "830 400"}, {"330 190", "760 265"}, {"445 190", "830 400"}};
    for (const auto& [grip, place] : ways) {
        const ProgramResult result = PlayProgram(R"(
            enter play Challenge_Def_1_1
            wait 1
            tap BuildBtnGroup/Btn
            wait 0.5
            drag )" + grip + " " + place + R"( 0.3
            wait 0.5
            tap Btn_OK
            wait 0.5
            key Escape
            wait 0.5
            tap-at )" + place + R"(
            until 2 tree "House Lv.1"
            quit
        )");
        EXPECT_EQ(result.exitCode, 0) << grip << " to " << place << ": " << result.complaints;
    }
}

// The plan closes by itself when the money is gone, and the ground lies where "Done" was.
TEST(Building, WhoTapsDoneAfterTheLastTowerSendsNobodyThere) {
    // Each tower makes the next one dearer: with 47 more, the fifth would be paid at the price of the fourth.
    for (const char* more : {"", "give 47\n"}) {
        const ProgramResult result = PlayProgram(std::string("enter play SingleMap_Defence_Lv2_v1\n") + more + R"(
            wait 1
            see 31 33
            tap BuildBtnGroup/Btn
            wait 0.5
            tap Btn_Tower
            wait 0.1
            tap Tower_Archer_Lv1/Btn_Build
            wait 0.5
            state
            tap Btn_OK
            wait 0.5
            tap Btn_OK
            wait 0.5
            tap Btn_OK
            wait 0.5
            tap Btn_OK
            tap-at 1073 68
            wait 2
            state
            tap-at 1073 68
            wait 2
            state
            quit
        )");
        ASSERT_EQ(result.exitCode, 0) << result.complaints;
        const auto states = result.States();
        EXPECT_EQ(states.at(1)["hero"]["at"], states[0]["hero"]["at"]) << more;
        EXPECT_NE(states.at(2)["hero"]["at"], states[0]["hero"]["at"]) << "later the ground is meant";
    }
}

}  // namespace
}  // namespace fg
