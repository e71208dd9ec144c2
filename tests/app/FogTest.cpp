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
    const size_t middle = output.find('\n');
    ASSERT_NE(middle, std::string::npos);
    const Json before = Json::parse(output.substr(0, middle))["fog"], after = Json::parse(output.substr(middle))["fog"];
    EXPECT_GT(after["seen"], before["seen"]);
    EXPECT_GT(after["known"], before["known"]);

    const Json loaded = Json::parse(play("save=last", "state\n"))["fog"];
    EXPECT_EQ(loaded["known"], after["known"]);
}

}  // namespace
}  // namespace fg
