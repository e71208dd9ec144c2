#include <gtest/gtest.h>
#include <sys/resource.h>

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <ranges>
#include <sstream>

#include "script/ScriptCommand.h"
#include "support/LiveProgram.h"
#include "support/Program.h"
#include "support/ScriptedAssets.h"

namespace fg {
namespace {

/// The game with a script of the test's own for the first island.
class ScriptedGame : public ScriptedAssets {
  public:
    explicit ScriptedGame(const std::string& script) { Script("SingleMap_Defence_Lv1_v1", script); }
    ProgramResult Play(const std::string& commands) { return PlayProgram(commands, {"--data", data_.path.string()}); }

  private:
    engine::TempFolder data_;
};

/// What follows the part, on each line that has it.
std::vector<std::string> LinesWith(const std::string& text, const std::string& part) {
    std::istringstream lines(text);
    std::vector<std::string> found;
    for (std::string line; std::getline(lines, line);) {
        if (line.find(part) != std::string::npos) found.push_back(line.substr(line.find(part) + part.size()));
    }
    return found;
}

TEST(Scripts, EveryCommandIsDoneInTurnAndAcrossASave) {
    const std::string castle = R"(
        function Init()
            CMD("SelfEnhance", "ExtraBlood", 5)
            LowAPI.Call("Event", {"Self", "bells"})
        end
        function HostOnEvent(code) CMD("Log", "heard", code) end
    )";
    const std::string story = R"(
        list = {n = 1}
        function Init()
            list.n = list.n + 1
            CMD("SetTeam", "Raiders", "few", "Goblin_Skinny", 2)
            CMD("Talk", "Special_HonorUncle", "Honor", "They come.")
            CMD("SetCamera", 20, 20, 45, 12)
            CMD("Reward", "Gold", 100, "Influence", "Default_GoodGuy")
            CMD("奖励", "Tower_Archer_Lv1", 1)
            CMD("Enhance", "势力", "Default_BadGuy", "All", "Attack", 1)
            CMD("UnitStartPos", "Pos", 20, 30)
            CMD("SendUnit_Guard", "大块头", 3, "guards")
            CMD("SendUnit_Guard", "Goblin_Totem", 1, "guards")
            CMD("SendUnit_Follow", "Default_GoodGuy", "Infentry_Lv1", 1)
            CMD("AimInfluence", "Alignment", "Good")
            CMD("AimTarget", "Default")
            CMD("UnitInfluence", "Default_BadGuy")
            CMD("Event", "Tag", "nobody", "x")
            CMD("Alert", 5, "Boss", false)
            CMD("SendUnit", "Raiders")
            CMD("Wait", "Delay", 4)
            CMD("Wait_Alert", 6, "Ground", false)
            CMD("Callback", "Later", 7, nil, true, {late = {8}})
        end
        function Later(number, nothing, flag, table)
            print("later", number, nothing == nil, flag, table.late[1], list.n,
                LowAPI.GetObjectCount("Default_BadGuy", "guards"))
            LowAPI.ChangeInfluence("Default_BadGuy", "Default_Players", "guards")
            print("changed", LowAPI.GetObjectCount("Default_GoodGuy", "guards"),
                LowAPI.GetShiLiMaxHomebaseLevel("Default_GoodGuy"), string.sub(LowAPI.GetRandomBossID(), 1, 5))
            LowAPI.SetInfluenceWinLose("Default_GoodGuy", true)
            LowAPI.ChangeInfluence("Default_GoodGuy", "Default_BadGuy")
            print("left", LowAPI.GetObjectCount("Default_GoodGuy", "Hero_Knight"))
            CMD("Nonsense", 1)
            CMD("Wait", "Delay", "soon")
        end
        function OnLoadFromSave() print("loaded", list.n) end
    )";
    for (const std::string& command : Kinds<ScriptCommand>::Names())
        EXPECT_NE((story + castle).find("CMD(\"" + command + "\""), std::string::npos) << "try it here: " << command;
    ScriptedGame game(story);
    game.Script("Lua_Default_Homebase_Defence", castle);
    const ProgramResult before = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1 talks=shown
        until 3 tree "They come."
        key Escape
        tap GameMenu/Core/Group/Btn_Continue 5
        wait 1.5
        tap TalkBar/TouchBlock
        wait 6
        state
        tap BtnGroup/Btn_Save
        wait 1
        quit
    )");
    ASSERT_EQ(before.exitCode, 0) << before.complaints;
    EXPECT_EQ(LinesWith(before.output + before.complaints, "heard  bells").size(), 1u);
    const auto state = nlohmann::json::parse(before.output);
    EXPECT_EQ(state["game"]["gold"], 600);
    EXPECT_EQ(state["objects"]["Default_BadGuy"]["Goblin_Big"], 3);
    EXPECT_EQ(state["objects"]["Default_BadGuy"]["Goblin_Skinny"], 2);

    const ProgramResult after =
        game.Play("enter play SingleMap_Defence_Lv1_v1 save=last\nuntil 20 tree Victory\nquit\n");
    EXPECT_EQ(after.exitCode, 0);
    const std::string said = after.output + after.complaints;
    EXPECT_EQ(LinesWith(said, "loaded  ").size(), 1u) << said;
    ASSERT_EQ(LinesWith(said, "later  ").size(), 1u) << said;
    EXPECT_EQ(LinesWith(said, "later  ")[0], "7  true  true  8  2  4  ");
    EXPECT_EQ(LinesWith(said, "changed  "), std::vector<std::string>{"4  1  Boss_  "});
    EXPECT_EQ(LinesWith(said, "left  "), std::vector<std::string>{"1  "}) << "heroes stay with their players";
    EXPECT_EQ(LinesWith(said, "Nonsense").size(), 1u) << said;
    EXPECT_EQ(LinesWith(said, "argument 2 isn't a number").size(), 1u) << said;
}

