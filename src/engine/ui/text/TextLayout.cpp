/*
 * Turns UTF-8 text into glyphs with positions and breaks them into lines. SetText takes the marks
 * out, fills `characters` and `colors`, measures the words and lays the text out unwrapped. Wrap
 * may follow whenever the width changes, since it rebuilds the lines and each x from the
 * characters. Shorten comes last: it cuts the characters themselves, and it takes another SetText
 * to bring them back. The characters point to glyphs of the font, which must outlive them.
 */
#include "engine/ui/text/TextLayout.h"

#include "engine/base/Utf8.h"
#include "engine/ui/Theme.h"

namespace engine {
namespace {

// In bytes. Others may have written the text: what nobody could read costs nothing.
constexpr size_t kLongestText = 200'000, kLongestMark = 64;

constexpr std::u32string_view kNeverBegins = U"，。、！？；：）》」』】”’…·～—,.!?;:)]}%°";
constexpr std::u32string_view kNeverEnds = U"（《「『【“‘([{￥$";

bool IsSpace(char32_t c) {
    return c == ' ' || c == '\t' || c == 0x3000;
}

/// Written without spaces between the words.
bool IsIdeograph(char32_t c) {
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0) || c >= 0x20000;
}

// The order of the tests matters. Spaces come first, so that they stay at the end of a line and
// don't begin the next. The two lists come before IsIdeograph, whose ranges also hold punctuation
// such as 。 and 《.
bool CanBreakBetween(char32_t before, char32_t after) {
    if (IsSpace(after) || after == '\n') return false;
    if (IsSpace(before)) return true;
    if (kNeverBegins.find(after) != std::u32string_view::npos) return false;
    if (kNeverEnds.find(before) != std::u32string_view::npos) return false;
    return IsIdeograph(before) || IsIdeograph(after) || before == '-' || before == '/';
}

float EndOf(const TextLayout::Character& character) {
    return character.x + character.glyph->advance;
}

}  // namespace

void TextLayout::SetText(std::string_view text, Font& font, bool hasMarks) {
    characters.clear();
    colors.clear();
    std::vector<int> open;
    text = text.substr(0, kLongestText);
    for (size_t at = 0; at < text.size();) {
        size_t start = at;
        // A mark that is understood moves `at`. Otherwise `at` still equals `start`, and the "<"
        // is appended like a letter.
        if (hasMarks && text[at] == '<') ReadMark(text, at, open, font);
        if (at == start) Append(NextCharacter(text, at), start, open, font);
    }
    MeasureWords();
    Unwrap();
}

void TextLayout::Append(char32_t code, size_t start, const std::vector<int>& open, Font& font) {
    if (code == '\r') return;
    Character character;
    character.start = static_cast<uint32_t>(start);
    character.code = code;
    // A line end borrows the glyph of the space, so that the pointer is set for it too;
    // MeasureWords and Wrap don't count its advance.
    character.glyph = &font.Find(code == '\n' ? ' ' : code);
    character.color = open.empty() ? -1 : open.back();
    characters.push_back(character);
}

/// Moves `at` behind a mark; leaves it when there is none, since "<" may stand for itself.
void TextLayout::ReadMark(std::string_view text, size_t& at, std::vector<int>& open, Font& font) {
    std::string_view rest = text.substr(at, kLongestMark);
    size_t end = rest.find('>');
    if (end == std::string_view::npos) return;
    std::string_view mark = rest.substr(1, end - 1);
    size_t equals = mark.find('=');
    std::string_view value = equals == std::string_view::npos ? "" : mark.substr(equals + 1);
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    if (mark == "/color") {
        if (!open.empty()) open.pop_back();
    } else if (mark.starts_with("color=")) {
        ThemeColor color;
        if (!ReadValue(value, color)) return;
        // The index is taken before the push, so it is that of the new colour. `open` is a stack:
        // </color> returns to the colour around it.
        open.push_back(static_cast<int>(colors.size()));
        colors.push_back(color);
    } else if (mark.starts_with("icon=")) {
        char32_t icon = Theme::Get().FindIcon(value);
        if (!icon) return;
        Append(icon, at, open, font);
    } else {
        return;
    }
    // For <color=red> `end` is 10, so 11 bytes are passed. An unknown colour or icon has returned
    // above and stays visible as text.
    at += end + 1;
}

