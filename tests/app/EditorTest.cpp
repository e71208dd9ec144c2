/*
 * Drives the map editor by taps, drags and commands and compares the objects on the map before and
 * after. Edit, the fixture's helper, opens a map, runs the commands and returns the objects of
 * each printed state. Its runs within one test share a data folder, so a second Edit opens what
 * the first one left there. Tests that look at the printed tree or the camera call PlayProgram
 * themselves, since Edit returns objects alone.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <random>

#include "data/meta/tables/ActorConfigTable.h"
#include "engine/TempFolder.h"
#include "support/Program.h"

namespace fg {
namespace {

class Editor : public testing::Test {
  protected:
    /// On this map: its objects at each `state` of the commands, and at the end.
    std::vector<nlohmann::json> Edit(const std::string& map, const std::string& commands) {
        const std::string enter = "enter editor " + map + "\nuntil 20 tree Btn_Menu\nwait 1\n";
        // The closing `state` adds one entry beyond those that the commands ask for, so there is
        // one for the end of the run even when the commands are empty.
        const ProgramResult result = PlayProgram(enter + commands + "\nstate\nquit\n", {"--data", data_.path.string()});
        EXPECT_EQ(result.exitCode, 0) << result.complaints;
        EXPECT_EQ(result.complaints, "");
        std::vector<nlohmann::json> objects;
        for (const nlohmann::json& state : result.States()) objects.push_back(state["objects"]);
        return objects;
    }

  private:
    engine::TempFolder data_;
};

constexpr const char* kIsland = "SingleMap_Defence_Lv1_v1";

TEST_F(Editor, ACastleGetsWallsTowersAndAGarrison) {
    const auto objects = Edit(kIsland, R"(
        tap Btn_Place
        tap Chooser/Core/List/Viewport/Content/Default_GoodGuy 3
        tap Wall_Lv1/Bg 1
        tap ChoiceList/Core/OkBtn
        wait 0.5
        tap-tile 40 30
        tap Btn_Lv2 1
        tap Btn_OK
        wait 0.5
        tap Btn_OK
        wait 0.5
        tap Target/Btn_Cancel
        tap Btn_Place 1
        tap Chooser/Core/List/Viewport/Content/Default_GoodGuy 3
        tap Tower_Archer_Lv1/Bg 1
        tap ChoiceList/Core/OkBtn
        wait 0.5
        tap-tile 36 28
        tap Btn_OK 1
        wait 0.5
        tap Target/Btn_Cancel
        tap Btn_Place 1
        tap Chooser/Core/List/Viewport/Content/Default_GoodGuy 3
        wait 0.5
        drag 640 200 640 600 0.2
        tap Tabbar/Btn_2 1
        tap Infentry_Lv1/Bg 1
        tap Priest_Lv3/Bg 1
        tap ChoiceList/Core/OkBtn
        wait 0.5
        tap-tile 36 32
        tap Btn_OK 1
        wait 0.5
        tap Target/Btn_Cancel
        wait 0.5
        state
        tap Btn_Undo
        wait 0.5
        tap Btn_Undo
        state
        tap EditorTopBar/Safe/Group_Btn/Btn_Save
        wait 0.5
        enter editor SingleMap_Defence_Lv1_v1
        until 20 tree Btn_Menu
        wait 1
        state
        enter play SingleMap_Defence_Lv1_v1
        until 20 tree TopRightBar/Btn_Setting
    )");
    // In order: all three kinds placed, two steps undone, the map opened again, and the state that
    // Edit adds, which is taken in the game.
    ASSERT_EQ(objects.size(), 4u);
    nlohmann::json good = objects[0].at("Default_GoodGuy");
    EXPECT_EQ(good["Wall_Lv2"], 2);
    EXPECT_EQ(good["Tower_Archer_Lv1"], 1);
    EXPECT_EQ(good["Priest_Lv3"], 1);
    // The two undos take back the last two placements, the priest and then the tower; the walls
    // from before them stay.
    good.erase("Priest_Lv3");
    good.erase("Tower_Archer_Lv1");
    EXPECT_EQ(objects[1]["Default_GoodGuy"], good);
    EXPECT_EQ(objects[2], objects[1]) << "as it was left";
    // value() gives 0 where the wall is missing, so that this is reported as a failed comparison
    // and not thrown as an exception.
    EXPECT_EQ(objects[3].at("Default_GoodGuy").value("Wall_Lv2", 0), 2) << "in the game too";
}

TEST_F(Editor, SaysWhichTowersWillHaveNoEnergy) {
    const std::string enter = "enter editor " + std::string(kIsland) + "\nuntil 20 tree Btn_Menu\nwait 1\n";
    const ProgramResult result = PlayProgram(enter + R"(
        tap Btn_Place
        tap Chooser/Core/List/Viewport/Content/Default_GoodGuy 3
        tap Tower_Archer_Lv1/Bg 1
        tap ChoiceList/Core/OkBtn
        wait 0.5
        tap-tile 36 28
        wait 0.5
        tree BuildMode
        tap Target/Btn_Cancel
        tap Btn_Place 1
        tap Chooser/Core/List/Viewport/Content/Default_BadGuy 3
        tap Tower_Archer_Lv1/Bg 1
        tap ChoiceList/Core/OkBtn
        wait 0.5
        tap-tile 36 28
        until 1 tree "castle or a crystal of its own side"
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << "the goblins have no castle: " << result.complaints;
    // Only the players' tower had its tree printed, so this searches what was shown for that side.
    EXPECT_EQ(result.output.find("of its own side"), std::string::npos) << "the players' is near";
}

TEST_F(Editor, ShowsWhichBarracksHaveNoFlag) {
    Edit(kIsland, R"(
        create Barrack_Sword_Lv1 24 32
        see 24 32
        until 2 tree FX_Top_NoFlag
    )");
}

TEST_F(Editor, AStickMovesTheViewWhileTheBrushIsInHand) {
    // The same drag is played twice, first with the brush in hand and then after Btn_Move, so that
    // only the mode differs between the two.
    const std::string look = "drag 107 200 107 260 0.5\nstate\n";
    const ProgramResult result =
        PlayProgram("enter editor " + std::string(kIsland) + "\nuntil 20 tree Btn_Menu\nwait 1\nstate\n" + look +
                    "tap Btn_Move\nwait 1\n" + look + "quit\n");
    std::vector<float> focus;
    for (const nlohmann::json& state : result.States()) focus.push_back(state["camera"]["focus"][0]);
    ASSERT_EQ(focus.size(), 3u) << result.complaints;
    EXPECT_GT(focus[1], focus[0] + 1) << "ahead";
    EXPECT_LT(focus[2], focus[1]) << "without the brush, the ground comes along with the finger";
}

/// Somebody who knows where the buttons are, but not what they do. Leaves the top row alone, which leads elsewhere.
std::string BlindEdits(unsigned seed, int count) {
    // A button listed more than once is tapped more often: of 14 entries, {1185, 90} has three and
    // {1050, 110} has two.
    static const IVec2 kButtons[] = {{70, 65},  {140, 65}, {280, 65}, {1185, 90},  {1185, 90},  {1185, 90}, {1072, 70},
                                     {990, 65}, {775, 65}, {845, 65}, {1050, 110}, {1050, 110}, {470, 65},  {240, 560}};
    std::mt19937 chance(seed);
    const auto below = [&](int limit) { return static_cast<int>(chance() % limit); };
    std::string commands;
    for (int i = 0; i < count; ++i) {
        const IVec2 place(60 + below(1160), 30 + below(570)), button = kButtons[below(std::size(kButtons))];
        // Half of the actions tap a listed button, a quarter tap and a quarter drag at random
        // places. Heights stay below 600 throughout, also at the end of a drag, which is what
        // keeps clear of the top row.
        switch (below(4)) {
            case 0:
                commands += fmt::format("tap-at {} {}\n", place.x, place.y);
                break;
            case 1:
                commands += fmt::format("drag {} {} {} {} 0.1\n", place.x, place.y, below(1280), below(600));
                break;
            default:
                commands += fmt::format("tap-at {} {}\nwait 0.3\n", button.x, button.y);
        }
    }
    return commands;
}

TEST_F(Editor, ThreeHundredBlindActionsLoseNoMap) {
    int changes = 0;
    for (unsigned seed : {1, 2}) {
        // What the blind edits leave has to be there when a second run opens the map, though no
        // closing command saves it. The second seed goes on from what the first one left in the
        // shared folder.
        const auto edited = Edit(kIsland, "state\n" + BlindEdits(seed, 300) + "wait 1");
        const auto opened = Edit(kIsland, "");
        ASSERT_EQ(edited.size(), 2u);
        changes += edited[1] != edited[0];
        EXPECT_EQ(opened.back(), edited[1]) << "seed " << seed;
    }
    // If no seed changed anything, the comparisons above would hold without any edit having been
    // kept.
    EXPECT_GT(changes, 0);
}

TEST_F(Editor, WhateverIsOfferedCanStandOnAMap) {
    constexpr int kGap = 7, kFirst = 4, kLast = 144;
    const ActorConfigTable tables;
    std::string commands;
    int x = kFirst, z = kFirst, count = 0;
    for (const MetaRecord* record : tables.Records()) {
        const auto* thing = dynamic_cast<const IEditorPaletteMeta*>(record);
        // Records that are not made for the editor's palette, or whose tab is 0, are passed over.
        if (!thing || thing->EditorTabDefence() == 0) continue;
        commands += fmt::format("create {} {} {}\n", thing->MetaID(), x, z);
        ++count;
        // Fills rows of 21 places, from 4 to 144 in steps of 7: after 144 would come 151, which is
        // too far, so x returns to 4 and z moves on by 7.
        x = x + kGap > kLast ? kFirst : x + kGap;
        if (x == kFirst) z += kGap;
    }
    // With an empty list the run below would pass without placing anything.
    EXPECT_GT(count, 100);
    Edit("SingleMap_Defence_Lv9_v1", commands + "wait 1");
}

}  // namespace
}  // namespace fg
