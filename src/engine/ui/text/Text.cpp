/*
 * Breaks a text into lines for its rectangle, draws it, and converts between points and gaps
 * between characters for a caret. Prepare loads the text into layout_, Measure tells the layout
 * what room it wants, and LayOut settles line breaks and shownSize_ for the final size. Measure
 * and LayOut share layout_, so laidOutFor_ records which size its lines are good for. Positions in
 * layout_ are fractions of the font size and are multiplied by shownSize_.
 */
#include "engine/ui/text/Text.h"

#include "engine/ui/UiPainter.h"
#include "engine/ui/text/Texts.h"

namespace engine {

void Text::DescribeFields(Fields& fields) {
    fields.Add("text", &Text::text_);
    fields.Add("key", &Text::key_);
    fields.Add("font", &Text::fontName_);
    fields.Add("fontSize", &Text::fontSize_);
    fields.Add("color", &Text::color_);
    fields.Add("align", &Text::align_);
    fields.Add("lineSpacing", &Text::lineSpacing_);
    fields.Add("wraps", &Text::wraps_);
    fields.Add("fits", &Text::fits_);
    fields.Add("dots", &Text::endsWithDots_);
    fields.Add("marks", &Text::hasMarks_);
    fields.Add("outline", &Text::outline_);
    fields.Add("outlineColor", &Text::outlineColor_);
    fields.Add("shadow", &Text::shadow_);
    fields.Add("visible", &Text::visible_);
    fields.Add("touchable", &Text::isTouchable_);
}
REGISTER_COMPONENT(Text);

void Text::OnCreate() {
    Graphic::OnCreate();
    RefreshKey();
}

void Text::RefreshKey() {
    if (key_.empty() || !Texts::Exists()) return;
    // SetText clears key_, so the key is held here and put back afterwards.
    std::string key = key_;
    SetText(Texts::Get().Find(key));
    key_ = std::move(key);
}

void Text::SetText(std::string text) {
    // A text set directly drops the key even when the words are the same, so that RefreshKey won't
    // replace it later.
    key_.clear();
    if (text_ == text) return;
    text_ = std::move(text);
    isPrepared_ = false;
    GetRect().MarkLayout();
}

void Text::SetKey(std::string key) {
    key_ = std::move(key);
    RefreshKey();
}

void Text::SetVisibleCharacters(int count) {
    if (visible_ == count) return;
    visible_ = count;
    GetRect().MarkDrawing();
}

// Counts the whole text even after dots have cut it short, because LayOut then leaves it to be
// prepared again.
int Text::CharacterCount() {
    Prepare();
    return static_cast<int>(layout_.characters.size());
}

float Text::Top(Vec2 size) const {
    float height = LineHeight() * static_cast<float>(layout_.lines.size());
    return height + (size.y - height) * align_.at.y;
}

float Text::LineStart(const TextLayout::Line& line, Vec2 size) const {
    return (size.x - line.width * shownSize_) * align_.at.x;
}

// Finds the gap nearest to a point: left of a character's middle means before it. Points above or
// below the text count for the first or last line.
size_t Text::GapAt(Vec2 point) {
    Vec2 size = GetRect().Size();
    LayOut(size);
    auto row = static_cast<int>((Top(size) - point.y) / std::max(1.0f, LineHeight()));
    const TextLayout::Line& line = layout_.lines[std::clamp(row, 0, static_cast<int>(layout_.lines.size()) - 1)];
    size_t gap = line.first;
    for (; gap < line.end; ++gap) {
        const TextLayout::Character& character = layout_.characters[gap];
        float middle = LineStart(line, size) + (character.x + character.glyph->advance / 2) * shownSize_;
        if (point.x < middle) break;
    }
    // After the space at which a line was broken, the caret would appear on the next line.
    bool isBroken =
        gap == line.end && gap > line.first && gap < layout_.characters.size() && layout_.characters[gap].code != '\n';
    return isBroken ? gap - 1 : gap;
}

Vec2 Text::GapPlace(size_t gap) {
    Vec2 size = GetRect().Size();
    LayOut(size);
    // A gap at which a new line starts belongs to that line, not to the end of the one before.
    size_t row = 0;
    while (row + 1 < layout_.lines.size() && gap >= layout_.lines[row + 1].first) ++row;
    const TextLayout::Line& line = layout_.lines[row];
    float x = 0;
    if (gap > line.first) {
        const TextLayout::Character& before = layout_.characters[std::min(gap, layout_.characters.size()) - 1];
        x = before.x + before.glyph->advance;
    }
    return {LineStart(line, size) + x * shownSize_, Top(size) - LineHeight() * static_cast<float>(row + 1)};
}

void Text::Prepare() {
    if (isPrepared_) return;
    font_ = &Theme::Get().FindFont(fontName_);
    layout_.SetText(text_, *font_, hasMarks_);
    isPrepared_ = true;
    // No real size is negative, so the next LayOut can't take the old lines for current.
    laidOutFor_ = Vec2(-1);
}

SpaceNeed Text::Measure(int axis, float width) {
    Prepare();
    if (axis == 0) {
        // A pixel more than the letters need, so that rounding never breaks a line.
        float natural = std::ceil(layout_.NaturalWidth() * fontSize_) + 1;
        if (endsWithDots_) return {0, natural, 0};
        // Short ones keep their one line; longer ones are broken where room is scarce.
        constexpr float kShort = 6;
        // At font size 16, a text 20 wide whose widest word is 5 asks for at least 6 * 16 = 96 and
        // prefers 321. One only 3 wide asks for 49 both times.
        float least = wraps_ ? std::max(kShort, layout_.WidestWord()) * fontSize_ : natural;
        return {std::min(natural, least), natural, 0};
    }
    if (wraps_) {
        layout_.Wrap(width / fontSize_);
    } else {
        layout_.Unwrap();
    }
    // The lines were just broken at the full font size, so LayOut has to break them again even for
    // an unchanged rectangle.
    laidOutFor_ = Vec2(-1);
    float height = std::ceil(static_cast<float>(layout_.lines.size()) * LineEm() * fontSize_);
    return {height, height, 0};
}

void Text::LayOut(Vec2 size) {
    Prepare();
    if (laidOutFor_ == size) return;
    constexpr float kSmallest = 0.5f, kStep = 0.94f;
    // Without fits_ one round is enough. With it the size shrinks by 6% a round until words, width
    // and height fit, or until another step would go below half; the last try, at about 0.51,
    // stays even if it doesn't fit.
    for (float zoom = 1;; zoom *= kStep) {
        shownSize_ = fontSize_ * zoom;
        Vec2 room = size / shownSize_;
        if (wraps_) {
            layout_.Wrap(room.x);
        } else {
            layout_.Unwrap();
        }
        if (!fits_ || zoom * kStep < kSmallest) break;
        bool isWordWhole = layout_.WidestWord() <= room.x + 0.01f;
        float height = static_cast<float>(layout_.lines.size()) * LineEm();
        if (isWordWhole && layout_.Width() <= room.x + 0.01f && height <= room.y + 0.1f) break;
    }
    if (endsWithDots_) {
        // The extra 0.1 saves a line that rounding would lose: room for 2.95 lines counts as 3. At
        // least one line is kept.
        auto lineCount = static_cast<size_t>(std::max(1.0f, size.y / LineHeight() + 0.1f));
        layout_.Shorten(size.x / shownSize_, lineCount, *font_);
        isPrepared_ = false;  // the characters that were cut off are needed for the next width
    }
    laidOutFor_ = size;
}

Vec2 Text::TextSize() {
    LayOut(GetRect().Size());
    return {layout_.Width() * shownSize_, static_cast<float>(layout_.lines.size()) * LineHeight()};
}

// Judged at the shown size, so a word that shrinking has made fit doesn't count.
bool Text::BreaksWord() {
    constexpr float kRounding = 1;
    const float width = GetRect().Size().x;
    LayOut(GetRect().Size());
    return wraps_ && !endsWithDots_ && layout_.WidestWord() * shownSize_ > width + kRounding;
}

void Text::Draw(UiPainter& painter, Vec2 size) {
    if (text_.empty()) return;
    LayOut(size);
    float lineHeight = LineHeight();
    // The text's letters sit in the middle of their line, whatever the line spacing is.
    float baseline = Top(size) - (lineHeight - font_->LineHeight() * shownSize_) / 2 - font_->Ascent() * shownSize_;
    // A negative count shows everything. The rest is still laid out, so letters don't move as more
    // of them appear.
    size_t visible = visible_ < 0 ? layout_.characters.size() : static_cast<size_t>(visible_);

    // What lies below goes first for the whole text, so that no letter's shadow falls on its neighbour.
    for (int pass = 0; pass < 3; ++pass) {
        if ((pass == 0 && shadow_ == 0) || (pass == 1 && outline_ == 0)) continue;
        // Starts a line too high because the loop steps down before drawing; that way skipped
        // lines still take up their height.
        float y = baseline - (pass == 0 ? shadow_ : 0) + lineHeight;
        for (const TextLayout::Line& line : layout_.lines) {
            y -= lineHeight;
            float x = LineStart(line, size);
            // Letters may stand out of their line.
            if (painter.IsHidden({x, y - lineHeight, line.width * shownSize_, lineHeight * 3})) continue;
            for (size_t i = line.first; i < std::min(line.end, visible); ++i) {
                const TextLayout::Character& character = layout_.characters[i];
                if (character.code == ' ') continue;
                Color color = pass < 2 ? outlineColor_ : color_;
                // Colors from marks replace only the hue of the letter itself: its opacity still
                // follows color_, and shadow and outline keep outlineColor_.
                if (pass == 2 && character.color >= 0) color = layout_.colors[character.color].WithAlpha(color_.a);
                // The shadow is as thick as the outline, so that it matches the outlined letter
                // above it.
                painter.DrawCharacter(*font_, character.code, {x + character.x * shownSize_, y}, shownSize_, color,
                                      pass < 2 ? outline_ : 0);
            }
        }
    }
}

}  // namespace engine
