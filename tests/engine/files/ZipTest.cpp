/*
 * Packs folders into zip archives and unpacks them, from a file or from memory. Archives come
 * either from Storage::Pack or from Make, which builds with libzip what Pack would not. Unpacking
 * replaces the target folder as a whole, and a refused or damaged archive must leave the target as
 * it was. Limits on number, size and growth are passed in small, so that tiny archives reach them.
 */
#include "engine/files/Zip.h"

#include <gtest/gtest.h>
#include <zip.h>

#include "engine/TempFolder.h"
#include "engine/files/Disk.h"
#include "engine/files/Storage.h"

namespace engine {
namespace {

using Paths = std::vector<std::string>;

class ZipTest : public testing::Test {
  protected:
    /// An archive as somebody else might have made it.
    void Make(const std::vector<std::pair<std::string, std::string>>& files, mode_t mode = 0100644) {
        // Otherwise libzip would open the former archive and add to it.
        std::filesystem::remove(archive);
        zip_t* zip = zip_open(archive.c_str(), ZIP_CREATE, nullptr);
        for (const auto& [name, content] : files) {
            // The 0 leaves the buffer with the caller. It is read only in zip_close, so the files
            // have to live until then.
            zip_source_t* source = zip_source_buffer(zip, content.data(), content.size(), 0);
            auto index = static_cast<zip_uint64_t>(zip_file_add(zip, name.c_str(), source, 0));
            // Unix keeps the mode in the upper 16 bits. The default 0100644 is a plain file,
            // 0120777 a symbolic link.
            zip_file_set_external_attributes(zip, index, 0, ZIP_OPSYS_UNIX, mode << 16);
        }
        ASSERT_EQ(zip_close(zip), 0);
    }

    /// Nothing is written then, neither there nor elsewhere.
    void ExpectRefused(const std::string& reason, const ZipLimits& limits = {}) {
        LogCapture log;
        EXPECT_FALSE(UnpackZipFile(archive, folder.path / "to", "", limits)) << reason;
        EXPECT_FALSE(UnpackZip(ReadWholeFile(archive).value(), folder.path / "to", "", limits)) << reason;
        EXPECT_TRUE(log.Has(reason)) << testing::PrintToString(log.Lines());
        // The archive is the one entry allowed: neither the target nor anything staged may remain.
        EXPECT_EQ(std::distance(std::filesystem::recursive_directory_iterator(folder.path), {}), 1);
    }

