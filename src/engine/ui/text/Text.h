#pragma once
#include "engine/ui/Graphic.h"
#include "engine/ui/text/TextLayout.h"

namespace engine {

/// A text in English, Chinese or both. It breaks its lines at the width of its rectangle; with an automatic size the
/// rectangle follows the text. `<color=red>…</color>` and `<icon=coin>` work inside.
class Text : public Graphic {
  public:
    static void DescribeFields(Fields& fields);

    const std::string& GetText() const { return text_; }
    void SetText(std::string text);
    /// Shows the entry of the text table, in any language that is chosen.
    void SetKey(std::string key);

    /// Shows only so many characters; -1 for all. The layout is that of the whole text.
    void SetVisibleCharacters(int count);
    int CharacterCount();

    /// Of the text in the rectangle's present width.
    Vec2 TextSize();
    /// A word is wider than the rectangle, so that it goes on in the next line.
    bool BreaksWord();

    // For editing; a gap is a number of characters before it, and points are those of the rectangle
    size_t GapAt(Vec2 point);
    /// Where a caret stands: its lower end.
    Vec2 GapPlace(size_t gap);
    float LineHeight() const { return font_ ? font_->LineHeight() * lineSpacing_ * shownSize_ : 0; }

    void OnCreate() override;
    /// Reads the text table again.
    void RefreshKey();

    void Draw(UiPainter& painter, Vec2 size) override;
    SpaceNeed Measure(int axis, float width) override;

  private:
    void Prepare();
    void LayOut(Vec2 size);
    float LineEm() const { return font_->LineHeight() * lineSpacing_; }
    float Top(Vec2 size) const;
    float LineStart(const TextLayout::Line& line, Vec2 size) const;

    std::string text_;
    std::string key_;
    std::string fontName_ = "regular";
    float fontSize_ = 32;
    Alignment align_{{0, 0.5f}};
    float lineSpacing_ = 1;
    bool wraps_ = true;
    bool fits_ = false;  ///< shrinks, down to half its size, until it fits
    bool endsWithDots_ = false;
    bool hasMarks_ = true;
    float outline_ = 0;
    ThemeColor outlineColor_{Color{0, 0, 0, 0.75f}};
    float shadow_ = 0;  ///< distance downwards
    int visible_ = -1;

    Font* font_ = nullptr;
    TextLayout layout_;
    bool isPrepared_ = false;
    Vec2 laidOutFor_{-1};
    float shownSize_ = 0;  ///< after it was made to fit
};

}  // namespace engine
