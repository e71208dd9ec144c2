#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "data/meta/tables/ActorConfigTable.h"
#include "engine/ui/text/Texts.h"
#include "script/ScriptManualText.h"

namespace fg {
namespace {

TEST(ScriptManual, TellsWhatTheGameCan) {
    const Texts texts("en");
    const ActorConfigTable tables;
    std::ifstream file(FARROWGATE_SOURCE_DIR "/docs/scripts.md");
    std::stringstream text;
    text << file.rdbuf();
    EXPECT_TRUE(text.str() == ScriptManualText()) << "write it anew: farrowgate_tables scripts docs/scripts.md";
}

}  // namespace
}  // namespace fg
