/*
 * Turns a seed into a long script of random commands, plays it in the whole program and checks
 * that the program lives through it. BlindCommands writes the script as text, one command a line;
 * PlayProgram runs it and hands back the exit code, the output and the complaints. The script ends
 * by asking for the state, so a scene in the output proves that the program was still answering at
 * the end.
 */
#include <gtest/gtest.h>

#include <random>

#include "support/Program.h"

namespace fg {
namespace {

/// What somebody does who enters places in the middle of everything and taps, drags, scrolls and types blindly; but
/// never in the lowest row, where the menu's button that quits is.
std::string BlindCommands(unsigned seed, int count) {
    static const char* const kPlaces[] = {"menu",
                                          "levels",
                                          "lobby",
                                          "showcase",
                                          "showcase widgets",
                                          "play SingleMap_Defence_Lv1_v1",
                                          "start",
                                          "showcase terrain",
                                          "workspace",
                                          "editor SingleMap_TD_Lv1_v1"};
    static const char* const kKeys[] = {"Escape", "Return", "Tab", "Space", "W", "Q", "M", "Backspace"};
    std::mt19937 chance(seed);
    auto below = [&](size_t limit) { return chance() % limit; };
    std::string commands;
    for (int i = 0; i < count; ++i) {
        size_t x = below(1280), y = 120 + below(600);
        // Of sixteen draws, ten are taps and two are drags, while entering, the wheel, a key and
        // resizing get one each; so a place is mostly used for a while before the next one is
        // entered.
        switch (below(16)) {
            case 0:
                commands += fmt::format("enter {}\n", kPlaces[below(std::size(kPlaces))]);
                break;
            case 1:
                // The draw is unsigned: without the cast before the subtraction, 0 - 4 would wrap
                // around to a huge number instead of giving the range from -4 to 4.
                commands += fmt::format("wheel {}\n", static_cast<int>(below(9)) - 4);
                break;
            case 2:
                commands += fmt::format("key {}\n", kKeys[below(std::size(kKeys))]);
                break;
            case 3:
                commands += fmt::format("resize {} {}\n", 400 + below(900), 400 + below(320));
                break;
            case 4:
            case 5:
                commands += fmt::format("drag {} {} {} {} 0.1\n", x, y, below(1400), below(800));
                break;
            default:
                commands += fmt::format("tap-at {} {}\n", x, y);
                break;
        }
    }
    return commands + "state\nquit\n";
}

TEST(Program, SurvivesAClumsyPlayer) {
    for (unsigned seed : {1, 2}) {
        ProgramResult result = PlayProgram(BlindCommands(seed, 150));
        EXPECT_EQ(result.exitCode, 0) << "seed " << seed << "\n" << result.complaints;
        EXPECT_EQ(result.complaints.find("error: "), std::string::npos) << "seed " << seed << "\n" << result.complaints;
        EXPECT_NE(result.output.find("\"scene\""), std::string::npos) << "seed " << seed << " ended too early";
    }
}

}  // namespace
}  // namespace fg
