/*
 * Checks that a written list of assets is given back only while it still fits the folder. Each
 * step adds or removes a file, expects Read to refuse the list, and writes a new one.
 */
#include "engine/files/AssetList.h"

#include "engine/TempFolder.h"

namespace engine {
namespace {

TEST(AssetList, CountsUntilAFileComesOrGoes) {
    TempFolder folder;
    const std::filesystem::path assets = folder.path / "assets", list = folder.path / "assets.list";
    folder.Write("assets/models/Tower.txt", "");
    folder.Write("assets/models/walls/Gate.txt", "");
    EXPECT_FALSE(AssetList::Read(assets, list));
    const auto listNow = [&] {
        const auto before = std::filesystem::file_time_type::clock::now() - std::chrono::hours(1);
        // Dated an hour back, each folder gets a clearly newer time once a file in it comes or
        // goes. Without this the change could fall into the same moment as the list.
        for (const char* made : {"", "models", "models/walls"}) std::filesystem::last_write_time(assets / made, before);
        ASSERT_TRUE(AssetList::Write(assets, list));
    };
    listNow();
    EXPECT_EQ(AssetList::Read(assets, list), (std::vector<std::string>{"models/Tower.txt", "models/walls/Gate.txt"}));
    folder.Write("assets/models/walls/Door.txt", "");
    EXPECT_FALSE(AssetList::Read(assets, list));
    listNow();
    EXPECT_TRUE(AssetList::Read(assets, list));
    std::filesystem::remove(assets / "models/Tower.txt");
    EXPECT_FALSE(AssetList::Read(assets, list));
    listNow();
    std::filesystem::resize_file(list, 20);
    EXPECT_FALSE(AssetList::Read(assets, list)) << "half of it was written";
}

}  // namespace
}  // namespace engine