void TextLayout::MeasureWords() {
    naturalWidth_ = widestWord_ = 0;
    float line = 0, word = 0;
    for (size_t i = 0; i < characters.size(); ++i) {
        char32_t code = characters[i].code;
        if (code == '\n') {
            line = word = 0;
            continue;
        }
        // With advances of 0.5, "ab cd" gives a natural width of 2.5 and a widest word of 1: the
        // space counts in the line, but not in the word.
        if (i > 0 && CanBreakBetween(characters[i - 1].code, code)) word = 0;
        line += characters[i].glyph->advance;
        if (IsSpace(code)) continue;
        word += characters[i].glyph->advance;
        naturalWidth_ = std::max(naturalWidth_, line);
        widestWord_ = std::max(widestWord_, word);
    }
}

void TextLayout::Wrap(float width) {
    constexpr float kRounding = 0.0001f;
    lines.clear();
    Line line;
    float pen = 0;
    size_t lastBreak = 0;  // of this line; its own beginning when there is none
    const auto finish = [&](size_t end, size_t next) {
        line.end = end;
        line.width = 0;
        for (size_t i = end; i-- > line.first;) {
            if (IsSpace(characters[i].code)) continue;
            line.width = EndOf(characters[i]);
            break;
        }
        lines.push_back(line);
        line.first = lastBreak = next;
        pen = 0;
    };
    for (size_t i = 0; i < characters.size(); ++i) {
        Character& character = characters[i];
        if (i > line.first && CanBreakBetween(characters[i - 1].code, character.code)) lastBreak = i;
        character.x = pen;
        if (character.code == '\n') {
            finish(i, i + 1);
            continue;
        }
        pen += character.glyph->advance;
        // A space may hang over the edge. The first character of a line stays even if it is too
        // wide; without that, `next` would be `i` again and the loop would not end.
        if (pen <= width + kRounding || i == line.first || IsSpace(character.code)) continue;
        size_t next = lastBreak > line.first ? lastBreak : i;
        finish(next, next);
        // Goes back to the break and places those characters again from x = 0. With advances of
        // 0.5 and a width of 1.6, "ab cd" overflows at "c", and the second line begins there.
        i = next - 1;
    }
    // Ends the last line, so even an empty text has one line.
    finish(characters.size(), characters.size());
}

void TextLayout::Shorten(float width, size_t lineCount, Font& font) {
    if (lines.empty() || lineCount == 0) return;
    lineCount = std::min(lineCount, lines.size());
    Line& last = lines[lineCount - 1];
    if (lineCount == lines.size() && last.width <= width) return;
    const Font::Glyph& dots = font.Find(U'…');
    size_t end = last.end;
    // Drops characters until the dots fit. At width 2, with five characters of 0.5 and dots of 1,
    // two remain and the dots begin at x = 1.
    while (end > last.first && (EndOf(characters[end - 1]) + dots.advance > width || IsSpace(characters[end - 1].code)))
        --end;
    Character ending;
    ending.glyph = &dots;
    ending.code = U'…';
    ending.start = end < characters.size() ? characters[end].start : 0;
    ending.x = end > last.first ? EndOf(characters[end - 1]) : 0;
    characters.resize(end);
    characters.push_back(ending);
    last.end = characters.size();
    last.width = EndOf(ending);
    lines.resize(lineCount);
}

float TextLayout::Width() const {
    float width = 0;
    for (const Line& line : lines) width = std::max(width, line.width);
    return width;
}

}  // namespace engine
