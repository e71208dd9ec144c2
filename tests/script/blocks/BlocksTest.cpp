#include <gtest/gtest.h>

#include <regex>
#include <sstream>

#include "data/meta/tables/ActorConfigTable.h"
#include "engine/TempFolder.h"
#include "engine/files/Assets.h"
#include "engine/ui/text/Texts.h"
#include "script/manual/ScriptCatalogue.h"
#include "support/Program.h"
#include "support/ReadAll.h"
#include "support/ScriptedAssets.h"

namespace fg {
namespace {

/// What the page makes of blocks, see generate.js.
class Blocks : public testing::Test {
  protected:
    void SetUp() override {
        if (!Assets::Exists("blocks/blockly/version")) GTEST_SKIP() << "tools/blockly hasn't brought the library";
        Generate("en");
    }

    void Generate(const char* language) const {
        const ActorConfigTable tables;
        const Texts texts(language);
        folder_.Write("catalogue.json", ScriptCatalogue());
        const std::string command =
            fmt::format("node {0}/tests/script/blocks/generate.js {0}/assets {1}/catalogue.json {1}",
                        FARROWGATE_SOURCE_DIR, folder_.path.string());
        ASSERT_EQ(std::system(command.c_str()), 0);
    }

    std::string Script(const std::string& name) const {
        const std::string script = ReadAll(folder_.path / (name + ".lua"));
        EXPECT_TRUE(name.empty() || !script.empty()) << name;
        return script;
    }
    /// What the game says to these scripts of the map and of its castle, and to the deeds that follow.
    std::string Play(const std::string& map, const std::string& castle, int seconds, const std::string& deeds = "",
                     const std::string& level = "SingleMap_Defence_Lv1_v1") const {
        ScriptedAssets scripts;
        scripts.Script(level, map);
        scripts.Script("Lua_Default_Homebase_Defence", castle);
        const ProgramResult result =
            PlayProgram(fmt::format("enter play {}\nwait {}\n{}quit\n", level, seconds, deeds));
        EXPECT_EQ(result.exitCode, 0);
        return result.complaints;
    }

