/*
 * Runs scripted games and looks at what the fog leaves to be seen, first by the numbers in the
 * printed states, then by what the tree of shown things contains. The test about saving starts the
 * program twice on one temporary data folder, so that the second run can load what the first has
 * saved.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/TempFolder.h"
#include "support/Program.h"

namespace fg {
namespace {

using Json = nlohmann::json;

TEST(Fog, PartsWhereTheHeroGoesAndStaysSoInASavedGame) {
    const engine::TempFolder folder;
    const auto play = [&](const std::string& option, const std::string& commands) {
        const ProgramResult result =
            PlayProgram("enter play SingleMap_Defence_Lv1_v1 " + option + "\nwait 1\n" + commands + "quit\n",
                        {"--data", folder.path.string()});
        EXPECT_EQ(result.exitCode, 0) << result.complaints;
        return result.output;
    };
    const std::string output = play("", R"(
        state
        tap-tile 39 22
        wait 6
        state
        tap BtnGroup/Btn_Save
        until 10 tree Saved
    )");
    // A state is one line, so the first line break parts the two; the rest parses only because
    // nothing else is printed.
    const size_t middle = output.find('\n');
    ASSERT_NE(middle, std::string::npos);
    const Json before = Json::parse(output.substr(0, middle))["fog"], after = Json::parse(output.substr(middle))["fog"];
    EXPECT_GT(after["seen"], before["seen"]);
    EXPECT_GT(after["known"], before["known"]);

    const Json loaded = Json::parse(play("save=last", "state\n"))["fog"];
    EXPECT_EQ(loaded["known"], after["known"]);
}

TEST(Fog, HidesWhatHangsOverABuildingWithIt) {
    const ProgramResult result = PlayProgram(R"(
        enter play Challenge_Def_1_1
        see 20 28
        create House_Lv1 15 32 Default_BadGuy
        create House_Lv1 17 28 Default_BadGuy
        wait 12
        hit 15 32 50
        wait 0.5
        tree
        hit 17 28 50
        until 2 tree TopPH/LifeBar
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    // The last until wants a life bar over the second house, so bars as such do appear.
    EXPECT_EQ(result.output.find("TopPH/"), std::string::npos) << "half of its ground is in the light";
}

}  // namespace
}  // namespace fg
