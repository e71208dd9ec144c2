#include "engine/base/Utf8.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Utf8, ReplacesWhatIsInvalidAndKeepsTheRest) {
    const std::string good = "aé哥🏰\U0010FFFF";
    EXPECT_TRUE(IsUtf8(good));
    EXPECT_EQ(ToValidUtf8(good), good);

    const std::pair<const char*, const char*> cases[] = {
        {"a\x80z", "a\uFFFDz"},                              // a following byte alone
        {"a\xE5\x93z", "a\uFFFDz"},                          // cut off in the middle
        {"\xE5\x93", "\uFFFD"},                              // cut off at the end
        {"\xC0\xAFz", "\uFFFD\uFFFDz"},                      // overlong
        {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},              // a surrogate
        {"\xF4\x90\x80\x80z", "\uFFFD\uFFFD\uFFFD\uFFFDz"},  // above the last character
    };
    for (const auto& [bad, mended] : cases) {
        EXPECT_FALSE(IsUtf8(bad)) << mended;
        EXPECT_EQ(ToValidUtf8(bad), mended);
    }
}

}  // namespace
}  // namespace engine
