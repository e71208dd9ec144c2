#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <sstream>

#include "support/Program.h"

namespace fg {
namespace {

/// On the first level, before its own goblins come: beside the only road that is left.
std::string Wave(const std::string& tower) {
    return "enter menu\nwait 1\nenter play SingleMap_Defence_Lv1_v1\nwait 1\nremove 4 35\ncreate " + tower +
           " 41 27\nwait 20\nsend Goblin_Skinny 8\nwait 30\nstate\n";
}

TEST(TowersInTheGame, EachKillsAWaveAtAnyFrameRate) {
    const std::vector<std::string> towers = {"Archer", "Cannon", "Ice",   "Fire",
                                             "Sniper", "Curse",  "Totem", "DwarfBuild"};
    std::string commands;
    for (const std::string& tower : towers) commands += Wave("Tower_" + tower + "_Lv3");
    for (const std::vector<std::string>& options : {std::vector<std::string>{}, {"--fast", "20"}}) {
        const ProgramResult result = PlayProgram(commands + "quit\n", options);
        EXPECT_EQ(result.exitCode, 0) << result.complaints;
        EXPECT_EQ(result.complaints, "");
        std::istringstream lines(result.output);
        for (const std::string& tower : towers) {
            std::string line;
            ASSERT_TRUE(std::getline(lines, line)) << tower;
            const auto state = nlohmann::json::parse(line);
            const auto& goblins = state["objects"]["Default_BadGuy"];
            EXPECT_GE(state["kills"].value("Tower_" + tower + "_Lv3", 0), 4) << tower << state["kills"];
            EXPECT_FALSE(goblins.contains("Goblin_Skinny")) << tower << (options.empty() ? "" : " at 20") << goblins;
        }
    }
}

}  // namespace
}  // namespace fg