    TempFolder folder;
    // Made from folder, which therefore has to be declared first.
    std::filesystem::path archive = folder.path / "a.zip";
    Storage storage{folder.path};
};

TEST_F(ZipTest, AFolderComesBackAsItWas) {
    std::string big;
    // The largest number is 99,999 * 7919 = 791,892,081, which still fits into an int.
    for (int i = 0; i < 100'000; ++i) big += std::to_string(i * 7919);
    storage.Write("/from/地图/x", big);
    storage.Write("/from/empty", "");
    storage.Write("/from/deep/er/y", std::string("a\0b", 3));
    storage.Write("/to/old", "");
    const auto date = std::filesystem::file_time_type::clock::now() - std::chrono::hours(30);
    std::filesystem::last_write_time(folder.path / "from/empty", date);
    // An empty password packs without encryption.
    for (const char* password : {"", "secret"}) {
        ASSERT_TRUE(storage.Pack("/from", "/a.zip", password));
        ASSERT_TRUE(storage.UnpackFile("/a.zip", "/to", password));
        EXPECT_EQ(storage.ListFiles("/to"), (Paths{"/to/deep/er/y", "/to/empty", "/to/地图/x"}));
        EXPECT_EQ(storage.Read("/to/地图/x"), big);
        // Times in a zip may be rounded to steps of two seconds, so they can't be compared
        // exactly.
        const auto shift = std::filesystem::last_write_time(folder.path / "to/empty") - date;
        EXPECT_LE(std::chrono::abs(shift), std::chrono::seconds(2)) << "lists have the latest first";
        // Neither "/new" nor the folder in it exists yet.
        ASSERT_TRUE(storage.Unpack(storage.Read("/a.zip").value(), "/new/folder", password));
        EXPECT_EQ(storage.Read("/new/folder/deep/er/y"), std::string("a\0b", 3));
    }
    LogCapture log;
    EXPECT_FALSE(storage.UnpackFile("/a.zip", "/to", "wrong"));
    EXPECT_FALSE(storage.UnpackFile("/a.zip", "/to"));
    // The failed attempts have not touched what was unpacked before.
    EXPECT_EQ(storage.Read("/to/地图/x"), big);
    EXPECT_FALSE(storage.Pack("/none", "/a.zip"));
    EXPECT_FALSE(storage.Pack("/", "/a.zip"));
}

TEST_F(ZipTest, AnEmptyFolderAndFoldersOfOtherToolsAreFine) {
    storage.CreateFolder("/from");
    ASSERT_TRUE(storage.Pack("/from", "/a.zip"));
    storage.Write("/to/old", "");
    EXPECT_TRUE(storage.UnpackFile("/a.zip", "/to"));
    EXPECT_TRUE(storage.FolderExists("/to"));
    EXPECT_TRUE(storage.ListFiles("/to").empty());

    // A name that ends in a slash stands for a folder; it must not become an empty file.
    Make({{"dir/", ""}, {"dir/a", "1"}});
    EXPECT_TRUE(storage.UnpackFile("/a.zip", "/to"));
    EXPECT_EQ(storage.ListFiles("/to"), Paths{"/to/dir/a"});
}

TEST_F(ZipTest, RefusesArchivesThatMeanHarm) {
    for (const char* name : {"../x", "/x", "a/../../x", "..\\x", ""}) {
        // The good file comes first, and yet it must not be written either.
        Make({{"good", "1"}, {name, "2"}});
        ExpectRefused("leads out");
    }
    // Both names mean the same file once they are tidied up.
    Make({{"a", "1"}, {"./a", "2"}});
    ExpectRefused("twice");
    Make({{"link", "/etc/passwd"}}, 0120777);
    ExpectRefused("link");

    // Three files with 1 + 1 + 100,000 = 100,002 bytes, one more than maxBytes below allows. The
    // long run of x packs to far less than a fiftieth, and the total just passes ratioFreeBytes.
    Make({{"a", "1"}, {"b", "2"}, {"c", std::string(100'000, 'x')}});
    ExpectRefused("too many", {.maxFiles = 2});
    ExpectRefused("too large", {.maxBytes = 100'001});
    ExpectRefused("grows", {.maxRatio = 50, .ratioFreeBytes = 100'000});
    // One file, but with the folders a and a/b it makes three, so folders count too.
    Make({{"a/b/c", "1"}});
    ExpectRefused("too many", {.maxFiles = 2});
}

TEST_F(ZipTest, ADamagedArchiveLeavesTheFolderAsItWas) {
    storage.Write("/to/old", "");
    LogCapture log;
    // The name a can't be a file and a folder at once.
    Make({{"a", "a file"}, {"a/b", "in a file"}});
    EXPECT_FALSE(storage.UnpackFile("/a.zip", "/to"));

    Make({{"a", "some content that is long enough"}, {"b", "more of it"}});
    const std::string whole = storage.Read("/a.zip").value();
    // Stays below the full size, so each piece is really cut.
    for (size_t size = 0; size < whole.size(); size += 5) {
        EXPECT_FALSE(storage.Unpack(whole.substr(0, size), "/to")) << "cut at " << size;
    }
    EXPECT_EQ(storage.ListFiles("/to"), Paths{"/to/old"});

    for (size_t i = 0; i < whole.size(); ++i) {  // may do no harm, such as in a date, but must never crash
        std::string damaged = whole;
        damaged[i] ^= 0x55;
        // The result does not matter here, as a flipped byte may go unnoticed.
        storage.Unpack(damaged, "/other");
    }
}

}  // namespace
}  // namespace engine
