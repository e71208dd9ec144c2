#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <sstream>

#include "support/Program.h"

namespace fg {
namespace {

using Json = nlohmann::json;

/// What each `state` of the commands said.
std::vector<Json> PlayOnMap(const std::string& commands) {
    ProgramResult result = PlayProgram("enter showcase terrain\nlook 45 45 12\n" + commands + "quit\n");
    EXPECT_EQ(result.exitCode, 0);
    EXPECT_EQ(result.complaints, "");
    return result.States();
}

TEST(MapTour, PansZoomsTurnsAndTapsTiles) {
    std::vector<Json> states = PlayOnMap(R"(
        state
        drag-tile 45 45 48 42 0.4
        state
        wheel 1
        wait 1
        state
        key E 0.5
        wait 1
        tap-tile 43 47
        state
    )");
    ASSERT_EQ(states.size(), 4u);
    auto focus = [&](int state, int axis) { return states[state]["camera"]["focus"][axis].get<float>(); };
    EXPECT_NEAR(focus(1, 0), focus(0, 0) - 3, 0.01f) << "the ground comes along";
    EXPECT_NEAR(focus(1, 1), focus(0, 1) + 3, 0.01f);
    EXPECT_NEAR(states[2]["camera"]["size"].get<float>(), 12 - 4.8f, 0.01f);
    EXPECT_NEAR(focus(2, 0), focus(1, 0), 0.01f);
    EXPECT_GT(states[3]["camera"]["yaw"].get<float>(), states[2]["camera"]["yaw"].get<float>() + 30);
    EXPECT_FALSE(states[2].contains("tappedTile")) << "a drag is no tap";
    EXPECT_EQ(states[3]["tappedTile"], Json({43, 47}));
}

TEST(MapTour, GamesAreLookedAtWithinTheirLimits) {
    ProgramResult result = PlayProgram(R"(
        enter menu
        wait 2
        tap Btn_Setting
        wait 1
        tap Setting_IsShowFPS/Switch
        wait 1
        enter play SingleMap_TD_Lv1_v1
        until 2 tree 60FPS
        wheel -5
        wait 1
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(Json::parse(result.output)["camera"]["size"], 18);
}

TEST(MapTour, HomesAndPortalsStandOnTheMaps) {
    ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1
        state
        enter play SingleMap_TD_Lv1_v1
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(result.complaints, "");
    std::istringstream lines(result.output);
    std::string line;
    for (const char* home : {"Homebase_Defence_Lv1", "Homebase_TD_Lv1"}) {
        ASSERT_TRUE(std::getline(lines, line));
        const Json objects = Json::parse(line)["objects"];
        EXPECT_EQ(objects["Default_GoodGuy"][home], 1);
        EXPECT_GT(objects["Default_BadGuy"]["Goblin_Portal"], 0);
    }
}

TEST(MapTour, WhatWasBuiltIsThereAgain) {
    ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1
        create House_Lv1 24 26
        create Wall_Lv1 28 22
        wait 2
        tap BtnGroup/Btn_Save
        until 1 tree "Saved"
        remove 28 22
        enter play SingleMap_Defence_Lv1_v1 save=last
        state
        enter play SingleMap_Defence_Lv1_v1
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const std::vector<Json> states = result.States();
    ASSERT_EQ(states.size(), 2u);
    EXPECT_EQ(states[0]["objects"]["Default_GoodGuy"],
              Json({{"Hero_Knight", 1}, {"Homebase_Defence_Lv1", 1}, {"House_Lv1", 1}, {"Wall_Lv1", 1}}));
    EXPECT_EQ(states[1]["objects"]["Default_GoodGuy"], Json({{"Hero_Knight", 1}, {"Homebase_Defence_Lv1", 1}}));
}

TEST(MapTour, TilesThatAFingerCannotReachAreErrors) {
    ProgramResult result = PlayProgram("enter showcase terrain\nlook 45 45 7\ntap-tile 5 5\n");
    EXPECT_EQ(result.exitCode, 1);
    EXPECT_NE(result.complaints.find("out of view"), std::string::npos) << result.complaints;
}

}  // namespace
}  // namespace fg
