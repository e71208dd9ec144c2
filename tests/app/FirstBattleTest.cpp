#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "support/Program.h"

namespace fg {
namespace {

/// What is left of the first level's home base, of 3,000, a minute after 25 goblins were sent against it.
int HomeAfterRaid(const std::string& defenders) {
    const ProgramResult result = PlayProgram("enter play SingleMap_Defence_Lv1_v1\nwait 1\n" + defenders +
                                             "send Goblin_Infentry 25\nwait 60\nstate\nquit\n");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    return nlohmann::json::parse(result.output)["homebases"]["Default_GoodGuy"];
}

TEST(FirstBattle, GoblinsWearTheHomeBaseDownUnlessSoldiersStandInBetween) {
    std::string soldiers;
    for (int i = 0; i < 15; ++i) {
        // On both roads, for nobody knows from which portal they come.
        soldiers += "create Infentry_Lv2 " + std::to_string(33 + i % 4) + " " + std::to_string(35 + i / 4) + "\n";
        soldiers += "create Infentry_Lv2 " + std::to_string(21 + i % 4) + " " + std::to_string(24 + i / 4) + "\n";
    }
    EXPECT_LT(HomeAfterRaid(""), 2400);
    EXPECT_GT(HomeAfterRaid(soldiers), 2700);
}

}  // namespace
}  // namespace fg