TEST(Scripts, WhatHangsRestsWhileTheOthersGoOn) {
    ScriptedGame game(R"(
        function Init() Loop() CMD("Callback", "Wave", 1) end
        function Loop() CMD("Callback", "Hang") CMD("Callback", "Loop") end
        function Hang() while true do end end
        function Wave(number)
            print("wave", number)
            CMD("Wait", "Delay", 2)
            CMD("Callback", "Wave", number + 1)
        end
    )");
    const ProgramResult result = game.Play("enter play SingleMap_Defence_Lv1_v1\nwait 15\nquit\n");
    const std::string said = result.output + result.complaints;
    EXPECT_GE(LinesWith(said, "wave  ").size(), 7u) << said;
    EXPECT_GE(LinesWith(said, "Hang takes too long").size(), 3u) << "it may try again\n" << said;
    EXPECT_LE(LinesWith(said, "Hang takes too long").size(), 4u) << "each time later\n" << said;
}

TEST(Scripts, WhatSlowsTheGameWaitsWhileTheOthersGoOn) {
    ScriptedGame game(R"(
        function Init() Slow() CMD("Callback", "Wave") end
        function Slow()
            for i = 1, 30000000 do end
            print("slow")
            CMD("Callback", "Slow")
        end
        function Wave()
            print("wave")
            CMD("Wait", "Delay", 2)
            CMD("Callback", "Wave")
        end
    )");
    const ProgramResult result = game.Play("enter play SingleMap_Defence_Lv1_v1\nwait 9\nquit\n");
    const std::string said = result.output + result.complaints;
    EXPECT_GE(LinesWith(said, "wave").size(), 4u) << said;
    EXPECT_LT(LinesWith(said, "slow").size(), 300u) << "not in each frame";
}

TEST(Scripts, LeaveTheGameItsTimeHoweverManyHang) {
    const auto workOfPrograms = [] {
        rusage usage{};
        getrusage(RUSAGE_CHILDREN, &usage);
        return usage.ru_utime.tv_sec;
    };
    ScriptedGame game(R"(
        function Init() CMD("Wait", "Delay", 5) CMD("Callback", "Work") end
        function Work() for i = 1, 10000000 do end print("worked") end
    )");
    std::string commands = "enter play SingleMap_Defence_Lv1_v1\n";
    for (const std::string kind : {"Big", "Bolt", "Breaker", "Infentry", "Pig", "Purple", "Robot", "Skinny", "Spear",
                                   "Spider", "Warrior", "Witcher"}) {
        game.Script("Lua_Default_Goblin_" + kind, R"(
            function Init() CMD("Callback", "Hang") CMD("Callback", "Init") end
            function Hang() while true do end end
        )");
        commands += "create Goblin_" + kind + " 20 20 Default_GoodGuy\n";
    }
    const auto before = workOfPrograms();
    const ProgramResult result = game.Play(commands + "wait 10\nquit\n");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_LT(workOfPrograms() - before, 15) << "each of them hangs for a second, several times";
    EXPECT_EQ(LinesWith(result.output + result.complaints, "worked").size(), 1u) << "others may take their time";
}

TEST(Scripts, BeginForEachThingAlsoWhenTheFirstOneHangs) {
    ScriptedGame game("");
    game.Script("Lua_Default_Goblin_Big", R"(
        function Init()
            while LowAPI.GetObjectCount("Default_GoodGuy", "Goblin_Big") < 2 do end
            print("begins")
        end
    )");
    const std::string create = "create Goblin_Big 20 20 Default_GoodGuy\n";
    const ProgramResult result =
        game.Play("enter play SingleMap_Defence_Lv1_v1\n" + create + create + create + "wait 10\nquit\n");
    EXPECT_EQ(LinesWith(result.output + result.complaints, "begins").size(), 2u) << result.complaints;
}

TEST(Scripts, SendNothingTwiceWhenTheGameIsSavedBeforeTheyGoOn) {
    ScriptedGame game("");
    game.Script("Lua_Default_Goblin_Big", R"(
        function Init()
            number = LowAPI.GetObjectCount("Default_GoodGuy", "Goblin_Big")
            CMD("Wait", "Delay", 10)
            CMD("Log", "wave", number)
        end
        function OnLoadFromSave()
            while number == 1 do end  -- the second one has to wait
        end
    )");
    const std::string create = "create Goblin_Big 20 20 Default_GoodGuy\nwait 0.5\n";
    const std::string save = "tap BtnGroup/Btn_Save 2\nuntil 2 tree Saved\nquit\n";
    const std::string load = "enter play SingleMap_Defence_Lv1_v1 save=last\n";
    game.Play("enter play SingleMap_Defence_Lv1_v1\n" + create + create + "wait 9.3\n" + save);
    const ProgramResult waiting = game.Play(load + "tap Wiki/Core/CloseBtn 5\n" + save);
    EXPECT_EQ(waiting.exitCode, 0) << waiting.complaints;
    const ProgramResult last = game.Play(load + "wait 5\nquit\n");
    const std::string said = waiting.output + waiting.complaints + last.output + last.complaints;
    EXPECT_EQ(LinesWith(said, "wave  2").size(), 1u) << said;
}

