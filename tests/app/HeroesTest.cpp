/*
 * Gives heroes orders in scripted games, almost all on Challenge_Def_1_1, and reads from the
 * printed states where they stand, what they have learned and what is left of their enemies. Taps
 * on the screen give the orders, while teach, create and hit set the scene. Tiles are named by
 * whole numbers and their middles lie half a tile further, so that a hero sent to 30 13 is looked
 * for at 30.5. The last test has two programs play together through LanGame.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "engine/base/Math.h"
#include "lobby/LanGame.h"
#include "support/Program.h"

namespace fg {
namespace {

/// On a map on which nobody talks: the hero of this kind uses each of his skills once on goblins that come his
/// way.
std::string FightOf(const std::string& hero) {
    std::string commands = "enter play Challenge_Def_1_1 hero=" + hero + "\nwait 1\nteach 600\nwait 0.3\n";
    for (const char* slot : {"0", "1", "2"})
        commands += std::string("tap Skill_Slot_") + slot + "/Btn_LevelUp\nwait 0.2\n";
    for (int x = 32; x < 36; ++x) commands += "create Goblin_Skinny " + std::to_string(x) + " 24 Default_BadGuy\n";
    // A tap on the slot readies the skill and one on the tile aims it. With eight seconds for each
    // use and twelve at the end, the fight has about 36 seconds.
    for (const char* slot : {"0", "1", "2"})
        commands += std::string("tap Skill_Slot_") + slot + "/Btn\nwait 0.1\ntap-tile 33 24\nwait 8\n";
    return commands + "wait 12\nstate\nquit\n";
}

TEST(Heroes, EachWinsAFightWithHisSkills) {
    for (const std::string hero : {"Knight", "Archer", "Dwarf", "Necromancer", "Vo"}) {
        const ProgramResult result = PlayProgram(FightOf(hero));
        ASSERT_EQ(result.exitCode, 0) << hero << result.complaints;
        const Json state = Json::parse(result.output);
        EXPECT_EQ(result.complaints, "") << hero;
        EXPECT_EQ(state["hero"]["kind"], "Hero_" + hero);
        EXPECT_GT(state["hero"]["life"], 0) << hero;
        // 600 were taught, so 14 have to come from the fight.
        EXPECT_GE(state["hero"]["exp"], 614) << hero << " has killed less than two" << state["objects"];
        for (int slot = 0; slot < 3; ++slot) EXPECT_GT(state["hero"]["readyAt"][slot], 0) << hero << slot;
    }
}

TEST(Heroes, FallComeBackAndAreSaved) {
    const ProgramResult result = PlayProgram(
        "enter play Challenge_Def_1_1 hero=Dwarf\nwait 1\nteach 150\ntap-tile 33 25\nwait 3\nstate\n"
        "tap BtnGroup/Btn_Save\nuntil 10 tree Saved\nenter play Challenge_Def_1_1 save=last\nwait 1\n"
        "tap Skill_Slot_0/Btn_LevelUp\nwait 0.3\nstate\nhit 33 25 9999\nwait 6\nstate\nwait 7\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    std::vector<Json> heroes;
    for (const Json& state : result.States()) heroes.push_back(state["hero"]);
    // In order: before saving, after loading and learning a skill, six seconds after the fatal
    // hit, and thirteen seconds after it. Tile 33 25 is hit because the hero was sent there before
    // the save.
    ASSERT_EQ(heroes.size(), 4u);
    EXPECT_EQ(heroes[0]["level"], 2);
    EXPECT_EQ(heroes[1]["exp"], 150);
    EXPECT_EQ(heroes[1]["kind"], "Hero_Dwarf");
    EXPECT_EQ(heroes[1]["skills"], Json({1, 0, 0})) << "he could still learn one";
    EXPECT_NEAR(heroes[1]["at"][0], heroes[0]["at"][0], 0.6);
    EXPECT_EQ(heroes[2]["dead"], true);
    EXPECT_FALSE(heroes[2].contains("at"));
    EXPECT_EQ(heroes[3]["dead"], false);
    EXPECT_EQ(heroes[3]["life"], 720);
}

TEST(Heroes, ComeBackBesideWhatWasBuiltWhereTheyBegin) {
    const ProgramResult result = PlayProgram(
        "enter play Challenge_Def_1_1\nwait 1\ncreate Bank_Lv1 29 24\nwait 2\nhit 29 22 9999\nwait 8.1\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const Json place = Json::parse(result.output)["hero"]["at"];
    // The bank covers three tiles each way around 29.5, 24.5, so he is beside it if either
    // distance is above 1.5. At 29.5, 22.5 the larger one is 2; at 30.5, 25.5 it is 1, which would
    // be inside.
    const Vec2 fromMiddle = glm::abs(Vec2(place[0], place[1]) - Vec2(29.5f, 24.5f));
    EXPECT_GT(std::max(fromMiddle.x, fromMiddle.y), 1.5f);
}

TEST(Heroes, StayWhereAChargeHasBroughtThem) {
    const ProgramResult result = PlayProgram(
        "enter play Challenge_Def_1_1 hero=Knight\nwait 1\ntap Skill_Slot_0/Btn_LevelUp\nwait 0.3\n"
        "tap Skill_Slot_0/Btn\nwait 0.2\ntap-tile 38 24\nwait 5\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const Json place = Json::parse(result.output)["hero"]["at"];
    // The charge stops short of the tapped 38. Read five seconds later, the place shows that he
    // neither walks on nor goes back.
    EXPECT_NEAR(place[0], 35, 1) << "the way of the first level, from where heroes begin";
}

TEST(Heroes, AreWhatTheirPlayerSeesFirstInASavedGame) {
    const ProgramResult result = PlayProgram(
        "enter play Challenge_Def_1_1\nwait 1\ntap-tile 36 24\nwait 4\ntap BtnGroup/Btn_Save\nwait 1\n"
        "enter play Challenge_Def_1_1 save=last\nwait 0.5\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const Json state = Json::parse(result.output);
    EXPECT_GT(state["hero"]["at"][0], 35);
    EXPECT_EQ(state["camera"]["focus"], state["hero"]["at"]);
}

TEST(Heroes, AreSentOntoBridgesAndChargeOverThem) {
    const ProgramResult result = PlayProgram(
        "enter play Challenge_Def_1_1 hero=Knight\nwait 1\ntap Skill_Slot_0/Btn_LevelUp\n"
        "create Bridge_Wood 31 13 Default_GoodGuy 90\nsee 31 16\nwait 0.3\ntap-tile 30 13\nwait 7\nstate\n"
        "tap Skill_Slot_0/Btn\nwait 0.2\ntap-tile 36 13\nwait 2\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const std::vector<Json> states = result.States();
    // First he only walks onto the bridge, to the middle of tile 30; the charge from there has to
    // carry him past 34.
    EXPECT_NEAR(states.at(0)["hero"]["at"][0], 30.5, 0.6);
    EXPECT_GT(states.at(1)["hero"]["at"][0], 34) << "on the other shore";
}

/// A closed ring around the hero of Challenge_Def_1_1.
std::string WallHeroIn() {
    std::string commands = "enter play Challenge_Def_1_1 hero=Knight\nwait 1\n";
    for (int i = 0; i < 6; ++i) {
        const std::string at = std::to_string(21 + i);
        commands += "create Wall_Lv1 27 " + at + "\ncreate Wall_Lv1 32 " + at + "\n";
    }
    // The columns at 27 and 32 already hold the corners, so the rows fill only 28 to 31: 20 walls
    // in all, around a yard of four by four tiles, x 28 to 31 and y 22 to 25.
    for (const std::string x : {"28", "29", "30", "31"})
        commands += "create Wall_Lv1 " + x + " 21\ncreate Wall_Lv1 " + x + " 26\n";
    return commands + "wait 0.3\n";
}

TEST(Heroes, AreCalledBackWhileTheyLeapOverTheirWalls) {
    const ProgramResult result =
        PlayProgram(WallHeroIn() + "tap-tile 36 24\nwait 1.2\ntap-tile 29 24\nwait 5\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    // After 1.2 seconds on the way out the second order has to bring him back: 28.5 to 30.5 lies
    // within the ring, 36 outside.
    EXPECT_NEAR(Json::parse(result.output)["hero"]["at"][0], 29.5, 1);
}

TEST(Heroes, LeapOverTheirWallsAtWhoeverBeatsAtThem) {
    const ProgramResult result = PlayProgram(WallHeroIn() + "create Goblin_Big 34 24 Default_BadGuy\nwait 0.1\n" +
                                             "tap-tile 34 24\nwait 8\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    // The wall on tile 32 ends at 33, so above that he is outside.
    EXPECT_GT(Json::parse(result.output)["hero"]["at"][0], 33);
}

TEST(Heroes, GoRoundAYardThatLeadsNoNearer) {
    std::string commands = "enter play Challenge_Def_1_1 hero=Knight\nwait 0.6\nsee 29 24 14\ncreate Bank_Lv1 22 20\n";
    for (const char* wall : {"21 22", "21 24", "23 26", "24 26", "26 24", "25 22"})  // nobody fits between them
        commands += std::string("create Wall_Lv1 ") + wall + "\n";
    const ProgramResult result = PlayProgram(commands + "wait 0.3\ntap-tile 20 20\nwait 8\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    // The bank reaches from 21 to 24, so a smaller x means that he has come round to its far side.
    EXPECT_LT(Json::parse(result.output)["hero"]["at"][0], 21) << "beside the bank";
}

TEST(Heroes, AimAtWhoeverIsUnderTheFingerNotAtTheGroundBehindHim) {
    const ProgramResult result = PlayProgram(
        "enter play Challenge_Def_1_1 hero=Knight\nwait 1\ntap Skill_Slot_0/Btn_LevelUp\n"
        "create Boss_RockMan 33 24 Default_BadGuy\nsee 32 24\nwait 0.3\ntap Skill_Slot_0/Btn\ntap-tile 34 25\n"
        "wait 0.5\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const Json state = Json::parse(result.output);
    // The tapped tile has its middle at 25.5, well outside this tolerance, so an aim at the ground
    // would be noticed.
    EXPECT_NEAR(state["hero"]["at"][1], 24.5, 0.3) << "the charge ends at the feet of the giant";
    EXPECT_GT(state["hero"]["readyAt"][0], state["game"]["time"]) << "and needs a rest";
}

TEST(Heroes, LearnAndUseASkillOnceAtDoubleTaps) {
    // The second tap comes 0.1 seconds after the first and must not count as a new order: not
    // learn a second level, not put the readied skill away, not send the hero to the tile.
    const auto doubleTap = [](const std::string& what) { return what + "\nwait 0.1\n" + what + "\nwait 0.5\n"; };
    const ProgramResult result =
        PlayProgram("enter play Challenge_Def_1_1 hero=Archer\nwait 1\nteach 600\nwait 0.3\n" +
                    doubleTap("tap Skill_Slot_0/Btn_LevelUp") + "state\n" + doubleTap("tap Skill_Slot_0/Btn") +
                    doubleTap("tap-tile 36 24") + "wait 2\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const std::vector<Json> states = result.States();
    EXPECT_EQ(states.at(1)["hero"]["skills"], Json({1, 0, 0}));
    EXPECT_GT(states[1]["hero"]["readyAt"][0], 0);
    EXPECT_EQ(states[0]["hero"]["at"], states[1]["hero"]["at"]) << "he isn't sent to where he aims";
}

TEST(Heroes, StayWhereTheyAreWhileTheirPlayerTapsForAllTheirLevels) {
    std::string taps;
    // Taps a place on the screen rather than a named button, so that the taps go on there even
    // when there is nothing more to learn. Seven are more than the two levels this skill takes.
    for (int i = 0; i < 7; ++i) taps += "tap-at 201 148\nwait 0.2\n";
    const ProgramResult result =
        PlayProgram("enter play Challenge_Def_1_1 hero=Archer\nwait 1\nteach 600\nwait 0.3\nstate\n" + taps +
                    "wait 1\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const std::vector<Json> states = result.States();
    EXPECT_EQ(states.at(1)["hero"]["skills"], Json({2, 0, 0}));
    EXPECT_EQ(states[1]["hero"]["at"], states[0]["hero"]["at"]);
}

TEST(Heroes, StayWhereTheyAreWhenTheirPlayerTapsATalkAwayOnceTooOften) {
    // Waits for the talk before it taps, so that these taps belong to talks. The one that follows
    // 0.7 seconds after the second talk was tapped must not send the hero off; the same tap two
    // seconds later must.
    const std::string tap = "until 5 tree GoOn\ntap-at 640 150\n";
    const ProgramResult result =
        PlayProgram("enter play SingleMap_Defence_Lv7_v1 talks=shown\n" + tap + "until 5 tree \"Rag merchant\"\n" +
                    tap + "wait 0.7\ntap-at 640 150\nwait 2\nstate\ntap-at 640 150\nwait 2\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const std::vector<Json> states = result.States();
    EXPECT_EQ(states.at(0)["hero"]["at"], Json({58.5, 56.5}));
    EXPECT_NE(states.at(1)["hero"]["at"], states[0]["hero"]["at"]) << "later the ground is meant";
}

TEST(Heroes, OnlyForgetTheirOrdersWhenTheyAreTappedAboutAtASkill) {
    const ProgramResult result = PlayProgram(
        "enter play Challenge_Def_1_1 hero=Knight\nwait 1\ntap Skill_Slot_2/Btn_LevelUp\nwait 0.3\n"
        "tap-tile 38 24\nwait 0.3\ntap Skill_Slot_2/Btn\nwait 1\nstate\ntap-tile 36 24\nwait 6\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const std::vector<Json> states = result.States();
    // Both places are read after the skill was tapped: by the first state his walk to 38 must be
    // over, and the tap on 36 must not start another in the six seconds that follow.
    EXPECT_EQ(states.at(1)["hero"]["at"], states.at(0)["hero"]["at"]);
}

TEST(Heroes, StrikeHoweverOftenTheirEnemyIsTapped) {
    std::string commands = "enter play Challenge_Def_1_1\nwait 1\ncreate House_Lv1 32 24 Default_BadGuy\nwait 0.3\n";
    for (int i = 0; i < 20; ++i) commands += "tap-tile 32 24\nwait 0.4\n";
    const ProgramResult result = PlayProgram(commands + "state\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    // objects names only kinds that are there. If the side has nothing left, operator[] gives null
    // here, and contains is false for that too.
    EXPECT_FALSE(Json::parse(result.output)["objects"]["Default_BadGuy"].contains("House_Lv1"));
}

TEST(Heroes, StrikeWhileTheirPlayerTapsIntoTheCrowd) {
    std::string commands = "enter play Challenge_Def_1_1\nwait 1\n";
    for (const char* tile : {"31 24", "32 24", "33 24", "31 25", "32 25", "33 25"})
        commands += fmt::format("create Goblin_Spear {} Default_BadGuy\n", tile);
    commands += "wait 4\nstate\n";
    // Goes round four tiles, 31 24, 32 24, 31 25, 32 25, and begins again, so that the place under
    // the finger keeps changing for eight seconds.
    for (int i = 0; i < 40; ++i) commands += fmt::format("tap-tile {} {}\nwait 0.2\n", 31 + i % 2, 24 + i / 2 % 2);
    const ProgramResult result = PlayProgram(commands + "state\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const std::vector<Json> states = result.States();
    EXPECT_LT(states.at(1)["lives"]["Default_BadGuy"], states[0]["lives"]["Default_BadGuy"].get<int>() - 50);
}

TEST(Heroes, CallFireThatStandsUpWhereItHasFallen) {
    std::string commands =
        "enter play Challenge_Def_1_1 hero=Necromancer\nwait 1\ntap Skill_Slot_2/Btn_LevelUp\nsee 36 24\nwait 0.2\n"
        "tap Skill_Slot_2/Btn\nwait 0.1\ntap-tile 38 24\nwait 0.6\nstate\nwait 2.7\n";
    // Six tiles at and around the aim, one of which has to show the fire. The state above is taken
    // 0.6 seconds after the tile was tapped and has the sound; these look 3.3 seconds after it.
    for (const char* tile : {"37 23", "37 24", "37 25", "38 23", "38 24", "38 25"})
        commands += std::string("inspect ") + tile + "\n";
    const ProgramResult result = PlayProgram(commands + "quit\n");
    EXPECT_NE(result.output.find("Undead_HellFire"), std::string::npos) << result.output << result.complaints;
    EXPECT_NE(result.output.find("Audio_Call_HellFire"), std::string::npos) << "long before it falls";
}

TEST(Heroes, ShowEachSkillBeforeTheyAreChosen) {
    constexpr int kLooks = 30;
    std::string commands = "enter room Challenge_Def_1_1\nwait 2\ntap Btn_ChoiceHero\nwait 1\n";
    std::vector<std::string> skills;
    for (const std::string hero : {"Archer", "Dwarf", "Necromancer", "Vo", "Knight"}) {
        commands += "tap Content/Hero_" + hero + "\n";
        for (const char* slot : {"1", "2", "0"}) {
            // Kept in the order of the commands, by which the output is shared out again: the
            // first 30 lines belong to Archer1, the next 30 to Archer2.
            skills.push_back(hero + slot);
            commands += std::string("tap SkillBar/Skill_") + slot + "\n";
            for (int i = 0; i < kLooks; ++i) commands += "wait 0.08\nstate\n";
        }
    }
    const ProgramResult result = PlayProgram(commands + "quit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(result.complaints, "");
    std::istringstream lines(result.output);
    for (const std::string& skill : skills) {
        bool isHeard = false;
        std::string line;
        // The count is tested before getline, so that no line of the next skill is taken.
        for (int i = 0; i < kLooks && std::getline(lines, line); ++i) {
            const Json state = Json::parse(line);
            // The click comes from the taps themselves; one other sound within 30 looks, about 2.4
            // seconds, is enough.
            for (const Json& sound : state["sounds"]) isHeard |= sound != "Audio_UI_Button_Click";
        }
        EXPECT_TRUE(isHeard) << skill;
    }
}

struct HeroesOfFriends : LanGame {};

TEST_F(HeroesOfFriends, GuestsCommandTheirOwnAndFindHimAgain) {
    host.Do("enter room Challenge_Def_1_1");
    port = Reach(host, AreInRoom(1))["network"]["port"];
    Join(guest);
    Reach(guest, AreInRoom(2));
    Begin({&host, &guest});
    // The order matters: a guest who isn't playing yet is not asked for his hero.
    const auto hasHero = [](const Json& now) { return IsPlaying(now) && now["hero"].contains("at"); };
    const Json before = Reach(guest, hasHero)["hero"]["at"];
    Reach(host, [](const Json& now) { return now["objects"]["Default_GoodGuy"]["Hero_Knight"] == 2; });
    guest.Do("tap Skill_Slot_1/Btn_LevelUp 10\ntap-tile 35 26");
    const auto hasCome = [](const Json& now) { return now["hero"]["at"][0] > 33 && now["hero"]["skills"][1] == 1; };
    Reach(guest, hasCome);
    host.Do("create Goblin_Skinny 36 26 Default_BadGuy\ncreate Goblin_Skinny 36 27 Default_BadGuy");
    guest.Do("tap Skill_Slot_1/Btn 10");
    const auto hasWon = [](const Json& now) { return now["hero"]["exp"] >= 14; };
    Reach(guest, hasWon);

    for (int i = 0; i < 2; ++i) host.Do("create Env_Dragon_Fire 40 30 Default_BadGuy\nhit 40 30 9999 Default_GoodGuy");
    guest.Do("tap Skill_Slot_2/Btn_LevelUp 10\ntap Skill_Slot_0/Btn_LevelUp 10");
    Reach(guest, [](const Json& now) { return now["hero"]["skills"] == Json({1, 1, 1}); });
    guest.Do("tap Skill_Slot_2/Btn\nwait 0.5\ntap Skill_Slot_0/Btn\nuntil 2 tree \"Not yet\"");

    guest.Do("enter lobby");
    Reach(host, [](const Json& now) { return now["objects"]["Default_GoodGuy"]["Hero_Knight"] == 1; });
    Join(guest);
    // hasHero comes first, so that the rest is read only when he is back in the game. His
    // experience and the skill he learned first must have outlasted the lobby.
    Reach(guest, [&](const Json& now) { return hasHero(now) && hasWon(now) && now["hero"]["skills"][1] == 1; });
}

}  // namespace
}  // namespace fg