    TempFolder folder_;
};

TEST_F(Blocks, WorkAsTheyAreOffered) {
    for (const auto& [map, castle] : {std::pair("map", "thing"), {"idea0", ""}, {"idea1", ""}, {"idea2", "idea3"}}) {
        const std::string said = Play(Script(map), Script(castle), 60);
        EXPECT_EQ(said.find("warning: "), std::string::npos) << map << said;
        EXPECT_EQ(said.find("error: "), std::string::npos) << map << said;
    }
}

TEST_F(Blocks, AreDoneOneAfterTheOther) {
    const std::string expected[] = {"1",    "inner", "2",     "inner", "2",     "next", "2",    "three",
                                    "next", "3",     "inner", "4",     "inner", "4",    "next", "all \"done\" --",
                                    "true", "out",   "4",     "4",     "back",  "out",  "4",    "4",
                                    "back"};
    std::istringstream said(Play(Script("order"), "", 30));
    size_t next = 0;
    for (std::string line; std::getline(said, line);) {
        if (line.find("[Lua]") == std::string::npos) continue;
        ASSERT_LT(next, std::size(expected));
        EXPECT_NE(line.find(expected[next++]), std::string::npos) << line;
    }
    EXPECT_EQ(next, std::size(expected));
}

TEST_F(Blocks, CountWhoHasJustBeenSent) {
    for (const char* wave : {"wave", "bought"})
        EXPECT_EQ(Play(Script(wave), "", 5).find("beaten"), std::string::npos) << wave << ", before they have come";
}

TEST_F(Blocks, CountBuildingsOfAllLevels) {
    EXPECT_NE(Play(Script("levels"), "", 5).find("[Lua] 1 "), std::string::npos);
}

TEST_F(Blocks, AskThePlayerInASavedGameForWhatIsLeft) {
    Play(Script("task"), "", 1, R"(
        build Tower_Archer_Lv1 34 26
        until 40 tree "1 of 2 built"
        tap BtnGroup/Btn_Save
        until 10 tree Saved
        enter play SingleMap_Defence_Lv1_v1 save=last
        until 5 tree "1 of 2 built"
    )");
}

TEST_F(Blocks, SendUnitsAsWasDecided) {
    EXPECT_NE(Play(Script("decided"), "", 5).find("[Lua] 2 "), std::string::npos);
}

TEST_F(Blocks, MissNoSecondForWhichTheyWait) {
    std::istringstream said(Play(Script("seconds"), "", 35));
    int count = 0;
    for (std::string line; std::getline(said, line);) count += line.find("on time") != std::string::npos;
    EXPECT_EQ(count, 30);
}

TEST_F(Blocks, AnswerABlowBeforeTheyHearOfTheNext) {
    const std::string blow = "hit 29 30 5 Default_BadGuy\nwait 1\n";
    const std::string said = Play("", Script("hit"), 1, blow + blow + "wait 2\n" + blow);
    EXPECT_EQ(std::ranges::count(said, '\n'), 2) << said;
}

TEST_F(Blocks, ShowThePlayerAgainWhatHeWasShownWhenHeClosedTheGame) {
    ScriptedAssets scripts;
    scripts.Script("SingleMap_Defence_Lv1_v1", Script("picture"));
    for (const char* save : {"", "save=WhenYouLeft"}) {
        const ProgramResult result = PlayProgram(
            fmt::format("enter play SingleMap_Defence_Lv1_v1 {}\nuntil 25 tree TutorialPreview\nquit\n", save),
            {"--data", folder_.path.string()});
        EXPECT_EQ(result.exitCode, 0) << result.complaints;
    }
}

/// Each function of a script chooses a gate of its own.
TEST_F(Blocks, SendAWaveOutOfTheGateThatTheyAnnounce) {
    const std::string announced =
        "CMD(\"Wait_Alert\", 30, \"Random\", false)\n    CMD(\"SendUnit\", \"Score\", strength, ";
    EXPECT_NE(Script("idea2").find(announced), std::string::npos) << Script("idea2");
}

TEST_F(Blocks, CountEachOfThoseWhoFallAtOnce) {
    const std::string fall = R"(
        local begin = Init
        function Init()
            begin()
            for _ = 1, 15 do OnObjectDestroyWithCustomTag("raider", {DeadReason = 10}) end
        end
    )";
    const std::string said = Play(Script("count") + fall, "", 5);
    for (const char* word : {"counted", "awaited"}) EXPECT_NE(said.find(word), std::string::npos) << said;
}

TEST_F(Blocks, DontTakeAnUpgradeForAFall) {
    const std::string keep = R"(
        function Init()
            CMD("UnitInfluence", "Default_GoodGuy")
            CMD("UnitStartPos", "Pos", 35, 30)
            CMD("SendUnit_Guard", "Homebase_Defence_Lv1", 1, "keep")
        end
    )";
    const std::string upgrade = R"(
        give 5000
        tap-tile 35 30
        tap OperateBtns/LevelUp/Bg 3
        tap Btn_LevelUp_One 3
        wait 3
    )";
    EXPECT_EQ(Play(Script("fall") + keep, "", 3, upgrade).find("fallen"), std::string::npos);
    EXPECT_NE(Play(Script("fall") + keep, "", 3, upgrade + "hit 35 30 99999 Default_BadGuy\nwait 1\n").find("fallen"),
              std::string::npos);
}

TEST_F(Blocks, TakeTheCrashOfATrainForAFall) {
    const std::string train = R"(
        function Init()
            CMD("UnitInfluence", "Default_GoodGuy")
            CMD("UnitStartPos", "Pos", 79, 80)
            CMD("SendUnit", "Train_Transport", 1, "keep")
        end
    )";
    const std::string said = Play(Script("fall") + train, "", 1, "create Boss_RockMan 80 65 Default_BadGuy\nwait 25\n",
                                  "SingleMap_Defence_Lv7_v1");
    EXPECT_NE(said.find("fallen"), std::string::npos) << said;
}

TEST_F(Blocks, AreChineseOnAChinesePage) {
    Generate("zh");
    const std::string said = ReadAll(folder_.path / "sentences.txt");
    ASSERT_NE(said, "");
    std::istringstream sentences(said);
    for (std::string sentence; std::getline(sentences, sentence);) {
        const bool namesText = sentence.find("Story/") != std::string::npos;  // one of the game's own
        EXPECT_TRUE(namesText || !std::regex_search(sentence, std::regex("[A-Za-z]{2}"))) << sentence;
    }
}

}  // namespace
}  // namespace fg
