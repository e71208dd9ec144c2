#include "engine/base/Outline.h"

#include <gtest/gtest.h>

#include "support/Mistakes.h"

namespace engine {
namespace {

TEST(Outline, ReadsLinesValuesAndTheirIndentation) {
    auto items = ParseOutline(R"(// a tower
Tower "Archer \"A\"" size=(2, 2) color=#ff000080  // behind it
    Roof 1.5
        material=wood tint="a // b"
    Door
Wall
)",
                              "test");
    ASSERT_EQ(items.size(), 2u);
    const OutlineItem& tower = items[0];
    EXPECT_EQ(tower.values, std::vector<std::string>{"Archer \"A\""});
    EXPECT_EQ(*tower.FindField("size"), "(2, 2)");
    ASSERT_EQ(tower.children.size(), 2u);
    EXPECT_EQ(*tower.children[0].FindField("tint"), "a // b");
    EXPECT_EQ(tower.children[0].line, 3);
    EXPECT_EQ(items[1].word, "Wall");
}

TEST(Outline, MistakesNameFileAndLine) {
    for (const char* text : {"A\n  x=", "A\nB \"open", "A\nB (1, 2", "A\nB x=1 x=2", "A\n\tB"}) {
        std::string mistake = MistakeIn([&] { ParseOutline(text, "file"); });
        EXPECT_TRUE(mistake.starts_with("file:2: ")) << text << ": " << mistake;
    }
}

TEST(Outline, ValuesAreReadWholeOrNotAtAll) {
    Vec3 vector(7);
    EXPECT_TRUE(ReadValue("(1, -2.5, 3e2)", vector));
    EXPECT_EQ(vector, Vec3(1, -2.5f, 300));
    for (const char* text : {"(1, 2)", "(1, 2, x)", "1 2 3", "(1, 2, inf)", "nan", ""}) {
        EXPECT_FALSE(ReadValue(text, vector)) << text;
    }
    EXPECT_EQ(vector, Vec3(1, -2.5f, 300));

    Color color;
    EXPECT_TRUE(ReadValue("#ff000080", color));
    EXPECT_FLOAT_EQ(color.a, 128 / 255.0f);
    EXPECT_TRUE(ReadValue("#0f08", color));
    EXPECT_EQ(color, Color(0, 1, 0, 136 / 255.0f));
    for (const char* text : {"#ff00zz", "#ff", "#ff00f", "#ff00ff0"}) EXPECT_FALSE(ReadValue(text, color)) << text;

    std::vector<std::string> texts;
    EXPECT_TRUE(ReadValue("[one, \"two, three\", (4, 5)]", texts));
    EXPECT_EQ(texts, (std::vector<std::string>{"one", "two, three", "(4, 5)"}));
}

}  // namespace
}  // namespace engine
