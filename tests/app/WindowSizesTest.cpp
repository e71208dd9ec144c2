#include <gtest/gtest.h>

#include "support/Program.h"

namespace fg {
namespace {

TEST(WindowSizes, TextsAndButtonsFitInEveryWindowAndLanguage) {
    const char* const screens[] = {
        "enter menu",
        "tap Btn_Setting 5",
        "enter levels\ntap SkipBtn 5\nwait 1\ntap SingleMap_Defence_Lv1_v1",
        "tap Btn_ChoiceHero 5",
        "enter room SingleMap_Defence_Lv1_v1",
        "enter workspace\ntap Group_2/Wrap/Btn_New 5",
        "enter play SingleMap_Defence_Lv9_v1 towers=all",
        "tap BuildBtnGroup/Btn 5",
        "enter play SingleMap_Defence_Lv1_v1\nwait 1\ntap-tile 30 30",
        "enter editor SingleMap_Defence_Lv1_v1\ntap Btn_Menu 20",
        "tap Btn_Influence 5\ntap Default_BadGuy/Btn_Edit 5",
    };
    std::string commands;
    for (const char* screen : screens) {
        commands += std::string(screen) + "\nwait 1\n";
        for (const char* size : {"640 360", "800 600", "1600 720", "1024 1366", "1280 720"}) {
            commands += std::string("resize ") + size + "\nwait 0.2\nfits\n";
        }
    }
    for (const char* language : {"en", "zh"}) {
        const ProgramResult result = PlayProgram(commands + "quit\n", {"--lang", language});
        EXPECT_EQ(result.exitCode, 0) << language << ": " << result.complaints;
    }
}

}  // namespace
}  // namespace fg
