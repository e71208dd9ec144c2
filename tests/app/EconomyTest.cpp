#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <sstream>

#include "support/Program.h"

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
    std::istringstream lines(result.output);
    std::vector<nlohmann::json> states;
    for (std::string line; std::getline(lines, line);) states.push_back(nlohmann::json::parse(line));
    ASSERT_EQ(states.size(), 2u);
    const auto& daily = states[0]["daily"]["Default_GoodGuy"];
    const auto &before = states[0]["stock"]["Default_GoodGuy"], &after = states[1]["stock"]["Default_GoodGuy"];
    EXPECT_EQ(daily["gold"], 50 + 8) << "castle and house";
    EXPECT_EQ(daily["population"], 8 + 4 - 2 - 2) << "who is free";
    EXPECT_NEAR(daily["stone"], 3 * 0.85, 0.01) << "three rocks in reach";
    EXPECT_GT(daily["wood"], 5);
    for (const auto& [kind, room] : {std::pair("gold", 1000.0f), std::pair("wood", 60.0f), std::pair("stone", 50.0f)}) {
        const float inTwoDays = before[kind].get<float>() + 2 * daily[kind].get<float>();
        EXPECT_NEAR(after[kind].get<float>(), std::min(inTwoDays, room), 0.01) << kind;
    }
}

}  // namespace
}  // namespace fg
