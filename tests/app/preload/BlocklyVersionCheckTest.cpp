#include "app/preload/BlocklyVersionCheck.h"

#include <gtest/gtest.h>

#include "engine/TempFolder.h"
#include "engine/files/Assets.h"
#include "engine/files/Disk.h"
#include "engine/files/Storage.h"
#include "engine/files/Zip.h"

namespace fg {
namespace {

TEST(BlocklyVersionCheck, PagesFollowTheGame) {
    TempFolder folder;
    folder.Write("pages/index.html", "new pages");
    ASSERT_TRUE(PackZip(folder.path / "pages", folder.path / "Pages.zip"));
    folder.Write("assets/" + std::string(BlocklyVersionCheck::kPagesAsset), *ReadWholeFile(folder.path / "Pages.zip"));
    Assets::SetFolder(folder.path / "assets");
    Storage storage(folder.path / "data");

    // What is installed, what comes with the game, and whether it is taken
    const struct {
        const char *installed, *shipped;
        bool isTaken;
    } cases[] = {{"3", "3", false}, {"4", "3", false},  {"2", "3", true},
                 {"", "1", true},   {"3rd", "3", true}, {"2", "broken", false}};
    for (const auto& [installed, shipped, isTaken] : cases) {
        storage.Write("/Blockly/index.html", "old pages");
        storage.Write("/Blockly/Version.txt", installed);
        folder.Write("assets/" + std::string(BlocklyVersionCheck::kVersionAsset),
                     R"({"Version": {"Blockly": )" + std::string(shipped) + "}}");
        LogCapture log;
        Guarded("update", BlocklyVersionCheck::Update);
        EXPECT_EQ(storage.Read("/Blockly/index.html"), isTaken ? "new pages" : "old pages") << installed << shipped;
        EXPECT_EQ(storage.Read("/Blockly/Version.txt"), isTaken ? shipped : installed);
    }
    Assets::SetFolder({});
}

}  // namespace
}  // namespace fg
