#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "data/meta/tables/ActorConfigTable.h"
#include "engine/ui/text/Texts.h"
#include "script/ScriptManualText.h"
#include "support/Program.h"
#include "support/ScriptedAssets.h"

namespace fg {
namespace {

std::string ReadManual() {
    std::ifstream file(FARROWGATE_SOURCE_DIR "/docs/scripts.md");
    std::stringstream text;
    text << file.rdbuf();
    return text.str();
}

TEST(ScriptManual, TellsWhatTheGameCan) {
    const Texts texts("en");
    const ActorConfigTable tables;
    EXPECT_TRUE(ReadManual() == ScriptManualText()) << "write it anew: farrowgate_tables scripts docs/scripts.md";
}

// The first one is a whole level; the others stand in a script of the castle.
TEST(ScriptManual, ItsExamplesWork) {
    const std::string begin = "```lua\n", end = "\n```", manual = ReadManual();
    std::vector<std::string> examples;
    for (size_t at = manual.find(begin); at != std::string::npos; at = manual.find(begin, at + 1))
        examples.push_back(manual.substr(at + begin.size(), manual.find(end, at) - at - begin.size()));
    ASSERT_GT(examples.size(), 40u);

    std::string calls, functions = "wave = 1\nfunction NextWave() end\nfunction OnEarly() end\n";
    for (size_t i = 1; i < examples.size(); ++i) {
        calls += fmt::format("CMD('Callback', 'Example{}')\n", i);
        functions += fmt::format("function Example{}()\n{}\nend\n", i, examples[i]);
    }
    ScriptedAssets scripts;
    scripts.Script("SingleMap_Defence_Lv1_v1", examples[0]);
    scripts.Script("Lua_Default_Homebase_Defence", functions + "function Init()\n" + calls + "end\n");
    const ProgramResult result = PlayProgram("enter play SingleMap_Defence_Lv1_v1\nwait 5\nquit\n");
    EXPECT_EQ(result.exitCode, 0);
    EXPECT_EQ(result.complaints.find("warning: "), std::string::npos) << result.complaints;
    EXPECT_EQ(result.complaints.find("error: "), std::string::npos) << result.complaints;
}

}  // namespace
}  // namespace fg
