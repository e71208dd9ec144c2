#include <gtest/gtest.h>

#include "data/schema/MessageIO.h"
#include "engine/TempFolder.h"
#include "proto_out_game.pb.h"
#include "support/Program.h"

namespace fg {
namespace {

namespace fs = std::filesystem;

/// A player who has won these levels, and has seen the film that opens the campaign.
struct Player {
    explicit Player(const std::vector<std::string>& won = {}) {
        Play("enter levels\nwait 1\ntap SkipBtn\nquit\n");
        Proto_OutGame_SingleGame_SaveRoot progress;
        for (const std::string& id : won) progress.add_finishlevellist()->set_mapid(id);
        data.Write("OutGame/SingleGame.save", WriteMessage(progress));
    }

    std::string Play(const std::string& commands) {
        ProgramResult result = PlayProgram(commands, {"--data", data.path.string()});
        EXPECT_EQ(result.exitCode, 0) << result.complaints;
        return result.output;
    }

    engine::TempFolder data;
};

std::string Defence(int level) {
    return fmt::format("SingleMap_Defence_Lv{}_v1", level);
}

int Count(const std::string& text, const std::string& part) {
    int count = 0;
    for (size_t at = text.find(part); at != std::string::npos; at = text.find(part, at + 1)) ++count;
    return count;
}

TEST(Campaign, LevelsOpenUpToTheOneAfterTheLastThatWasWon) {
    struct Case {
        std::vector<std::string> won;
        int open;
        bool isOver;
    };
    std::vector<std::string> all;
    for (int level = 1; level <= 9; ++level) all.push_back(Defence(level));
    const Case cases[] = {{{}, 1, false}, {{Defence(1), Defence(6), "SingleMap_TD_Lv1_v1"}, 7, false}, {all, 9, true}};
    for (const Case& expected : cases) {
        const std::string levels = Player(expected.won).Play("enter levels\nwait 1\ntree LevelRoot\nquit\n");
        EXPECT_EQ(Count(levels, "Go_Open/Stone"), expected.open);
        EXPECT_EQ(Count(levels, "Go_Lock/Stone"), 9 - expected.open);
        EXPECT_EQ(Count(levels, "LastLevelArrow/Arrow"), expected.isOver ? 0 : 1);
    }
}

TEST(Campaign, GoblinLandOpensWithTheSecondLevel) {
    const std::string look = "enter levels\nwait 1\ntap Btn_TD\nwait 2\ntree LevelRoot\nquit\n";
    EXPECT_EQ(Count(Player({Defence(1)}).Play(look), "/Stone"), 9);
    EXPECT_EQ(Count(Player({Defence(2)}).Play(look), "/Stone"), 7);
}

TEST(Campaign, ASavedGameIsGoneOnWith) {
    Player player;
    player.Play("enter play SingleMap_Defence_Lv1_v1\nquit\n");
    const fs::path saves = player.data.path / "SingleMap/Map/SingleMap_Defence_Lv1_v1/Mod/Save";
    fs::create_directories(saves / "Runtime");
    for (const char* extension : {".desc", ".save"}) {
        fs::copy(saves / "EGM" / (std::string("Special_GUID_QuickSave_EGM") + extension),
                 saves / "Runtime" / (std::string("Yesterday") + extension));
    }
    player.Play(R"(
        enter levels
        wait 1
        tap SingleMap_Defence_Lv1_v1
        wait 1
        tap Btn_Load
        wait 1
        tap Yesterday/Btn_Load
        wait 1
        tap Confirm/Core/OkBtn
        until 10 tree TopBar/Safe/Btn_Leave
        quit
    )");
}

}  // namespace
}  // namespace fg
