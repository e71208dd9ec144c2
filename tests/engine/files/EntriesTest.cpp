/*
 * Stores typed values under names and reads them back through the file Entries.json. The fixture's
 * Storage has to exist first, since Entries is not handed one and yet works below its root. Values
 * of a wrong type give the caller's fallback, and damaged files lose as little as possible.
 */
#include "engine/files/Entries.h"

#include <gtest/gtest.h>

#include "engine/TempFolder.h"
#include "engine/files/Storage.h"

namespace engine {
namespace {

class EntriesTest : public testing::Test {
  protected:
    // Must stay before storage, which is made from its path.
    TempFolder folder;
    Storage storage{folder.path};
};

TEST_F(EntriesTest, EveryTypeComesBackFromTheFile) {
    Entries entries;
    std::string bytes("\0\xFF\n", 3);
    entries.SetBool("sound", false);
    entries.SetInt("record", -2147483648);
    entries.SetText("name", "塔 \"A\"");
    entries.SetTexts("towers", {"one", ""});
    entries.SetBytes("bytes", bytes);

    // Nothing is saved by hand in between: a second object must see what the first one has set.
    Entries again;
    EXPECT_FALSE(again.GetBool("sound", true));
    EXPECT_EQ(again.GetInt("record", 1), -2147483648);
    EXPECT_EQ(again.GetText("name"), "塔 \"A\"");
    EXPECT_EQ(again.GetTexts("towers"), (std::vector<std::string>{"one", ""}));
    EXPECT_EQ(again.GetBytes("bytes"), bytes);
    EXPECT_FALSE(Entries("/other/file.json").Has("sound"));

    EXPECT_TRUE(again.Has("sound"));
    EXPECT_TRUE(again.Delete("sound"));
    EXPECT_FALSE(again.Has("sound"));
    EXPECT_TRUE(again.GetBool("sound", true));
}

TEST_F(EntriesTest, AnotherTypeGivesTheFallback) {
    // A number has to fit into 32 bits: 3000000000 is above 2147483647, and the huge one is the
    // largest of 64 bits. One wrong element spoils the whole list.
    folder.Write("Entries.json",
                 R"({"big": 3000000000, "huge": 18446744073709551615, "text": "1", "mixed": ["a", 1]})");
    Entries entries;
    EXPECT_EQ(entries.GetInt("big", 7), 7);
    EXPECT_EQ(entries.GetInt("huge", 7), 7);
    EXPECT_EQ(entries.GetInt("text", 7), 7);
    EXPECT_TRUE(entries.GetBool("text", true));
    EXPECT_EQ(entries.GetTexts("mixed", {"x"}), std::vector<std::string>{"x"});
    EXPECT_EQ(entries.GetText("big", "x"), "x");
}

TEST_F(EntriesTest, ABrokenFileIsKeptAsideAndTextThatIsNotUtf8DoesNotBreakOne) {
    LogCapture log;
    folder.Write("Entries.json", "{\"a\": tr");
    Entries entries;
    EXPECT_TRUE(entries.SetText("name", "x\xFFy"));
    // The unreadable file is moved away before the new one is written, so its content is not lost.
    EXPECT_EQ(storage.Read("/Entries.json.bad"), "{\"a\": tr");
    EXPECT_TRUE(log.Has("Entries.json"));
    EXPECT_EQ(entries.GetText("name"), "x\uFFFDy");

    entries.SetTexts("towers", {"one", "two"});
    std::string text = storage.Read("/Entries.json").value();
    // The first colon belongs to the line of "name". Only that entry is lost, as the checks below
    // show.
    text[text.find(':')] = '\x80';
    folder.Write("Entries.json", text);
    EXPECT_EQ(entries.GetTexts("towers"), (std::vector<std::string>{"one", "two"})) << "each line stands for itself";
    EXPECT_FALSE(entries.Has("name"));
}

}  // namespace
}  // namespace engine
