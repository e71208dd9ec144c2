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
        "enter workspace\ntap Message/Core/OkBtn 5",
        "tap Group_EGM/Btn 5\ntap Group_2/Wrap/Btn_New 5",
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

TEST(WindowSizes, WhatPlayersWriteFitsHoweverLongItIs) {
    std::string story;
    for (int i = 0; i < 150; ++i) story += "Goblins. ";
    const ProgramResult result = PlayProgram(R"(
        enter lobby
        tap Btn_Name 5
        type "Somebody whose name goes on and on, and on for ever"
        key Return
    )" + kMyMaps + R"(
        tap Group_2/Wrap/Btn_New 5
        wait 1
        tap NewMap/Core/Btn_Ok
        tap EditorTopBar/Safe/Group_Btn/Btn_Menu 30
        tap Btn_Influence 5
        tap AddCell/Bg 5
        key Return
        tap Input_Name 5
        type "The united clans of the northern mountains and valleys"
        key Return
        tap Edit/Core/CloseBtn 5
        wait 1
        fits
        tap List/Core/CloseBtn
        tap Menu/Core/Bottom/Btn_Exit 5
        tap Group_EGM/Btn 10
        tap Group_2/Wrap/List/Viewport/Content 5
        tap Btn_Setting 5
        tap Btn_Edit_Desc 5
        wait 1
        type ")" + story + R"("
        tap TextEdit/Core/Btn_Done
        tap TextEdit/Core/CloseBtn 5
        tap Confirm/Core/OkBtn 5
        tap GroupBtn/Btn_Enter 5
        tap Btn_Menu 30
        tap Btn_Test 5
        tap Confirm/Core/OkBtn 5
        until 20 tree Btn_Ready
        wait 1
        fits
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
}

}  // namespace
}  // namespace fg
