#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <sstream>

#include "support/Program.h"

namespace fg {
namespace {

std::vector<nlohmann::json> StatesOf(const std::string& output) {
    std::vector<nlohmann::json> states;
    std::istringstream lines(output);
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with("{")) states.push_back(nlohmann::json::parse(line));
    }
    return states;
}

TEST(Building, FromTheFirstTapToTheFirstTowers) {
    const ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv1_v1
        wait 1
        tap BuildBtnGroup/Btn
        wait 0.5
        tap Btn_Tower
        wait 0.1
        tap Tower_Archer_Lv1
        wait 0.5
        drag-tile 30 25 36 16 0.3
        tree MsgBar
        tap Btn_Cancel
        wait 0.5
        state
        tap BuildBtnGroup/Btn
        wait 0.5
        tap Btn_Tower
        wait 0.1
        tap Tower_Archer_Lv1
        wait 0.5
        tap Btn_OK
        wait 0.5
        tap Btn_OK
        wait 0.5
        key Escape
        wait 0.5
        state
        quit
    )");
    EXPECT_EQ(result.exitCode, 0);
    EXPECT_EQ(result.complaints, "");
    EXPECT_NE(result.output.find("No energy here"), std::string::npos) << "behind the hill";
    const std::vector<nlohmann::json> states = StatesOf(result.output);
    ASSERT_EQ(states.size(), 2u);
    EXPECT_EQ(states[0]["game"]["gold"], 500) << "nothing was built";
    EXPECT_EQ(states[0]["timeScale"], 1);
    EXPECT_EQ(states[1]["objects"]["Default_GoodGuy"]["Tower_Archer_Lv1"], 2) << "the second beside the first";
    EXPECT_LT(states[1]["game"]["gold"], 310);
    EXPECT_EQ(states[1]["timeScale"], 1) << "the game goes on";
}

}  // namespace
}  // namespace fg