TEST(Scripts, OfObjectsBeginOnceBeforeTheMapsAndBeforeWhatIsSentToThem) {
    ScriptedGame game(R"(
        function Init()
            print("map begins")
            CMD("UnitStartPos", "Pos", 20, 30)
            CMD("SendUnit_Guard", "Goblin_Big", 1, "guard")
            CMD("Event", "Tag", "guard", "hello")
        end
    )");
    const auto tells = [](const std::string& who) {
        return "function Init() print('" + who + " begins') end\n" + "function OnLoadFromSave() print('" + who +
               " goes on') end\n" + "function HostOnEvent(code) print('" + who + " heard', code) end\n" +
               "function HostOnBeaten() print('" + who + " was hit') end\n";
    };
    for (const char* who : {"Homebase_Defence", "House", "Goblin_Big"})
        game.Script(std::string("Lua_Default_") + who, tells(who));
    const std::string save = "tap BtnGroup/Btn_Save\nuntil 2 tree Saved\nquit\n";
    const auto said = [&](const std::string& commands) {
        const ProgramResult result = game.Play(commands + save);
        EXPECT_EQ(result.exitCode, 0) << result.complaints;
        return LinesWith(result.output + result.complaints, "[Lua] ");
    };
    using Lines = std::vector<std::string>;
    EXPECT_EQ(said("enter play SingleMap_Defence_Lv1_v1\nwait 1\nhit 20 30 99999 Default_GoodGuy\n"
                   "build House_Lv1 31 25\nwait 1\n"),
              (Lines{"Homebase_Defence begins  ", "map begins  ", "Goblin_Big begins  ", "Goblin_Big heard  hello  ",
                     "Goblin_Big was hit  "}));
    const std::string load = "enter play SingleMap_Defence_Lv1_v1 save=last\n";
    EXPECT_EQ(said(load + "wait 25\n"), (Lines{"Homebase_Defence goes on  ", "House begins  "}));
    EXPECT_EQ(said(load + "wait 1\n"), (Lines{"Homebase_Defence goes on  ", "House goes on  "}));
}

TEST(Scripts, GatherTheirTeamsOnlyOnceForAllSaves) {
    ScriptedGame game(R"(
        CMD("SetTeam", "Raiders", "few", "Goblin_Skinny", 2)
        function OnLoadFromSave()
            CMD("UnitStartPos", "Pos", 20, 30)
            CMD("SendUnit", "Raiders")
        end
    )");
    game.Play("enter play SingleMap_Defence_Lv1_v1\nwait 1\ntap BtnGroup/Btn_Save\nuntil 5 tree Saved\nquit\n");
    const ProgramResult result = game.Play("enter play SingleMap_Defence_Lv1_v1 save=last\nwait 3\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(nlohmann::json::parse(result.output)["objects"]["Default_BadGuy"]["Goblin_Skinny"], 2);
}

TEST(Scripts, DoItToWhomAndWhenTheySay) {
    ScriptedGame game(R"(
        function Init()
            CMD("Reward", "Wood", 7, "Alignment", "Good")
            CMD("Wait", "Delay", 2)
            CMD("Wait", "Until", 3)
            CMD("Callback", "Alert")
        end
        function Alert()
            print("told at", LowAPI.GetNowTime())
            CMD("Wait_Alert", 20, "Ground", false, "OnEarly", 3, "Gold")
            CMD("Callback", "Over")
        end
        function OnEarly(side, left, values) print("called early", side, left > 0.8, values[1]) end
        function Over() print("over at", LowAPI.GetNowTime()) end
    )");
    game.Script("Lua_Default_House", "function HostOnDead() print('fallen') end");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        create House_Lv1 33 27
        create House_Lv1 36 24
        wait 5
        state
        until 1 tree "<icon=coin></color><color=good>+3<"
        tap WaveAlert/Wrap 2
        wait 1
        tap-tile 33 27
        wait 0.5
        tap OperateBtns/Delete/Bg
        wait 0.5
        tap Core/OkBtn
        wait 2
        hit 36 24 9999
        wait 1
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const std::string said = result.output + result.complaints;
    const auto stock = result.States().at(0)["stock"];
    EXPECT_EQ(stock["Default_GoodGuy"]["wood"], 37);
    EXPECT_EQ(stock["Default_BadGuy"]["wood"], 30);
    EXPECT_EQ(LinesWith(said, "[Lua] "),
              (std::vector<std::string>{"told at  3  ", "called early  Default_GoodGuy  true  3  ", "over at  5  ",
                                        "fallen  "}))
        << "what its player pulls down hasn't fallen";
}

TEST(Scripts, ShowPicturesOfThingsAndThoseOfTheGameOneByOne) {
    ScriptedGame game(R"(
        function Init()
            for i, name in ipairs({"Img_Tutorial_Bank", "icon/castle", "CustomBtn_Sword", "Goblin_Witcher"}) do
                LowAPI.Tutorial_PopPreview(name, "Seen")
            end
        end
        function Seen() print("seen") end)");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        wait 2
        tap TutorialPreview/Core/OkBtn
        wait 1
        tap TutorialPreview/Core/OkBtn
        wait 1
        tap TutorialPreview/Core/OkBtn
        wait 1
        tap TutorialPreview/Core/OkBtn
        wait 1
        quit
    )");
    EXPECT_EQ(LinesWith(result.output + result.complaints, "[Lua] seen").size(), 4u) << result.complaints;
    EXPECT_EQ(result.complaints.find("there is no"), std::string::npos) << result.complaints;
}

