#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "script/ScriptManualText.h"

namespace fg {
namespace {

TEST(ScriptManual, TellsWhatTheGameCan) {
    std::ifstream file(FARROWGATE_SOURCE_DIR "/docs/scripts.md");
    std::stringstream text;
    text << file.rdbuf();
    EXPECT_TRUE(text.str() == ScriptManualText()) << "write it anew: farrowgate_tables scripts docs/scripts.md";
}

}  // namespace
}  // namespace fg
