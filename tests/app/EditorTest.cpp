#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <random>
#include <sstream>

#include "data/meta/tables/ActorConfigTable.h"
#include "engine/TempFolder.h"
#include "support/Program.h"

namespace fg {
namespace {

class Editor : public testing::Test {
  protected:
    /// On this map: its objects at each `state` of the commands, and at the end.
    std::vector<nlohmann::json> Edit(const std::string& map, const std::string& commands) {
        const std::string enter = "enter editor " + map + "\nuntil 20 tree Btn_Test\nwait 1\n";
        const ProgramResult result = PlayProgram(enter + commands + "\nstate\nquit\n", {"--data", data_.path.string()});
        EXPECT_EQ(result.exitCode, 0) << result.complaints;
        EXPECT_EQ(result.complaints, "");
        std::vector<nlohmann::json> objects;
        std::istringstream lines(result.output);
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with("{")) objects.push_back(nlohmann::json::parse(line)["objects"]);
        }
        return objects;
    }

  private:
    engine::TempFolder data_;
};

TEST_F(Editor, WhateverIsOfferedCanStandOnAMap) {
    constexpr int kGap = 7, kFirst = 4, kLast = 144;
    const ActorConfigTable tables;
    std::string commands;
    int x = kFirst, z = kFirst, count = 0;
    for (const MetaRecord* record : tables.Records()) {
        const auto* thing = dynamic_cast<const IEditorPaletteMeta*>(record);
        if (!thing || thing->EditorTabDefence() == 0) continue;
        commands += fmt::format("create {} {} {}\n", thing->MetaID(), x, z);
        ++count;
        x = x + kGap > kLast ? kFirst : x + kGap;
        if (x == kFirst) z += kGap;
    }
    EXPECT_GT(count, 100);
    const auto objects = Edit("SingleMap_Defence_Lv9_v1", commands + "wait 1");
}

}  // namespace
}  // namespace fg
