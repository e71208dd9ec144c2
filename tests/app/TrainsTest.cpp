#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/TempFolder.h"
#include "support/Program.h"

namespace fg {
namespace {

/// On a lake shore; what `state` has said each time.
std::vector<nlohmann::json> Play(const std::string& commands, const std::vector<std::string>& options = {}) {
    const ProgramResult result = PlayProgram(commands + "\nquit\n", options);
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(result.complaints, "");
    return result.States();
}

constexpr const char* kLakeShore = "enter play SingleMap_Defence_Lv2_v1\nwait 1\n";

size_t Trains(const nlohmann::json& state) {
    return state.value("trains", nlohmann::json::array()).size();
}

TEST(Trains, LeaveOneAfterTheOtherAndAllJourneysEnd) {
    const auto states = Play(std::string(kLakeShore) + R"(
        create TrainCave 23 41
        create TrainTrack_I 23 37
        create TrainTrack_I 23 34
        create TrainTrack_I 23 31
        create TrainTrack_I 23 28
        create TrainTrack_I 23 25
        send Train_Hit 3
        wait 2
        state
        wait 5
        state
        wait 53
        state
    )");
    ASSERT_EQ(states.size(), 3u);
    EXPECT_EQ(Trains(states[0]), 0u) << "first the bell";
    EXPECT_EQ(Trains(states[1]), 3u) << "none has run into another";
    EXPECT_EQ(Trains(states[2]), 0u);
    EXPECT_EQ(states[2]["waves"]["coming"], 0);
}

TEST(Trains, TossWhoIsLightBreakOnWhoIsHeavyAndOnEachOther) {
    const std::string line = R"(
        create TrainTrack_I 23 37
        create TrainTrack_I 23 34
        create TrainTrack_I 23 31
        create TrainTrack_I 23 28
        create TrainTrack_I 23 25
        create Train_Hit 23 37 Default_GoodGuy 180
    )";
    const auto tossed = Play(kLakeShore + line + R"(
        create Goblin_Skinny 23 34 Default_BadGuy
        see 23 31
        wait 0.9
        state
        wait 1.6
        state
    )");
    EXPECT_NE(tossed[0]["sounds"].dump().find("Audio_Thrown"), std::string::npos) << tossed[0]["sounds"];
    EXPECT_EQ(Trains(tossed[1]), 1u);
    EXPECT_EQ(tossed[1]["objects"]["Default_BadGuy"].value("Goblin_Skinny", 0), 1) << "it flies, and lives";
    const auto broken = Play(kLakeShore + line + "create Boss_Tank 23 31 Default_BadGuy\nstate\nwait 2.5\nstate");
    EXPECT_EQ(Trains(broken[1]), 0u);
    EXPECT_EQ(broken[1]["lives"]["Default_BadGuy"].get<int>(), broken[0]["lives"]["Default_BadGuy"].get<int>() - 200);
    for (const std::string oncoming :
         {"create Train_Hit 23 25", "create TrainTrack_I 23 22\nwait 1\ncreate Train_Hit 23 22"}) {
        const auto crashed = Play(kLakeShore + line + oncoming + "\nwait 1\nstate\nwait 2\nstate");
        EXPECT_EQ(Trains(crashed[0]), 2u) << oncoming;
        EXPECT_EQ(Trains(crashed[1]), 0u) << oncoming;
    }
}

TEST(Trains, GoOnInASavedGameAndServeAStationOnce) {
    const engine::TempFolder data;
    const auto states = Play(std::string(kLakeShore) + R"(
        remove 51 17
        create TrainTrack_L 23 28 Default_GoodGuy 270
        create TrainTrack_I 26 28 Default_GoodGuy 90
        create TrainTrack_L 29 28 Default_GoodGuy 0
        create TrainTrack_L 29 25 Default_GoodGuy 90
        create TrainTrack_I 26 25 Default_GoodGuy 90
        create TrainTrack_L 23 25 Default_GoodGuy 180
        create TrainStation 26 32 Default_GoodGuy 180
        create Train_Transport 26 25 Default_GoodGuy 90
        wait 2.6
        state
        tap BtnGroup/Btn_Save
        until 10 tree Saved
        enter play SingleMap_Defence_Lv2_v1 save=last
        state
        wait 3.2
        state
        wait 110
        state
    )",
                             {"--data", data.path.string()});
    ASSERT_EQ(states.size(), 4u);
    constexpr int kAtStation = 3;
    for (int i : {0, 1}) {
        ASSERT_EQ(Trains(states[i]), 1u) << i;
        EXPECT_EQ(states[i]["trains"][0]["does"], kAtStation) << i;
    }
    EXPECT_EQ(states[2]["objects"]["Default_GoodGuy"].value("Gunman_Lv1", 0), 1) << "its script was told once";
    EXPECT_EQ(states[2]["stock"]["Default_GoodGuy"]["iron"], 5);
    EXPECT_LT(states[2]["trains"][0]["at"][0], states[0]["trains"][0]["at"][0]) << "on the way that it had come";
    EXPECT_GT(states[3]["stock"]["Default_GoodGuy"]["iron"], 50) << "it comes back on its ring";
    EXPECT_EQ(states[3]["objects"]["Default_GoodGuy"].value("Gunman_Lv1", 0), 10) << "no more than can stand there";
}

TEST(Trains, HaveRailsThatMapMakersLayInARow) {
    const engine::TempFolder data;
    const auto states = Play(R"(
        enter editor SingleMap_Defence_Lv7_v1
        until 20 tree Btn_Menu
        wait 1
        see 60 78 9
        state
        tap Btn_Place
        tap Chooser/Core/List/Viewport/Content/Default_GoodGuy 3
        tap Tabbar/Btn_3 1
        tap TrainTrack_I/Bg 1
        tap ChoiceList/Core/OkBtn
        wait 0.5
        tap-tile 60 78
        tap Btn_OK
        wait 2
        tap-tile 60 81
        tap Btn_OK
        wait 0.5
        tap Btn_L
        wait 0.5
        tap Btn_OK
        wait 0.5
        tap Target/Btn_Cancel
        wait 0.5
        state
        tap EditorTopBar/Safe/Group_Btn/Btn_Save
        wait 0.5
        enter play SingleMap_Defence_Lv7_v1
        wait 1
        state
    )",
                             {"--data", data.path.string()});
    ASSERT_EQ(states.size(), 3u);
    const int before = states[0]["objects"]["Default_GoodGuy"].value("TrainTrack_I", 0);
    for (int i : {1, 2}) {
        EXPECT_EQ(states[i]["objects"]["Default_GoodGuy"].value("TrainTrack_I", 0), before + 2);
        EXPECT_EQ(states[i]["objects"]["Default_GoodGuy"].value("TrainTrack_L", 0), 1);
    }
}

}  // namespace
}  // namespace fg
