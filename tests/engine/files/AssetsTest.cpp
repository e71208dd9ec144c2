/*
 * Reads, lists and checks files below the folder given to Assets. Paths are relative to it, and
 * listing goes into subfolders.
 */
#include "engine/files/Assets.h"

#include <gtest/gtest.h>

#include "engine/TempFolder.h"

namespace engine {
namespace {

TEST(Assets, AreReadAndListedByRelativePathOnly) {
    TempFolder folder;
    folder.Write("secret", "x");
    folder.Write("assets/models/Tower.txt", "a tower");
    folder.Write("assets/models/walls/Gate.txt", "");
    folder.Write("assets/models/notes.md", "");
    Assets::SetFolder(folder.path / "assets");

    EXPECT_EQ(Assets::Read("models/Tower.txt"), "a tower");
    // An empty file is still a file: its content is an empty string, not a missing result.
    EXPECT_EQ(Assets::Read("models/walls/Gate.txt"), "");
    EXPECT_EQ(Assets::List("models", "*.txt"), (std::vector<std::string>{"models/Tower.txt", "models/walls/Gate.txt"}));
    EXPECT_TRUE(Assets::List("sounds", "*").empty());
    {
        LogCapture log;
        // One that is missing, a folder, a way out through the parent, an absolute path to a file
        // that does exist, and no path at all.
        for (const auto& path : {std::string("models/None.txt"), std::string("models"), std::string("../secret"),
                                 (folder.path / "secret").string(), std::string()}) {
            EXPECT_FALSE(Assets::Exists(path)) << path;
            EXPECT_FALSE(Assets::Read(path)) << path;
        }
        EXPECT_TRUE(log.Has("models/None.txt"));
    }
    Assets::SetFolder({});
}

}  // namespace
}  // namespace engine
