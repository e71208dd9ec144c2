/*
 * Runs the whole program twice from a written list of commands and judges it by what it leaves
 * behind: the exit code, the complaints and, in the second run, the printed output. Both lists end
 * with quit, so a run finishes by itself.
 */
#include "core/Common.h"
#include "support/Program.h"

namespace fg {
namespace {

TEST(Workshop, ItsBenchesWork) {
    const ProgramResult result = PlayProgram(R"(
        enter showcase workshop
        until 5 tree Btn_Wire
        tap Btn_Wire
        until 1 tree DrawAgent
        tap Btn_Solid
        tap Tab_Clips
        tap Tab_Push
        tap Tab_Touch
        tap Tab_Copies
        tap Btn_Run
        tap Tab_Map
        tap Tab_Script
        tap Side/Btn_Run
        until 1 tree "hello world"
        tap Tab_Touch
        tap Btn_Touch
        until 3 tree Pan1
        drag 400 300 500 400 0.3
        until 1 tree Ended
        quit
    )");
    EXPECT_EQ(result.exitCode, 0);
    EXPECT_EQ(result.complaints, "");
}

TEST(Workshop, CommandsShowWhatIsHiddenInABattle) {
    const ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv3_v1 fog=off
        create Tower_Archer_Lv1 30 34
        ranges on
        channels on
        minds on
        until 2 tree IdleStand
        alert 10 10 30 30
        create Goblin_Infentry 36 34 Default_BadGuy
        pull 30 34 2 0.5
        wait 0.2
        inspect 30 34
        inspect 0 0
        ranges off
        quit
    )");
    EXPECT_EQ(result.exitCode, 0);
    EXPECT_EQ(result.complaints, "");
    // Searched as raw text, so key, colon and number must stand together without spaces. The
    // output is printed on failure.
    EXPECT_NE(result.output.find(R"("MaxBlood":400)"), std::string::npos) << result.output;
    // Rests on fog=off in the script's first command.
    EXPECT_EQ(result.output.find(R"("black")"), std::string::npos) << "there is no fog";
}

}  // namespace
}  // namespace fg
