/*
 * Looks up files below a folder by their bare name or by their path, both without the extension.
 * The folder given to Assets must be set before the names are made from it.
 */
#include "engine/files/AssetNames.h"

#include <gtest/gtest.h>

#include "engine/TempFolder.h"
#include "engine/files/Assets.h"

namespace engine {
namespace {

TEST(AssetNames, FindAFileByPlaceAndName) {
    TempFolder folder;
    for (const char* file :
         {"ui/dialogs/Confirm.txt", "ui/Row.txt", "shop/Row.txt", "Row.txt", "ui/Cell.txt", "shop/Cell.txt"})
        folder.Write(std::string("templates/") + file, "");
    Assets::SetFolder(folder.path);
    LogCapture log;
    AssetNames names("templates", "*.txt");

    const std::pair<const char*, const char*> cases[] = {
        {"ui/dialogs/Confirm", "templates/ui/dialogs/Confirm.txt"},
        {"Confirm", "templates/ui/dialogs/Confirm.txt"},
        {"Row", "templates/Row.txt"},  // where it lies counts first
        {"shop/Row", "templates/shop/Row.txt"},
    };
    for (const auto& [name, path] : cases) {
        const std::string* found = names.Find(name);
        ASSERT_TRUE(found) << name;
        EXPECT_EQ(*found, path);
    }
    EXPECT_FALSE(names.Find("Confirmed"));
    // Two files of this name lie equally deep, in ui and in shop, and none lies at the top, so
    // neither wins and the log says so.
    EXPECT_FALSE(names.Find("Cell"));
    EXPECT_TRUE(log.Has("several"));
    // The folder is set for the whole program and would outlast this test.
    Assets::SetFolder({});
}

}  // namespace
}  // namespace engine
