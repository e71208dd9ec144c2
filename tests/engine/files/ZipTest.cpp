#include "engine/files/Zip.h"

#include <gtest/gtest.h>
#include <zip.h>

#include "engine/TempFolder.h"
#include "engine/files/Disk.h"

namespace engine {
namespace {

using Paths = std::vector<std::string>;

class ZipTest : public testing::Test {
  protected:
    /// An archive as somebody else might have made it.
    void Make(const std::vector<std::pair<std::string, std::string>>& files, mode_t mode = 0100644) {
        std::filesystem::remove(archive);
        zip_t* zip = zip_open(archive.c_str(), ZIP_CREATE, nullptr);
        for (const auto& [name, content] : files) {
            zip_source_t* source = zip_source_buffer(zip, content.data(), content.size(), 0);
            auto index = static_cast<zip_uint64_t>(zip_file_add(zip, name.c_str(), source, 0));
            zip_file_set_external_attributes(zip, index, 0, ZIP_OPSYS_UNIX, mode << 16);
        }
        ASSERT_EQ(zip_close(zip), 0);
    }

    /// Whatever is refused leaves the target and what is around it as they were.
    void ExpectRefused(const std::string& reason, const ZipLimits& limits = {}) {
        LogCapture log;
        EXPECT_FALSE(UnpackZipFile(archive, target, "", limits)) << reason;
        EXPECT_FALSE(UnpackZip(ReadWholeFile(archive).value(), target, "", limits)) << reason;
        EXPECT_TRUE(log.Has(reason)) << testing::PrintToString(log.Lines());
        EXPECT_EQ(ListFilesBelow(folder.path, "*"), (Paths{"a.zip", "to/old"}));
    }

    TempFolder folder;
    std::filesystem::path archive = folder.path / "a.zip";
    std::filesystem::path target = folder.path / "to";
};

TEST_F(ZipTest, AFolderComesBackAsItWas) {
    std::string big;
    for (int i = 0; i < 100'000; ++i) big += std::to_string(i * 7919);
    folder.Write("from/地图/x", big);
    folder.Write("from/empty", "");
    folder.Write("from/deep/er/y", std::string("a\0b", 3));
    folder.Write("to/old", "");
    for (const char* password : {"", "secret"}) {
        ASSERT_TRUE(PackZip(folder.path / "from", archive, password));
        ASSERT_TRUE(UnpackZipFile(archive, target, password));
        EXPECT_EQ(ListFilesBelow(target, "*"), (Paths{"deep/er/y", "empty", "地图/x"}));
        EXPECT_EQ(ReadWholeFile(target / "地图/x"), big);
        ASSERT_TRUE(UnpackZip(ReadWholeFile(archive).value(), folder.path / "new/folder", password));
        EXPECT_EQ(ReadWholeFile(folder.path / "new/folder/deep/er/y"), std::string("a\0b", 3));
    }
    LogCapture log;
    EXPECT_FALSE(UnpackZipFile(archive, target, "wrong"));
    EXPECT_FALSE(UnpackZipFile(archive, target));
    EXPECT_EQ(ReadWholeFile(target / "地图/x"), big);
    EXPECT_FALSE(PackZip(folder.path / "none", archive));
}

TEST_F(ZipTest, AnEmptyFolderAndFoldersOfOtherToolsAreFine) {
    std::filesystem::create_directory(folder.path / "from");
    ASSERT_TRUE(PackZip(folder.path / "from", archive));
    folder.Write("to/old", "");
    EXPECT_TRUE(UnpackZipFile(archive, target));
    EXPECT_TRUE(std::filesystem::is_empty(target));

    Make({{"dir/", ""}, {"dir/a", "1"}});
    EXPECT_TRUE(UnpackZipFile(archive, target));
    EXPECT_EQ(ListFilesBelow(target, "*"), Paths{"dir/a"});
}

TEST_F(ZipTest, RefusesArchivesThatMeanHarm) {
    folder.Write("to/old", "");
    for (const char* name : {"../x", "/x", "a/../../x", "..\\x", ""}) {
        Make({{"good", "1"}, {name, "2"}});
        ExpectRefused("leads out");
    }
    Make({{"a", "1"}, {"./a", "2"}});
    ExpectRefused("twice");
    Make({{"a", "1"}, {"a/b", "2"}});
    ExpectRefused("unpacking");
    Make({{"link", "/etc/passwd"}}, 0120777);
    ExpectRefused("link");

    Make({{"a", "1"}, {"b", "2"}, {"c", std::string(100'000, 'x')}});
    ExpectRefused("too many", {.maxFiles = 2});
    ExpectRefused("too large", {.maxBytes = 100'001});
    ExpectRefused("grows", {.maxRatio = 50, .ratioFreeBytes = 100'000});
}

TEST_F(ZipTest, RefusesDamagedArchivesWherever) {
    folder.Write("to/old", "");
    Make({{"a", "some content that is long enough"}, {"b", "more of it"}});
    const std::string whole = ReadWholeFile(archive).value();
    LogCapture log;
    for (size_t size = 0; size < whole.size(); size += 5) {
        EXPECT_FALSE(UnpackZip(whole.substr(0, size), target)) << "cut at " << size;
    }
    for (size_t i = 0; i < whole.size(); ++i) {  // may do no harm, such as in a date, but must never crash
        std::string damaged = whole;
        damaged[i] ^= 0x55;
        UnpackZip(damaged, folder.path / "other");
    }
    EXPECT_TRUE(std::filesystem::exists(target / "old"));
}

}  // namespace
}  // namespace engine