TEST(Scripts, TellTheirAuthorsWhatIsWrongInWhichLine) {
    const std::vector<std::pair<std::string, std::string>> slips = {
        {R"(CMD("SendUnits", "Goblin_Skinny", 5))", "Did you mean SendUnit?"},
        {R"(CMD("SendUnit", "goblin_skiny", 5))", "Did you mean Goblin_Skinny?"},
        {R"(CMD("SendUnit", "Swordsman", 5))", "Did you mean Infentry_Lv1?"},
        {R"(CMD("SendUnit", "Hero_Knight", 5))", "Hero_Knight isn't a unit that can be sent"},
        {R"(CMD("Wait", 5))", R"(It takes "Delay", SECONDS)"},
        {R"(CMD("SendUnit", "Goblin_Skinny"))", "of units, say how many"},
        {R"(CMD("SendUnit_Guard", "Train_Hit", 1))", "needs a tunnel of its side"},
        {R"(CMD("UnitInfluence", "Nobody"))", "there is no faction \"Nobody\""},
        {R"(CMD("UnitInfluence", "Humans"))", "Did you mean Default_GoodGuy?"},
        {R"(CMD("Callback", "Later"))", "there is no function Later"},
        {R"(CMD("Callback", Fail))", "Names belong in quotes"},
        {R"(CMD("Talk", "Special_HonorUncle", "", string.rep("…", 5000)))", "Talk: the text or table is too long"},
        {R"(LowAPI.ShareBB_SetRecord_Bool("", "Invincible", true))", "there is no such property as Invincible"},
        {R"(LowAPI.TutorialTask_Build("House_Lv1", 1, Fail))", "there is no function …: names belong in quotes"},
        {R"(CMD("Callback", "Fail") end function Fail() LowAPI.GetObjectCount("Default_GoodGuy", {}))",
         "GetObjectCount: argument 2 isn't a text"}};
    const std::string nothingToDo =
        R"(CMD("SendUnit", "Goblin_Skinny", 0) CMD("Wait", "Delay", 0) LowAPI.TutorialTask_Build("Sawmill", 1, ""))";
    std::string script = "function init() end function Init() " + nothingToDo + "\n";
    for (const auto& slip : slips) script += slip.first + "\n";
    ScriptedGame game(script + "end\nfunction onWin() end");
    const ProgramResult result = game.Play("enter play SingleMap_Defence_Lv1_v1\nwait 2\nquit\n");
    for (size_t i = 0; i < slips.size(); ++i) {
        const auto told = LinesWith(result.complaints, fmt::format("SingleMap_Defence_Lv1_v1:{}: ", i + 2));
        ASSERT_EQ(told.size(), 1u) << slips[i].first << "\n" << result.complaints;
        EXPECT_NE(told[0].find(slips[i].second), std::string::npos) << told[0];
    }
    EXPECT_EQ(LinesWith(result.complaints, "SingleMap_Defence_Lv1_v1:1: "), std::vector<std::string>());
    EXPECT_EQ(LinesWith(result.complaints, "a function OnWin,").size(), 1u);
    EXPECT_EQ(LinesWith(result.complaints, "a function Init,").size(), 0u);
}

TEST(Scripts, ABigRockRollsForItsPrice) {
    const ProgramResult result = PlayProgram(R"(
        enter play SingleMap_Defence_Lv5_v1
        wait 2
        create Env_HillTrap_BigRock 40 40 Default_GoodGuy
        wait 15
        tap-tile 40 40
        wait 1
        state
        create Goblin_Big 40 45 Default_BadGuy
        tap Roll/Bg
        wait 3
        state
        quit
    )");
    const std::vector<nlohmann::json> states = result.States();
    ASSERT_EQ(states.size(), 2u) << result.complaints;
    EXPECT_EQ(states[1]["game"]["gold"], states[0]["game"]["gold"].get<int>() - 40);
    EXPECT_EQ(states[1]["kills"]["Env_HillTrap_BigRock"], 1);
}

