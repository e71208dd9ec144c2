#include "engine/os/System.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/TempFolder.h"
#include "engine/files/Disk.h"
#include "engine/os/Hash.h"

namespace engine {
namespace {

TEST(Hash, KnowsItsDigits) {
    EXPECT_EQ(Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Md5("The quick brown fox jumps over the lazy dog"), "9e107d9d372bb6826bd81d3542a419d6");
    EXPECT_EQ(FromHex("00fFa1"), std::string("\0\xFF\xA1", 3));
    for (const char* text : {"0", "0g", "+1", " 1", "0x"}) EXPECT_FALSE(FromHex(text)) << text;

    std::string guid = NewGuid();
    EXPECT_EQ(guid.size(), 32u);
    EXPECT_TRUE(FromHex(guid));
    EXPECT_NE(guid, NewGuid());
}

TEST(Browser, GetsWebAddressesAsTheyAreAndNothingElse) {
    TempFolder folder;
    folder.Write("xdg-open",
                 "#!/bin/sh\nprintf '%s' \"$*\" > \"${0%/*}/part\"\n/bin/mv \"${0%/*}/part\" \"${0%/*}/seen\"\n");
    std::filesystem::permissions(folder.path / "xdg-open", std::filesystem::perms::owner_all);
    const std::string path = std::getenv("PATH");
    setenv("PATH", folder.path.c_str(), 1);

    LogCapture log;
    for (const char* bad : {"", "file:///etc/passwd", "--help", "http://a b", "javascript:x"}) {
        EXPECT_FALSE(OpenInBrowser(bad)) << bad;
    }
    EXPECT_TRUE(OpenInBrowser("https://example.org/a?b=$(touch${IFS}x)&c='d';e"));
    for (int i = 0; i < 6000 && !std::filesystem::exists(folder.path / "seen"); ++i) usleep(10'000);
    EXPECT_EQ(ReadWholeFile(folder.path / "seen"), "https://example.org/a?b=$(touch${IFS}x)&c='d';e");

    std::filesystem::remove(folder.path / "xdg-open");
    EXPECT_FALSE(OpenInBrowser("https://example.org"));
    setenv("PATH", path.c_str(), 1);
}

}  // namespace
}  // namespace engine
