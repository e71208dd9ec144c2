/*
 * Pins StringHash to fixed values at compile time, then compares it at run time with HashUnits, a
 * plain version that walks over UTF-16 units.
 */
#include "engine/base/StringHash.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

static_assert(StringHash("") == 371857150);
static_assert(StringHash("abc") == 1099313834);
static_assert(StringHash("Idle") == 1266177044);
static_assert(StringHash("Default_GoodGuy") == 640172908);
static_assert(StringHash("Default_BadGuy") == 2080031958);

/// The definition, for units that are given one by one.
int32_t HashUnits(std::u16string_view units) {
    uint32_t even = 5381, odd = 5381;
    for (size_t i = 0; i < units.size(); ++i) {
        // Units take turns: of "abc", a and c go into even, b into odd. Being unsigned, both may
        // wrap on overflow.
        uint32_t& hash = i % 2 ? odd : even;
        hash = ((hash << 5) + hash) ^ units[i];
    }
    return static_cast<int32_t>(even + odd * 1566083941u);
}

TEST(StringHash, RunsOverUtf16Units) {
    EXPECT_EQ(StringHash("哥布林"), HashUnits(u"哥布林"));
    EXPECT_EQ(StringHash("é🏰x"), HashUnits(u"é🏰x"));  // the castle takes two units
    EXPECT_EQ(StringHash("a\xFFz"), HashUnits(u"a\uFFFDz"));
    // A zero ends the text, so the c behind it does not count.
    EXPECT_EQ(StringHash(std::string_view("ab\0c", 4)), StringHash("ab"));
}

}  // namespace
}  // namespace engine
