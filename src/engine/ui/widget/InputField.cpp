/*
 * Edits a text with keyboard, touch and input method. `characters_` is the text itself, one
 * element a code point, with `caret_` and `anchor_` as gaps in it; `text_` and the label are made
 * from it in Show. Keys and entered text end in Replace or MoveCaret, undo and redo in GoTo, and
 * each of these calls Show. Ui knows which field is edited, and TextCursor draws caret and
 * selection at the places that the label gives.
 */
#include "engine/ui/widget/InputField.h"

#include "engine/base/Utf8.h"
#include "engine/graphics/Window.h"
#include "engine/objects/Node.h"
#include "engine/ui/Ui.h"
#include "engine/ui/UiPainter.h"
#include "engine/ui/text/Text.h"

namespace engine {
namespace {

constexpr float kBlinkSeconds = 0.53f;

// Code points instead of bytes let a caret index step over a whole character, however many bytes
// it has.
std::u32string ToCharacters(std::string_view text) {
    std::u32string characters;
    for (size_t at = 0; at < text.size();) characters += NextCharacter(text, at);
    return characters;
}

std::string ToText(std::u32string_view characters) {
    std::string text;
    for (char32_t character : characters) AppendUtf8(text, character);
    return text;
}

}  // namespace

void InputField::DescribeFields(Fields& fields) {
    fields.Add("text", &InputField::text_);
    fields.Add("label", &InputField::label_);
    fields.Add("placeholder", &InputField::placeholder_);
    fields.Add("multiline", &InputField::isMultiline_);
    fields.Add("number", &InputField::isNumber_);
    fields.Add("limit", &InputField::limit_);
    fields.Add("interactable", &InputField::isInteractable_);
}
REGISTER_COMPONENT(InputField);

void InputField::OnEnable() {
    TouchTarget::OnEnable();
    // The field description writes `text_` directly, so `characters_` is filled from it here.
    // Enabled again with the same text, the field keeps its caret and what can be undone.
    SetText(std::string(text_));
}

void InputField::OnDisable() {
    EndEdit();
    TouchTarget::OnDisable();
}

void InputField::SetText(std::string_view text) {
    std::u32string characters = ToCharacters(text);
    // TextLayout leaves these out too; kept here, they would shift the gaps of the label against
    // the indices.
    std::erase(characters, U'\r');
    // The same text again leaves caret and history alone. A new one puts the caret at its end and
    // can't be undone; `onChanged` isn't called for either.
    if (characters != characters_) {
        caret_ = characters.size();
        before_.clear();
        undone_.clear();
    }
    characters_ = std::move(characters);
    composing_.clear();
    anchor_ = caret_;
    Show();
}

void InputField::SetInteractable(bool interactable) {
    isInteractable_ = interactable;
    if (!interactable) EndEdit();
    PaleWhenDisabled();
}

// --- The edit

bool InputField::IsEdited() const {
    return Ui::Get().Edited() == this;
}

void InputField::BeginEdit() {
    Ui::Get().Edit(this);
    // A single line is selected as a whole, from 0 to its end. With several lines the caret stays
    // where it was, and MoveCaret sets the anchor to it, so nothing is selected.
    anchor_ = 0;
    MoveCaret(isMultiline_ ? caret_ : characters_.size(), !isMultiline_);
}

void InputField::EndEdit() {
    // Another field may be the edited one by now; its edit must go on.
    if (IsEdited()) Ui::Get().Edit(nullptr);
}

void InputField::OnEditBegan() {
    sinceMove_ = 0;
    if (Window::Exists()) Window::Get().StartTextInput(GetRect().ScreenRect());
    Ui::Get().Animate(*this);
    Show();
}

void InputField::OnEditEnded() {
    if (Window::Exists()) Window::Get().StopTextInput();
    // What was still being composed is dropped, so `text_` goes to the listeners without it.
    composing_.clear();
    anchor_ = caret_;
    Show();
    onEditEnded(text_);
}

void InputField::OnPress(const Touch& touch) {
    if (IsEdited() && label_) MoveCaret(label_->GapAt(label_->GetRect().FromScreen(touch.position)), false);
}

void InputField::OnDrag(const Touch& touch) {
    if (label_) MoveCaret(label_->GapAt(label_->GetRect().FromScreen(touch.position)), true);
}

void InputField::OnTap(const Touch& touch) {
    if (IsEdited()) return;
    // This must come first, since OnPress moves the caret only in an edited field.
    Ui::Get().Edit(this);
    OnPress(touch);
}

/// Shows another part of a long text; the next key leads back to the caret.
bool InputField::OnWheel(float notches) {
    constexpr float kLines = 3;
    if (!isMultiline_ || !label_) return false;
    UiRect& text = label_->GetRect();
    const float hidden = text.Size().y - text.GetNode().Parent()->Get<UiRect>()->Size().y;
    const float place = text.AnchoredPosition().y - notches * kLines * label_->LineHeight();
    // A text lower than its window makes `hidden` negative; the inner maximum keeps the upper
    // limit from falling below the lower one, which clamp doesn't allow.
    text.SetAnchoredY(std::clamp(place, 0.0f, std::max(hidden, 0.0f)));
    return true;
}

bool InputField::Animate(float seconds) {
    bool wasShown = IsCaretShown();
    sinceMove_ += seconds;
    // Draws again only when the caret appears or vanishes, not at each step.
    if (IsCaretShown() != wasShown) GetRect().MarkDrawing();
    return IsEdited();
}

bool InputField::IsCaretShown() const {
    // Shown for the first half of each 1.06 seconds: at 0.3 it is seen, at 0.6 not. Moves and
    // changes set `sinceMove_` to 0, so the caret is visible right after them.
    return IsEdited() && std::fmod(sinceMove_, 2 * kBlinkSeconds) < kBlinkSeconds;
}

// --- Keys

void InputField::OnText(const TextEvent& event) {
    if (event.isComposing) {
        // Kept apart from `characters_`: Show puts it into the label at the caret, but neither
        // `text_` nor the history contains it.
        composing_ = ToCharacters(event.text);
        Show();
        return;
    }
    composing_.clear();
    Insert(ToCharacters(event.text));
}

bool InputField::OnKey(const KeyEvent& event) {
    if (!event.isDown) return false;
    if (!composing_.empty()) return true;  // they are for the input method
    auto [first, end] = Selection();
    const std::string& key = event.key;
    // An unknown shortcut falls through, so that Control with Backspace or an arrow is still
    // handled below.
    if (event.hasControl && OnShortcut(event)) return true;
    if (key == "Backspace") {
        // A selection is erased as it is; without one the range is stretched by a character or a
        // word. At the beginning it stays empty, and Replace does nothing.
        if (first == end && first > 0) first = event.hasControl ? WordEdge(-1) : first - 1;
        Replace(first, end, U"");
    } else if (key == "Delete") {
        if (first == end && end < characters_.size()) end = event.hasControl ? WordEdge(1) : end + 1;
        Replace(first, end, U"");
    } else if (key == "Left") {
        size_t step = event.hasControl ? WordEdge(-1) : caret_ - (caret_ > 0);
        // Without Shift, a selection collapses to its near edge instead of moving a step from the
        // caret.
        MoveCaret(first != end && !event.hasShift ? first : step, event.hasShift);
    } else if (key == "Right") {
        size_t step = event.hasControl ? WordEdge(1) : caret_ + (caret_ < characters_.size());
        MoveCaret(first != end && !event.hasShift ? end : step, event.hasShift);
    } else if (key == "Home") {
        MoveCaret(event.hasControl ? 0 : LineEdge(-1), event.hasShift);
    } else if (key == "End") {
        MoveCaret(event.hasControl ? characters_.size() : LineEdge(1), event.hasShift);
    } else if (key == "Up" || key == "Down") {
        MoveLine(key == "Up" ? -1 : 1, event.hasShift);
    } else if (key == "Return" || key == "Keypad Enter") {
        if (isMultiline_) {
            Insert(U"\n");
        } else if (!event.isRepeat) {
            // The edit ends before the listeners are called, so one that begins a new edit doesn't
            // have it ended again. A held key doesn't submit repeatedly.
            EndEdit();
            onSubmitted(text_);
        }
    } else if (key == "Escape") {
        EndEdit();
        onEscaped();
    } else {
        return key.size() == 1 || key == "Space";  // its text comes as an event of its own
    }
    return true;
}

bool InputField::OnShortcut(const KeyEvent& event) {
    auto [first, end] = Selection();
    const std::string& key = event.key;
    if (key == "A") {
        anchor_ = 0;
        MoveCaret(characters_.size(), true);
    } else if (key == "C" || key == "X") {
        // Nothing selected: the clipboard keeps what it has.
        if (first == end) return true;
        if (Window::Exists()) Window::Get().SetClipboard(Selected());
        if (key == "X") Replace(first, end, U"");
    } else if (key == "V") {
        if (Window::Exists()) Insert(ToCharacters(Window::Get().Clipboard()));
    } else if (key == "Y" || (key == "Z" && event.hasShift)) {
        GoTo(undone_, before_);
    } else if (key == "Z") {
        GoTo(before_, undone_);
    } else {
        return false;
    }
    return true;
}

std::string InputField::Selected() const {
    auto [first, end] = Selection();
    return ToText(std::u32string_view(characters_).substr(first, end - first));
}

// To the left it passes spaces, then the word; to the right the word, then spaces. Both ways it
// stops at the beginning of a word or at an end of the text: in "one two", 4 is reached from 7 and
// from 0.
size_t InputField::WordEdge(int direction) const {
    size_t at = caret_;
    const auto isSpace = [&](size_t i) { return characters_[i] <= ' '; };  // also the end of a line, or a tab
    if (direction < 0) {
        while (at > 0 && isSpace(at - 1)) --at;
        while (at > 0 && !isSpace(at - 1)) --at;
    } else {
        while (at < characters_.size() && !isSpace(at)) ++at;
        while (at < characters_.size() && isSpace(at)) ++at;
    }
    return at;
}

size_t InputField::LineEdge(int direction) const {
    // Lines here are those that the text itself has, not those the label wraps. In "ab\ncd" with
    // the caret at 4, the edges are 3 and 5; a search without result gives the largest size_t,
    // which the minimum turns into the end.
    if (direction > 0) return std::min(characters_.find(U'\n', caret_), characters_.size());
    // The search begins before the caret, so a line end right behind it doesn't count. At 0 the
    // subtraction would wrap round and search the whole text.
    return caret_ == 0 ? 0 : characters_.rfind(U'\n', caret_ - 1) + 1;  // 0 when there is none
}

/// Only what the field may hold, and only as much as fits.
void InputField::Insert(std::u32string_view text) {
    auto [first, end] = Selection();
    std::u32string kept;
    for (char32_t character : text) {
        const bool isGap = character == '\n' || character == '\t';
        if (isGap && !isMultiline_) character = ' ';
        if (character < ' ' && !isGap) continue;
        bool isNumeric = (character >= '0' && character <= '9') || character == '.' || character == '-';
        if (isNumber_ && !isNumeric) continue;
        // The selection counts as gone already. With a limit of 5, five characters and two of them
        // selected, pasting "abc" keeps "ab". A limit of 0 is none.
        if (limit_ > 0 && characters_.size() - (end - first) + kept.size() >= static_cast<size_t>(limit_)) break;
        kept += character;
    }
    // When nothing is kept, such as a letter typed into a number field, the selection stays too.
    if (!kept.empty()) Replace(first, end, kept);
}

void InputField::Replace(size_t first, size_t end, std::u32string_view text) {
    if (first == end && text.empty()) return;
    const bool isLetter = first == end && text.size() == 1 && text[0] > ' ';
    const bool isErasure = end - first == 1 && text.empty();
    // Must come before the change, since it stores the text and caret as they are now. A typed
    // space counts as Whole, which is what separates the words for undo.
    Remember(isLetter ? Change::Letter : isErasure ? Change::Erasure : Change::Whole);
    characters_.replace(first, end - first, text);
    caret_ = anchor_ = changedAt_ = first + text.size();
    sinceMove_ = 0;
    Show();
    onChanged(text_);
}

/// Before a change. What is typed or erased letter by letter is taken back by words.
void InputField::Remember(Change change) {
    constexpr size_t kMostCharacters = 5'000'000;  // 20 MB
    // Typing "ab cd" stores the states "", "ab" and "ab ": the second letter of each word goes on
    // from the first. A caret moved in between also begins a new step.
    const bool goesOn = change != Change::Whole && change == lastChange_ && caret_ == changedAt_;
    lastChange_ = change;
    // After a new change, what was undone no longer fits the text and can't be redone.
    undone_.clear();
    if (goesOn) return;
    before_.push_back({characters_, caret_});
    size_t kept = 0;  // from the latest one back
    const auto tooMuch = std::find_if(before_.rbegin(), before_.rend(), [&](const State& state) {
        kept += state.characters.size();
        return kept > kMostCharacters;
    });
    // The base of the reverse iterator lies just behind the state that was too much, so that one
    // and all older ones go. Of three states with 2 million characters each, the latest two
    // remain. When all fit, it is the beginning and nothing is erased.
    before_.erase(before_.begin(), tooMuch.base());
}

void InputField::GoTo(States& from, States& others) {
    if (from.empty()) return;
    // The present state goes to the other stack, so the same steps serve undo and redo, depending
    // on the order of the arguments.
    others.push_back({std::move(characters_), caret_});
    characters_ = std::move(from.back().characters);
    caret_ = anchor_ = from.back().caret;
    from.pop_back();
    // The next letter then begins a step of its own instead of joining one from before.
    lastChange_ = Change::Whole;
    sinceMove_ = 0;
    Show();
    onChanged(text_);
}

void InputField::MoveCaret(size_t to, bool selects) {
    // Show inserts at the caret, which must not lie beyond the end.
    caret_ = std::min(to, characters_.size());
    if (!selects) anchor_ = caret_;
    sinceMove_ = 0;
    Show();
}

void InputField::MoveLine(int down, bool selects) {
    if (!label_) return;
    float height = label_->LineHeight();
    // Aims at the middle of the line above or below, with y growing upwards. With a height of 40
    // and the caret's lower end at -80, down gives -100, inside the line from -120 to -80. Lines
    // that the label wrapped count here.
    Vec2 place = label_->GapPlace(caret_) + Vec2(0, height / 2 - static_cast<float>(down) * height);
    MoveCaret(label_->GapAt(place), selects);
}

// --- What is seen

void InputField::Show() {
    text_ = ToText(characters_);
    std::u32string shown = characters_;
    shown.insert(caret_, composing_);
    if (placeholder_) placeholder_->SetActive(shown.empty());
    if (!label_) return;
    label_->SetText(ToText(shown));
    // After SetText, because the place of the caret is that in the new text.
    ScrollToCaret();
    GetRect().MarkDrawing();
}

/// Moves the label inside its parent, which clips.
void InputField::ScrollToCaret() {
    UiRect& rect = label_->GetRect();
    const Node* area = label_->GetNode().Parent();
    UiRect* window = area ? area->Get<UiRect>() : nullptr;
    if (!window || !IsEdited()) {
        // Outside an edit the text goes back to its place, however far it was scrolled.
        rect.SetAnchoredPosition({0, 0});
        return;
    }
    constexpr float kCaretWidth = 4;
    // The caret stands behind what is being composed, and its place is taken from the label into
    // the window.
    Vec2 low = label_->GapPlace(caret_ + composing_.size()) + rect.Corner();
    Vec2 high = low + Vec2(kCaretWidth, label_->LineHeight()), size = window->Size(), way(0);
    for (int axis = 0; axis < 2; ++axis) {
        // Higher than the window, the caret can't fit on this axis; it would be pushed to and fro.
        if (high[axis] - low[axis] > size[axis]) continue;
        // In a window of 300, a caret from 316 to 320 moves the text by -20, and one at -15 by 15.
        // Inside, both terms are 0.
        way[axis] = std::min(0.0f, size[axis] - high[axis]) + std::max(0.0f, -low[axis]);
    }
    // Of a text that has become shorter, what fits is seen again.
    if (const float beyond = -rect.Corner().x; beyond > 0) {
        // The free space at the right if the text stayed where it is. With a window of 300, 200
        // hidden at the left and a text of 350, `room` is 146: the text moves by that, and its end
        // and the caret just fit.
        const float room = size.x + beyond - label_->TextSize().x - kCaretWidth;
        if (room > 0) way.x = std::max(way.x, std::min(beyond, room));
    }
    if (way != Vec2(0)) rect.SetAnchoredPosition(rect.AnchoredPosition() + way);
}

void TextCursor::DescribeFields(Fields& fields) {
    fields.Add("color", &TextCursor::color_);
    fields.Add("selectionColor", &TextCursor::selectionColor_);
}
REGISTER_COMPONENT(TextCursor);

void TextCursor::Draw(UiPainter& painter, Vec2) {
    auto* field = GetNode().GetAbove<InputField>();
    auto* text = GetNode().GetAbove<Text>();
    if (!field || !text || !field->IsEdited()) return;
    float height = text->LineHeight();
    auto [first, end] = field->Selection();
    Sprite::Layer plain;
    // One piece a line: a gap that lies further left than the one before begins the next.
    Vec2 start = text->GapPlace(first), last = start;
    for (size_t gap = first + 1; gap <= end; ++gap) {
        Vec2 place = text->GapPlace(gap);
        if (place.y != start.y) {
            painter.DrawShape(plain, {start.x, start.y, last.x - start.x, height}, selectionColor_);
            start = place;
        }
        last = place;
    }
    // The piece of the last line. Without a selection `last` is still `start`, and nothing is
    // drawn.
    if (last.x > start.x) painter.DrawShape(plain, {start.x, start.y, last.x - start.x, height}, selectionColor_);
    if (!field->IsCaretShown()) return;
    constexpr float kWidth = 3;
    Vec2 caret = text->GapPlace(field->Caret());
    // Leaves 12% of the line free below and above: in a line of 50 the caret begins 6 up and is 38
    // high.
    painter.DrawShape(plain, {caret.x, caret.y + height * 0.12f, kWidth, height * 0.76f}, color_);
}

}  // namespace engine