TEST(Scripts, ALevelWithAFarewellIsWonWhenItWasReadAfterTheLastBoss) {
    ScriptedGame game(R"(
        require("shared/Level")
        Level {
            bosses = 2,
            farewell = {"Honor", "Quiet, at last."},
            places = {Here = {20, 30}},
            {1, "Here", {Boss_RockMan = 1}},
            {6, "Here", {Boss_RockMan = 1}},
        }
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1 talks=shown
        wait 4
        tap TouchBlock
        wait 1.5
        hit 20 30 99999 Default_GoodGuy
        wait 5
        hit 20 30 99999 Default_GoodGuy
        until 1 tree "Quiet, at last"
        wait 2
        state
        tap TouchBlock
        until 5 tree "Victory!"
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(result.output.find("\"result\""), std::string::npos) << "before it was read";
}

TEST(Scripts, ALevelIsNotWonBeforeAllGatesOfItsLastWaveHaveOpened) {
    ScriptedGame game(R"(
        require("shared/Level")
        Level {
            places = {Here = {20, 30}, There = {33, 26}},
            {30, "Here", {Goblin_Skinny = 1}, "There", {Goblin_Skinny = 1}},
        }
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        wait 3
        state
        tap-at 284 600
        wait 1
        state
        hit 20 30 9999 Default_GoodGuy
        wait 24
        state
        until 60 tree "Victory!"
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const std::vector<nlohmann::json> states = result.States();
    EXPECT_GT(states.at(1)["game"]["gold"], states[0]["game"]["gold"]) << "for who has called a gate's early";
    EXPECT_FALSE(states.at(2).contains("result")) << states[2];
}

TEST(Scripts, ALevelShowsAPlaceAndSendsItsWaveWithoutAHomeToGoBackTo) {
    ScriptedGame game("require('shared/Level') Level {{1, 'W', {Goblin_Skinny = 1}, look = {20, 30}}}");
    const ProgramResult result = game.Play("enter play SingleMap_Defence_Lv1_v1\nwait 8\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(nlohmann::json::parse(result.output)["objects"]["Default_BadGuy"]["Goblin_Skinny"], 1);
}

/// The script tells of twelve waves, and tells of them anew in the saved game.
void ExpectSameGatesAcrossASave(ScriptedGame& game) {
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        wait 2
        state
        tap BtnGroup/Btn_Save
        until 5 tree Saved
        enter play SingleMap_Defence_Lv1_v1 save=last
        wait 4
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    std::vector<std::map<double, std::string>> gates;  // by when somebody comes out of them
    for (const nlohmann::json& state : result.States()) {
        gates.emplace_back();
        for (const nlohmann::json& wave : state["waves"]["told"]) gates.back()[wave["in"]] = wave["from"].dump();
    }
    ASSERT_EQ(gates.size(), 2u);
    EXPECT_EQ(gates[0].size(), 12u);
    EXPECT_TRUE(std::ranges::equal(gates[1] | std::views::values, gates[0] | std::views::values));
}

TEST(Scripts, WavesComeFromWhereTheyWereToldAcrossASave) {
    ScriptedGame game(R"(
        function Init()
            for i = 1, 12 do CMD("Callback", "Tell", i) end
        end
        function Tell(number)
            CMD("Wait_Alert", 60 + number, "Ground", false)
            CMD("SendUnit", "Goblin_Skinny", 1)
        end
    )");
    ExpectSameGatesAcrossASave(game);
}

TEST(Scripts, AnotherFunctionSendsAWaveFromWhereItWasTold) {
    ScriptedGame game(R"(
        function Init()
            for i = 1, 12 do CMD("Callback", "Tell", i) end
        end
        function Tell(number)
            CMD("Alert", 100 + number, "Ground", false)
            CMD("Wait", "Delay", 3)
            CMD("Callback", "TellAgain", number)
        end
        function TellAgain(number) CMD("Alert", 200 + number, "Ground", false) end
    )");
    ExpectSameGatesAcrossASave(game);
}

TEST(Scripts, NobodySpeaksBehindTheResultOfALevel) {
    ScriptedGame game(R"(
        require("shared/Level")
        Level {
            places = {Here = {20, 30}},
            {1, "Here", {Boss_RockMan = 1}},
            {41, "Here", {Goblin_Skinny = 1}, say = {"Honor", "More of them!"}},
        }
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1 talks=shown
        wait 3
        hit 20 30 99999 Default_GoodGuy
        until 5 tree "Victory!"
        wait 15
        tree
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(result.output.find("More of them!"), std::string::npos);
}

TEST(Scripts, AllThatIsSaidInARowIsReadInOnePause) {
    ScriptedGame game(R"(
        function Init()
            CMD("Talk", "Special_HonorUncle", "Honor", string.rep("They come. ", 9))
            CMD("Talk", "Special_HonorUncle", "Honor", "Build!")
        end
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1 talks=shown
        wait 2
        tap TalkBar/TouchBlock
        wait 0.15
        tap TalkBar/TouchBlock
        wait 0.15
        tap TalkBar/TouchBlock
        wait 0.15
        until 0.1 tree "They come."
        wait 0.3
        state
        tap TalkBar/TouchBlock
        wait 2
        until 0.1 tree "Build!"
        state
        tap TalkBar/TouchBlock
        wait 1
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const auto states = result.States();
    EXPECT_EQ(states.at(1)["game"]["time"], states.at(0)["game"]["time"]);
    EXPECT_GT(states.at(2)["game"]["time"], states.at(1)["game"]["time"]);
}

// Time goes on while a flag is placed.
TEST(Scripts, NobodySpeaksBehindButtonsWhichAreThereAgainAfterwards) {
    ScriptedGame game(R"(
        function Init()
            CMD("Wait", "Delay", 30)
            CMD("Talk", "Special_HonorUncle", "Honor", "They come.")
        end
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1 talks=shown
        create Barrack_Sword_Lv1 33 25
        wait 27
        tap-tile 33 25
        wait 0.5
        tap OperateBtns/Flag/Bg
        until 5 tree "They come."
        wait 1.5
        touchable
        tap TalkBar/TouchBlock
        tap FlagBar/Safe/Btn_Ok 1
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(result.output.find("FlagBar"), std::string::npos) << result.output;
}

TEST(Scripts, AToldWaveTakesAnotherWayWhenItsOwnGateFalls) {
    ScriptedGame game(R"(
        function Init()
            CMD("UnitStartPos", "Pos", 20, 30)
            CMD("SendUnit_Guard", "Goblin_Totem", 1)
            CMD("UnitStartPos", "Tag", "Goblin_Totem")
            CMD("Wait_Alert", 30, "Ground", false)
            CMD("SendUnit", "Goblin_Skinny", 1)
        end
    )");
    const ProgramResult result =
        game.Play("enter play SingleMap_Defence_Lv1_v1\nwait 2\nstate\nremove 20 30\nwait 1\nstate\nquit\n");
    const std::vector<nlohmann::json> states = result.States();
    ASSERT_EQ(states.size(), 2u) << result.complaints;
    const nlohmann::json gate{20.5, 30.5};
    EXPECT_EQ(states[0]["waves"]["told"].at(0)["from"], gate);
    EXPECT_NE(states[1]["waves"]["told"].at(0)["from"], gate);
}

TEST(Scripts, PlayersReadWhoComesAndHowMany) {
    ScriptedGame game(R"(
        function Init()
            CMD("Alert", 61, "Boss", false)
            CMD("SendUnit", "Goblin_Infentry", 3)
            CMD("SendUnit", "Boss_RockMan", 1)
            CMD("Alert", 62, "Ground", false)
            CMD("SendUnit", "Goblin_Skinny", 4)
            CMD("SendUnit", "Train_Hit", 1)
            CMD("Alert", 63, "Goblin_Big", false)
            CMD("SendUnit", "Goblin_Skinny", 2)
            CMD("SendUnit", "大块头", 5)
            CMD("Alert", 64, "Random", false)
            CMD("SendUnit", "Score", 20)
        end
    )");
    const ProgramResult result = game.Play("enter play SingleMap_Defence_Lv1_v1\nwait 2\nstate\nquit\n");
    const std::vector<nlohmann::json> states = result.States();
    ASSERT_EQ(states.size(), 1u) << result.complaints;
    std::map<double, std::string> told;
    for (const nlohmann::json& wave : states[0]["waves"]["told"])
        told[wave["in"]] = fmt::format("{} {} {}", wave["icon"].get<std::string>(), wave["count"].get<int>(),
                                       wave["others"].get<int>());
    std::vector<std::string> inTurn;
    for (const auto& [when, who] : told) inTurn.push_back(who);
    const std::vector<std::string> expected{"Boss_RockMan 1 3", "Goblin_Skinny 4 1", "Goblin_Big 5 2",
                                            "WaveAlert_Random 0 0"};
    EXPECT_EQ(inTurn, expected);
}

TEST(Scripts, OfAFallenBuildingAnnounceNoWaveAnyMore) {
    ScriptedGame game("");
    game.Script("Lua_Default_Goblin_Totem",
                "function Init() CMD('Wait_Alert', 60) CMD('SendUnit', 'Goblin_Skinny', 1) end");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        create Goblin_Totem 24 24 Default_BadGuy
        wait 2
        state
        hit 24 24 99999 Default_GoodGuy
        wait 3
        state
        quit
    )");
    const std::vector<nlohmann::json> states = result.States();
    ASSERT_EQ(states.size(), 2u) << result.complaints;
    EXPECT_EQ(states[0]["waves"]["told"].size(), 1u);
    EXPECT_EQ(states[1]["waves"]["told"].size(), 0u);
}

TEST(Scripts, ASavedGameGoesOnInALevelThatHasMoreGatesNow) {
    const auto levelWith = [](const std::string& gates) {
        return R"(
            require("shared/Level")
            Level {
                places = {Here = {20, 30}, There = {24, 30}},
                {1, "Here", {Goblin_Skinny = 1}},
                {31, "Here", {Goblin_Skinny = 1})" +
               gates + R"(},
                {32, "Here", {Goblin_Big = 1}},
            })";
    };
    ScriptedGame game(levelWith(""));
    game.Play("enter play SingleMap_Defence_Lv1_v1\nwait 4\ntap BtnGroup/Btn_Save\nuntil 5 tree Saved\nquit\n");
    game.Script("SingleMap_Defence_Lv1_v1", levelWith(R"(, "There", {Goblin_Skinny = 1})"));
    const ProgramResult result = game.Play("enter play SingleMap_Defence_Lv1_v1 save=last\nwait 35\nstate\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(nlohmann::json::parse(result.output)["objects"]["Default_BadGuy"].value("Goblin_Big", 0), 1);
}

TEST(Scripts, NoCallHurtsTheGame) {
    std::string commands;
    for (const std::string& name : Kinds<ScriptCommand>::Names()) commands += '"' + name + "\", ";
    const std::string script = "local commands = {" + commands + R"("Nonsense"}
        local values = {"", "x", -1, 0, 1e300, 2.5, true, "Default_GoodGuy", "Goblin_Skinny", "House_Lv1", {UID = {}}}
        local function Try(call, i)
            local a = values[i]
            pcall(call)
            pcall(call, a)
            for j, b in ipairs(values) do
                local function More(step) return values[(i * step + j) % #values + 1] end
                pcall(call, a, b)
                pcall(call, a, b, More(1), More(2), More(3))
            end
        end
        local calls = {}
        local function Add(name, call)
            if #name % 4 == quarter and name ~= "SetInfluenceWinLose" then table.insert(calls, call) end
        end
        function Init()
            for name, call in pairs(LowAPI) do Add(name, call) end
            for _, name in ipairs(commands) do Add(name, function(...) CMD(name, ...) end) end
            CMD("Callback", "Next", 1)
        end
        function Next(at)
            CMD("Callback", at < #calls * #values and "Next" or "End", at + 1)
            Try(calls[(at - 1) // #values + 1], (at - 1) % #values + 1)
        end
        function End() print("all tried") end
    )";
    for (int quarter = 0; quarter < 4; ++quarter) {  // all of them in one game would be stopped for slowing it
        const std::string part = "local quarter = " + std::to_string(quarter) + "\n" + script;
        ScriptedGame game(part);
        game.Script("Lua_Default_Global_Defence_Endless", part);  // one of the calls begins that game
        const ProgramResult result = game.Play("enter play SingleMap_Defence_Lv1_v1\nwait 12\nquit\n");
        EXPECT_EQ(result.exitCode, 0) << result.complaints.substr(0, 2000);
        const std::string said = result.output + result.complaints;
        EXPECT_EQ(LinesWith(said, "all tried").size(), 1u);
        EXPECT_EQ(LinesWith(said, "takes too long").size(), 0u);
    }
}

TEST(Scripts, OrdersWithoutEndStopNobody) {
    const char* scripts[] = {
        "function Init() for i = 1, 2900 do CMD('Callback', 'Init') end end",
        "function Init() for i = 1, 2900 do CMD('Callback', 'Loop') end end function Loop() while true do end end",
        "function Init() for i = 1, 2900 do CMD('SendUnit_Guard', 'Goblin_Big', 1000) end end",
        "local text = string.rep('x', 1000000) function Init() CMD('Callback', 'Init') CMD('Wait', 'Delay', 99)"
        "for i = 1, 10 do pcall(CMD, 'Log', text) end end",
        "function Init() CMD('Callback', 'Init') for i = 1, 3000 do CMD('SetTeam', 'A', 'a', 'Goblin_Big', 300) end"
        " CMD('SendUnit', 'A') end",
    };
    for (const char* script : scripts) {
        SCOPED_TRACE(script);
        const ScriptedGame game(script);
        LiveProgram program;
        program.Do("enter play SingleMap_Defence_Lv1_v1\nwait 3\n");
        const nlohmann::json state = program.State();
        ASSERT_TRUE(state.is_object()) << program.Complaints();
        EXPECT_LE(state["objects"]["Default_BadGuy"].value("Goblin_Big", 0), 3000);
#ifdef __SANITIZE_ADDRESS__  // keeps much of what was given back
        EXPECT_LT(program.MegaBytes(), 1500);
#else
        EXPECT_LT(program.MegaBytes(), 300);
#endif
    }
}

TEST(Scripts, ShowAPlaceAtOnceAlsoToWhoHasTurnedRoundAndRound) {
    ScriptedGame game(R"(
        function Init()
            CMD("Wait", "Until", 5)
            CMD("SetCamera", 30, 26, 45, 10)
            CMD("Callback", "print", "seen")
        end
    )");
    const ProgramResult result = game.Play("enter play SingleMap_Defence_Lv1_v1\nkey E 4\nwait 5\nquit\n");
    EXPECT_EQ(LinesWith(result.output + result.complaints, "seen").size(), 1u);
}

TEST(Scripts, KeepNobodyFromLeaving) {
    for (const char* script :
         {"function Init() CMD('SetCamera', 10, 10, 1e30, 12) CMD('Callback', 'Init') end",
          "function Init() CMD('Callback', 'Lead') CMD('Wait', 'Delay', 1) CMD('Callback', 'Init') end "
          "function Lead() CMD('SetCamera', 10, 10, 1e30, 12) end"}) {
        const ProgramResult result = ScriptedGame(script).Play(
            "enter play SingleMap_Defence_Lv1_v1\nwait 50\ntap Btn_Setting\ntap Btn_Exit 3\nquit\n");
        EXPECT_EQ(result.exitCode, 0) << script << result.complaints;
    }
}

TEST(Scripts, AnEndlessLoopIsStoppedAndTheGameGoesOn) {
    ScriptedGame game(R"(
        function Init()
            CMD("Wait", "Delay", 1)
            CMD("Callback", "Loop")
            CMD("Callback", "After")
        end
        function Loop() while true do end end
        function After() print("still there") end
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        wait 3
        tree Core
        quit
    )");
    EXPECT_EQ(result.exitCode, 0);
    EXPECT_NE(result.output.find("CallLua: Loop (SingleMap_Defence_Lv1_v1:7: Timeout)"), std::string::npos)
        << result.output;
    EXPECT_EQ(LinesWith(result.output + result.complaints, "still there").size(), 1u);
}

TEST(Scripts, MarksStayWithABuildingThatIsImproved) {
    ScriptedGame game(R"(
        function Init()
            CMD("UnitInfluence", "Default_GoodGuy")
            CMD("UnitStartPos", "Pos", 35, 30)
            CMD("SendUnit_Guard", "Homebase_Defence_Lv1", 1, "keep")
        end
        function OnObjectDestroyWithCustomTag(tag, info) CMD("Log", "gone", tag, info.DeadReason) end
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        wait 3
        give 5000
        tap-tile 35 30
        tap OperateBtns/LevelUp/Bg 3
        tap Btn_LevelUp_One 3
        wait 3
        hit 35 30 99999 Default_BadGuy
        wait 1
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const std::vector<std::string> expected{"keep  4  ", "keep  10  "};
    EXPECT_EQ(LinesWith(result.output + result.complaints, "gone  "), expected);
}

TEST(Scripts, CountWhatWasMarkedInTheEditor) {
    ScriptedGame game(R"(
        function Init() CMD("Wait", "Delay", 1) CMD("Callback", "Count") end
        function Count() print("left", LowAPI.GetObjectCount("Default_GoodGuy", "keep")) end
    )");
    const ProgramResult result = game.Play(R"(
        enter editor SingleMap_Defence_Lv1_v1
        until 20 tree Btn_Menu
        tap-tile 29 30
        tap OperateBtns/CustomTag/Bg 3
        tap Content/AddTextRow/Bg 3
        type "keep "
        tap TextList/Core/CloseBtn 3
    )" + kTryMap + "wait 2\nquit\n");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(LinesWith(result.output + result.complaints, "left  "), std::vector<std::string>{"1  "});
}

TEST(Scripts, OfABuildingGoOnWithItsNextLevel) {
    ScriptedGame game("");
    game.Script("Lua_Default_Homebase_Defence", R"(
        bells = 0
        function Init()
            LowAPI.ShareBB_SetRecord_Economy(Share.Host_InstanceID, "Property_Economy_Maintain", 77, 0, 0, 0, 0, 0, 0, 0)
            CMD("Callback", "Ring")
        end
        function Ring()
            bells = bells + 1
            CMD("Log", "bell", bells)
            CMD("Wait", "Delay", 5)
            CMD("Callback", "Ring")
        end
        function HostOnDead() CMD("Log", "fallen") end
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        wait 8
        give 5000
        tap-tile 29 30
        tap OperateBtns/LevelUp/Bg 3
        wait 1
        tree LevelUp/Core/Panel/GainTF
        tap Btn_LevelUp_One 3
        wait 60
        state
        hit 29 30 99999 Default_BadGuy
        wait 1
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    const size_t told = result.output.find('{');
    EXPECT_EQ(result.output.substr(0, told).find("People"), std::string::npos) << "that stays as the script has said";
    const auto state = nlohmann::json::parse(result.output.substr(told));
    EXPECT_EQ(state["objects"]["Default_GoodGuy"].value("Homebase_Defence_Lv2", 0), 1);
    EXPECT_EQ(state["daily"]["Default_GoodGuy"]["gold"], 77) << "as the script has said";
    EXPECT_EQ(LinesWith(result.output + result.complaints, "fallen").size(), 1u);
    const std::vector<std::string> bells = LinesWith(result.output + result.complaints, "bell  ");
    ASSERT_GT(bells.size(), 3u);
    for (size_t i = 0; i < bells.size(); ++i) EXPECT_EQ(bells[i], std::to_string(i + 1) + "  ");
}

TEST(Scripts, SayWhatABuildingAndTheNextOfItsKindCost) {
    ScriptedGame game("");
    game.Script("Lua_Default_House", R"(
        function Init()
            LowAPI.ShareBB_SetRecord_Economy(Share.Host_InstanceID, "Property_Economy_Extra", 100, 0, 0, 0, 0, 0, 0, 0)
            LowAPI.ShareBB_SetRecord_Economy(Share.Host_InstanceID, "Property_Economy_Cost", 300, 0, 0, 0, 0, 0, 0, 0)
        end
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        create House_Lv1 33 27
        wait 13
        state
        build House_Lv1 36 27
        wait 0.2
        state
        tap-tile 33 27
        tap OperateBtns/Delete/Bg 3
        tap Core/OkBtn 3
        wait 0.5
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    std::vector<float> gold;
    for (const nlohmann::json& state : result.States()) gold.push_back(state["stock"]["Default_GoodGuy"]["gold"]);
    ASSERT_EQ(gold.size(), 3u);
    EXPECT_EQ(gold[1] - gold[0], -180) << "80 and what the first one adds";
    EXPECT_EQ(gold[2] - gold[1], 150) << "half of the price that the script has set";
}

TEST(Scripts, OfAFallenBuildingGoOnWhenTheirTalkWasRead) {
    ScriptedGame game("");
    game.Script("Lua_Default_House", R"(
        function HostOnDead()
            CMD("Talk", "Special_HonorUncle", "Honor", "It has fallen.")
            CMD("SendUnit_Guard", "Infentry_Lv1", 2)
        end
    )");
    const ProgramResult result = game.Play(R"(
        enter play Challenge_Def_1_1 talks=shown
        create House_Lv1 33 22
        wait 12
        hit 33 22 9999
        wait 3
        tap TalkBar/TouchBlock 1
        wait 1
        state
        quit
    )");
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(nlohmann::json::parse(result.output)["objects"]["Default_GoodGuy"]["Infentry_Lv1"], 2);
}

TEST(Scripts, OfABuildingHearThatEachOfTheirTasksIsDone) {
    ScriptedGame game("");
    game.Script("Lua_Default_Homebase_Defence", R"(
        function Init()
            LowAPI.TutorialTask_Build("House_Lv1", 1, "Done", "house")
            LowAPI.TutorialTask_Build("Wall_Lv1", 1, "Done", "wall")
            LowAPI.TutorialTask_LearnSkill("Done", "skill")
        end
        function Done(value) print("done", value) end
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        until 3 tree "learn a skill"
        create House_Lv1 33 27
        wait 12
        tap Skill_Slot_0/Btn_LevelUp
        until 3 tree "Wall: 0 of 1"
        create Wall_Lv1 28 22
        wait 12
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(LinesWith(result.output + result.complaints, "done  "),
              (std::vector<std::string>{"house  ", "skill  ", "wall  "}));
}

TEST(Scripts, HandOverWhatIsDamagedAndItsNewOwnerSeesThat) {
    ScriptedGame game("");
    game.Script("Lua_Default_House", R"(
        function Init()
            CMD("Wait", "Delay", 10)
            CMD("Callback", "Surrender")
        end
        function Surrender() LowAPI.ChangeSelfInfluence(Share.Host_InstanceID, "Default_GoodGuy") end
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        see 36 36
        create House_Lv1 36 36 Default_BadGuy
        wait 11
        hit 36 36 100 Default_GoodGuy
        until 2 tree TopPH/LifeBar
        until 15 tree "× 1"
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
}

TEST(Scripts, CloseWhatIsOpenForABuildingThatTheyGiveAway) {
    ScriptedGame game("");
    game.Script("Lua_Default_Barrack_Sword_Lv1", R"(
        function HostOnBeaten() LowAPI.ChangeSelfInfluence(Share.Host_InstanceID, "Default_BadGuy") end
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        see 36 36
        create Barrack_Sword_Lv1 32 37
        create Barrack_Sword_Lv1 36 40
        create Barrack_Sword_Lv1 40 33
        wait 25
        tap-tile 32 37
        until 1 tree OperateBtns
        hit 32 37 100
        wait 0.5
        tap-tile 36 40
        tap OperateBtns/Flag/Bg 1
        until 1 tree FlagBar
        hit 36 40 100
        wait 0.5
        tap-tile 40 33
        tap OperateBtns/Delete/Bg 1
        until 1 tree Confirm
        hit 40 33 100
        wait 0.5
        tap Btn_Setting
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
}

TEST(Scripts, GiveBuildingsButtonsWithAPriceAndARest) {
    ScriptedGame game("");
    game.Script("Lua_Default_House", R"(
        function Init()
            LowAPI.UpdateCustomBtnInfo(Share.Host_InstanceID, {UID = "fair", Title = "Fair", LuaCallback = "Fair",
                CostType = "Wood", CostNum = 12, CD = 6, Vo_RemainFreeTime = 1})
            LowAPI.UpdateCustomBtnInfo(Share.Host_InstanceID, {UID = "fair", Icon = "CustomBtn_Gift", CostNum = 0})
        end
        function Fair() CMD("Reward", "Iron", 7) end
    )");
    // The first time it is still being built, and the button comes when it is finished.
    std::string commands = "enter play SingleMap_Defence_Lv1_v1\ncreate House_Lv1 33 27\nwait 1\n";
    for (int i = 0; i < 3; ++i) commands += "tap-tile 33 27\ntap OperateBtns/fair/Bg 20\nwait 6.5\nstate\n";
    const ProgramResult result = game.Play(commands + "tap-tile 33 27\nwait 0.5\ntap OperateBtns/fair/Bg\nquit\n");
    EXPECT_EQ(result.exitCode, 1) << "30 pieces of wood are enough for two fairs, and one more is free";
    std::vector<std::pair<int, int>> stocks;
    for (const nlohmann::json& state : result.States()) {
        const nlohmann::json stock = state["stock"]["Default_GoodGuy"];
        stocks.emplace_back(stock["wood"], stock["iron"]);
    }
    EXPECT_EQ(stocks, (std::vector<std::pair<int, int>>{{30, 7}, {18, 14}, {6, 21}}));
}

TEST(Scripts, TakeNoPriceForAButtonWhoseFunctionRests) {
    ScriptedGame game("");
    game.Script("Lua_Default_House", R"(
        function Init()
            LowAPI.UpdateCustomBtnInfo(Share.Host_InstanceID, {UID = "fair", Title = "Fair", LuaCallback = "Fair",
                CostType = "Wood", CostNum = 12})
            CMD("Wait", "Delay", 3)
            for i = 1, 3 do CMD("Callback", "Fair") end
        end
        function Fair() while true do end end
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        create House_Lv1 33 27
        wait 2
        tap-tile 33 27
        until 20 tree Fair
        until 10 tree "does nothing right now"
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
}

TEST(Scripts, TakeNoPriceForAButtonWhoseFunctionIsNotThere) {
    ScriptedGame game("");
    game.Script("Lua_Default_House", R"(
        function Init()
            LowAPI.UpdateCustomBtnInfo(Share.Host_InstanceID, {UID = "fair", Title = "Fair", LuaCallback = "Fare",
                CostType = "Wood", CostNum = 12})
        end
        function Fair() end
    )");
    const ProgramResult result = game.Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        create House_Lv1 33 27
        wait 2
        tap-tile 33 27
        until 20 tree "does nothing right now"
        quit
    )");
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(LinesWith(result.output + result.complaints, "there is no function Fare").size(), 1u)
        << "the author reads it, and not in every frame";
}

}  // namespace
}  // namespace fg
