#include <gtest/gtest.h>

#include "data/schema/MessageIO.h"
#include "engine/TempFolder.h"
#include "proto_out_game.pb.h"
#include "support/Program.h"

namespace fg {
namespace {

/// A player who has won these levels, and has seen the film that opens the campaign.
struct Player {
    explicit Player(const std::vector<std::string>& won = {}) {
        data.Write("Entries.json", R"({"FirstTimeRecord": 64})");
        Proto_OutGame_SingleGame_SaveRoot progress;
        for (const std::string& id : won) progress.add_finishlevellist()->set_mapid(id);
        if (!won.empty()) data.Write("OutGame/SingleGame.save", WriteMessage(progress));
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
    Player().Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        wait 2
        tap TopRightBar/Btn_Setting
        wait 1
        tap Group/Btn_Save
        wait 1
        tap NewSaveCell/Bg
        wait 1
        type "Before the wave"
        key Return
        until 3 tree Saved
        enter levels
        wait 1
        tap SingleMap_Defence_Lv1_v1
        wait 1
        tap Btn_Load
        wait 1
        until 1 tree "Before the wave"
        tap Btn_Load
        wait 1
        tap Confirm/Core/OkBtn
        until 10 tree TopRightBar/Btn_Setting
        quit
    )");
}

TEST(Campaign, WhoHasLeftALevelAndThenWonItBeginsItAnew) {
    Player player;
    const std::string leave = "enter play SingleMap_Defence_Lv1_v1\nwait 25\nquit\n";
    player.Play(leave);
    player.Play(R"(
        enter room SingleMap_Defence_Lv1_v1
        tap Right/Btn_Join 20
        tap Btn_Ready
        wait 1
        tap GroupBtn/Btn_Start 20
        tap Confirm/Core/CancelBtn 5
        quit
    )");  // nobody has come: that game would take its place
    const std::string choose = "until 20 tree LevelRoot\nwait 1\ntap SingleMap_Defence_Lv1_v1\nwait 1\n";
    const std::string win = "win\nuntil 20 tree Btn_Endless\ntap BtnGroup/Btn_Exit 10\n";
    player.Play("enter levels\n" + choose + R"(
        tap Btn_Restart
        wait 1
        tap Confirm/Core/CancelBtn
        wait 1
        tap Btn_Load
        wait 1
        tap Btn_Load
        wait 1
        tap Confirm/Core/OkBtn
        until 10 tree TopRightBar/Btn_Setting
    )" + win + choose +
                "tap Btn_Start\nquit\n");
    player.Play(leave);
    player.Play("enter levels\n" + choose + R"(
        tap Btn_Restart
        tap Confirm/Core/OkBtn 5
        wait 9
        tap TalkBar/TouchBlock
        wait 5
        tap TalkBar/TouchBlock
        wait 9
    )" + win + choose +
                "tap Btn_Start\nquit\n");
}

}  // namespace
}  // namespace fg
