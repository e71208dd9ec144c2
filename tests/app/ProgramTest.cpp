#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "support/Program.h"

namespace fg {
namespace {

TEST(Program, IsPlayedByCommandsAndTellsItsState) {
    ProgramResult result = PlayProgram("wait 1\nstate\nquit\n");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    auto state = nlohmann::json::parse(result.output);
    EXPECT_NEAR(state["time"].get<double>(), 1, 0.1);
}

TEST(Program, StopsAtTheFirstCommandThatFails) {
    for (const char* commands : {"dance\nstate\n", "until 1 tree Nothing\nstate\n", "wait long\nstate\n"}) {
        ProgramResult result = PlayProgram(commands);
        EXPECT_EQ(result.exitCode, 1) << commands;
        EXPECT_EQ(result.output, "") << commands;
        EXPECT_NE(result.complaints.find("line 1"), std::string::npos) << result.complaints;
    }
}

TEST(Program, EntersAScene) {
    ProgramResult result = PlayProgram("enter showcase\nstate\nquit\n");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(nlohmann::json::parse(result.output)["scene"], "Showcase");
    for (const char* place : {"enter\n", "enter moon\n", "enter showcase moon\n"}) {
        EXPECT_EQ(PlayProgram(place).exitCode, 1) << place;
    }
}

TEST(Program, RefusesOptionsThatItDoesNotKnow) {
    for (const char* option : {"--fly", "--size=1", "--lang"}) {
        EXPECT_EQ(PlayProgram("quit\n", {option}).exitCode, 1) << option;
    }
}

}  // namespace
}  // namespace fg
