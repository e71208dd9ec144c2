/*
 * Checks how text is broken into lines, marked up, translated and found under a finger. Line
 * breaking goes through Lines, which lays a text out in the regular font and turns the result back
 * into strings. Widths are in font sizes, so a Chinese character takes about 1.
 */
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"

#include "engine/base/Utf8.h"
#include "engine/ui/UiWorld.h"

namespace engine {
namespace {

/// The lines of a text that is broken at `width` font sizes.
std::vector<std::string> Lines(const std::string& text, float width) {
    TextLayout layout;
    layout.SetText(text, Theme::Get().FindFont("regular"), true);
    layout.Wrap(width);
    std::vector<std::string> lines;
    for (const TextLayout::Line& line : layout.lines) {
        std::string shown;
        // A line is a range of the layout's characters, with end one past the last. The space at
        // which it was broken belongs to it, so it is cut off below.
        for (size_t i = line.first; i < line.end; ++i) AppendUtf8(shown, layout.characters[i].code);
        while (!shown.empty() && shown.back() == ' ') shown.pop_back();
        lines.push_back(shown);
    }
    return lines;
}

TEST(UiText, BreaksLinesAsEachLanguageWantsIt) {
    UiWorld ui;
    struct Case {
        const char* text;
        float width;
        std::vector<std::string> lines;
    };
    // In the fourth case six characters would fit, but a full stop may not begin a line and takes
    // the one before it along. In the fifth, an opening bracket may not end a line, nor a closing
    // one begin it. A word is split where it is wider than a whole line, and an unknown tag stays
    // as text.
    for (const Case& c : std::initializer_list<Case>{
             {"one two\nthree", 99, {"one two", "three"}},
             {"wave after wave", 6.2f, {"wave after", "wave"}},
             {"unbreakable", 2, {"unb", "rea", "kab", "le"}},
             {"守住你的基地。", 6, {"守住你的基", "地。"}},
             {"他说（快跑）吧", 3, {"他说", "（快", "跑）吧"}},
             {"建造 Archer 塔", 5.5f, {"建造 Archer", "塔"}},
             {"a <color=red>b</color> < c <i>", 99, {"a b < c <i>"}},
             {"", 9, {""}},
         }) {
        EXPECT_EQ(Lines(c.text, c.width), c.lines) << c.text;
    }
}

TEST(UiText, ATabIsAWideGap) {
    UiWorld ui;
    Font& font = Theme::Get().FindFont("regular");
    EXPECT_TRUE(font.Draw(font.Find('\t'), 40, 0, 0).coverage.empty()) << "it is seen";
    EXPECT_GT(font.Find('\t').advance, 2 * font.Find(' ').advance);
}

TEST(UiText, WhatNobodyCouldReadCostsLittle) {
    UiWorld ui;
    TextLayout layout;
    // Each of these could begin a tag, and the layout must not keep all twenty million.
    layout.SetText(std::string(20'000'000, '<'), Theme::Get().FindFont("regular"), true);
    EXPECT_LT(layout.characters.size(), 1'000'000u);
}

TEST(UiText, FindsTheGapUnderAFingerAndItsPlace) {
    UiWorld ui;
    Text& text = *ui.Show(R"(T size=(300, 400)
    + Text fontSize=40 align=top-left text="first line and\n\na third"
)")
                      .Get<Text>();
    // There is one more gap than there are characters, hence the <=.
    for (int gap = 0; gap <= text.CharacterCount(); ++gap) {
        Vec2 place = text.GapPlace(gap);
        EXPECT_EQ(text.GapAt(place + Vec2(1, 5)), static_cast<size_t>(gap));
    }
}

TEST(UiText, FollowsTheLanguage) {
    UiWorld ui;
    ui.texts.Read("Start en=\"Start\" zh=\"开始\"\nOnlyEnglish en=\"Hm\"", "t");
    Text& text = *ui.Show("T size=auto Text.key=Start").Get<Text>();
    EXPECT_EQ(text.GetText(), "Start");
    ui.texts.SetLanguage("zh");
    EXPECT_EQ(text.GetText(), "开始");
    EXPECT_EQ(ui.texts.Find("OnlyEnglish"), "Hm");
    // Captures from here on: two searches for the same missing key leave one line between them.
    LogCapture log;
    EXPECT_EQ(ui.texts.Find("Nothing") + ui.texts.Find("Nothing"), "");
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_FALSE(ui.texts.Has("Nothing"));
}

TEST(Texts, WhatFillsAGapCanHideNothingThatFollows) {
    // The < becomes ‹, which opens no tag, so a transparent colour in a name can't swallow the
    // words behind it.
    EXPECT_EQ(Texts::Fill("#Host# waits for #Host#", "#Host#", "<color=#00000000>A"),
              "‹color=#00000000>A waits for ‹color=#00000000>A");
}

}  // namespace
}  // namespace engine
