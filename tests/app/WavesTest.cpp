#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <sstream>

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

}  // namespace
}  // namespace fg
