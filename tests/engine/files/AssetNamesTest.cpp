#include "engine/files/AssetNames.h"

#include <gtest/gtest.h>

#include "engine/TempFolder.h"
#include "engine/files/Assets.h"

namespace engine {
namespace {

TEST(AssetNames, FindAFileByPlaceNameAndId) {
    TempFolder folder;
    for (const char* file :
         {"ui/dialogs/Confirm.a728.txt", "ui/Row.txt", "shop/Row.txt", "Row.a7.txt", "shop/Old.a728.txt"})
        folder.Write(std::string("templates/") + file, "");
    Assets::SetFolder(folder.path);
    LogCapture log;
    AssetNames names("templates", "*.txt");
    EXPECT_TRUE(log.Has("same id"));

    const std::pair<const char*, const char*> cases[] = {
        {"ui/dialogs/Confirm", "templates/ui/dialogs/Confirm.a728.txt"},
        {"Confirm", "templates/ui/dialogs/Confirm.a728.txt"},
        {"a7", "templates/Row.a7.txt"},
        {"Row", "templates/Row.a7.txt"},  // where it lies counts first
        {"shop/Row", "templates/shop/Row.txt"},
    };
    for (const auto& [name, path] : cases) {
        const std::string* found = names.Find(name);
        ASSERT_TRUE(found) << name;
        EXPECT_EQ(*found, path);
    }
    EXPECT_FALSE(names.Find("a728x"));
    Assets::SetFolder({});
}

}  // namespace
}  // namespace engine
