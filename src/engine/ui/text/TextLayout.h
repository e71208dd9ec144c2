#pragma once
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/ui/text/Font.h"

namespace engine {

/// A text broken into lines. All lengths are fractions of the font size, y goes down from the top of the first line.
class TextLayout {
  public:
    struct Character {
        const Font::Glyph* glyph = nullptr;
        char32_t code = 0;
        uint32_t start = 0;  ///< its first byte in the text
        int color = -1;      ///< index in `colors`; -1 for the text's own
        float x = 0;         ///< from the beginning of its line
    };
    struct Line {
        size_t first = 0, end = 0;  ///< characters
        float width = 0;            ///< without the spaces at its end
    };

    /// `hasMarks`: <color=red>…</color> colours what it encloses, with a name of the theme or #rrggbb; <icon=coin> is a
    /// symbol.
    void SetText(std::string_view text, Font& font, bool hasMarks);
    /// Breaks lines that are longer; between words, and between Chinese characters where their rules allow it.
    void Wrap(float width);
    /// One line for each that the text itself has.
    void Unwrap() { Wrap(1e9f); }
    /// Ends what doesn't fit with three dots.
    void Shorten(float width, size_t lineCount, Font& font);

    float NaturalWidth() const { return naturalWidth_; }  ///< of the longest line without breaks
    float WidestWord() const { return widestWord_; }
    float Width() const;

    std::vector<Character> characters;
    std::vector<Line> lines;
    std::vector<Color> colors;

  private:
    void ReadMark(std::string_view text, size_t& at, std::vector<int>& open, Font& font);
    void Append(char32_t code, size_t start, const std::vector<int>& open, Font& font);
    void MeasureWords();

    float naturalWidth_ = 0;
    float widestWord_ = 0;
};

}  // namespace engine
