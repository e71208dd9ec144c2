#pragma once
#include <vector>

#include "engine/input/InputEvents.h"
#include "engine/objects/Callback.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/widget/TouchTarget.h"

namespace engine {

class Text;

/// A text that the player writes. An edit begins with a tap and ends with a touch elsewhere, before that touch does
/// anything else, with Return in a single line, or with Escape.
class InputField final : public TouchTarget {
  public:
    static void DescribeFields(Fields& fields);

    const std::string& GetText() const { return text_; }
    void SetText(std::string_view text);  ///< listeners don't hear of it

    Event<const std::string&> onChanged;    ///< with every letter
    Event<const std::string&> onEditEnded;  ///< whether or not something was changed
    Event<const std::string&> onSubmitted;  ///< Return in a single line; the edit has ended
    Event<> onEscaped;                      ///< Escape; the edit has ended

    bool IsInteractable() const override { return isInteractable_; }
    void SetInteractable(bool interactable);
    /// A single line is selected, to be written anew; a longer text goes on where it was left, else at its end.
    void BeginEdit();
    void EndEdit();
    bool IsEdited() const;

    void OnEnable() override;
    void OnDisable() override;
    bool WantsDrag(Vec2 way) const override {
        return IsEdited() && (isMultiline_ || std::abs(way.x) >= std::abs(way.y));
    }
    void OnPress(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;
    void OnTap(const Touch& touch) override;
    bool OnWheel(float notches) override;
    bool Animate(float seconds) override;

    // For Ui, while it is edited
    void OnEditBegan();
    void OnEditEnded();
    bool OnKey(const KeyEvent& event);  ///< false for keys that mean nothing in a text
    void OnText(const TextEvent& event);

    // For its cursor; numbers of characters
    std::pair<size_t, size_t> Selection() const { return std::minmax(anchor_, caret_); }
    size_t Caret() const { return caret_; }
    bool IsCaretShown() const;

  private:
    struct State {
        std::u32string characters;
        size_t caret = 0;
    };
    using States = std::vector<State>;
    enum class Change { Whole, Letter, Erasure };

    void Insert(std::u32string_view text);
    void Replace(size_t first, size_t end, std::u32string_view text);
    void Remember(Change change);
    void GoTo(States& from, States& others);
    void MoveCaret(size_t to, bool selects);
    void MoveLine(int down, bool selects);
    size_t WordEdge(int direction) const;
    size_t LineEdge(int direction) const;
    std::string Selected() const;
    bool OnShortcut(const KeyEvent& event);
    void Show();  ///< after anything has changed
    void ScrollToCaret();

    Part<Text> label_;
    Part<Node> placeholder_;
    bool isMultiline_ = false;
    bool isNumber_ = false;
    bool isInteractable_ = true;
    int limit_ = 0;  ///< of characters; 0 for none

    std::string text_;
    std::u32string characters_;
    std::u32string composing_;  ///< shown at the caret, not yet part of the text
    size_t caret_ = 0;
    size_t anchor_ = 0;  ///< the other end of the selection
    float sinceMove_ = 0;

    States before_, undone_;  ///< the latest at the end
    Change lastChange_ = Change::Whole;
    size_t changedAt_ = 0;  ///< where the caret stood then
};

/// Draws caret and selection of the field above it, over the field's text: it fills the label.
class TextCursor final : public Graphic {
  public:
    static void DescribeFields(Fields& fields);
    void Draw(UiPainter& painter, Vec2 size) override;

  private:
    ThemeColor selectionColor_{Color{1, 1, 1, 0.3f}};
};

}  // namespace engine
