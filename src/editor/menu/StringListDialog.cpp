/*
 * Edits a list of texts, one row for each, with texts_ as the state from which the rows are built.
 * Rows write back by their index, so whatever changes the number of texts must rebuild them all
 * through OnOpen. Adding, deleting and finishing first pass through OnceChecked, which waits until
 * no field is checking its text any more. At the end KeepWritten collects the texts and hands them
 * to onDone_.
 */
#include "editor/menu/StringListDialog.h"

#include "engine/ui/widget/InputField.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGScrollList.h"
#include "ui/widget/Mono_TMP_IllegalDetection.h"

namespace fg {
namespace {

class StringListRowCell final : public ListCell {
  public:
    StringListRowCell(const std::string& text, const Callback<const std::string&>& onWritten,
                      const Callback<>& onDelete)
        : ListCell("editor/TextRow"), text_(text) {
        root_.SetName(text);  // a double tap on one isn't meant for the next, which comes into its place
        // What is kept is the field's GetName, not the text that the listener is given;
        // KeepWritten reads the same.
        Field().AddListener({this, [this, onWritten](const std::string&) { onWritten(Field().GetName()); }});
        ButtonAt(root_, "Btn_Delete").AddListener(this, [onDelete] { onDelete(); });
    }
    void Refresh() override { Field().TMP_SetText(text_); }

  private:
    Mono_TMP_IllegalDetection& Field() { return Widget<Mono_TMP_IllegalDetection>(root_, "InputTF"); }

    // A copy, since the element in texts_ changes with each write and moves when the vector grows.
    const std::string text_;
};

}  // namespace

StringListDialog::StringListDialog(std::vector<std::string> texts, Done onDone)
    : FGDialog("editor/TextList"), texts_(std::move(texts)), onDone_(std::move(onDone)) {
    OnClick("Core/CloseBtn", [this] { OnceChecked({this, &StringListDialog::Finish}); });
}

void StringListDialog::Show(const std::vector<std::string>& texts, Done onDone) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new StringListDialog(texts, std::move(onDone))));
}

// Also the way to rebuild the rows after a change. Row i shows texts_[i] and the row for adding
// comes last, on which the other methods rely when they use cells[i].
void StringListDialog::OnOpen() {
    auto& list = Child<FGScrollList>("Core/List");
    list.CleanAll();
    for (size_t i = 0; i < texts_.size(); ++i) {
        const Callback<const std::string&> write(this, [this, i](const std::string& text) { texts_[i] = text; });
        // Waits for the checks, because the rebuild in Delete would throw away a text that hasn't
        // reached texts_ yet.
        const Callback<> remove(this, [this, i] { OnceChecked({this, [this, i] { Delete(i); }}); });
        list.AddCellRender(std::make_unique<StringListRowCell>(texts_[i], write, remove));
    }
    const Callback<> add(this, [this] { OnceChecked({this, &StringListDialog::Add}); });
    list.AddCellRender(std::make_unique<AddCell>("editor/AddTextRow", add));
}

/// All texts, one after the other.
void StringListDialog::OnceChecked(const Callback<>& next) {
    const auto& cells = Child<FGScrollList>("Core/List").AllCellRenderList();
    for (size_t i = 0; i < texts_.size(); ++i) {
        auto& field = Widget<Mono_TMP_IllegalDetection>(cells[i]->Root(), "InputTF");
        // Starts again from the first row after each wait, as another field may have begun a check
        // meanwhile. When none is checking, `next` runs at once.
        if (field.IsChecking()) return field.OnceChecked({this, [this, next] { OnceChecked(next); }});
    }
    next();
}

void StringListDialog::Add() {
    texts_.emplace_back();
    OnOpen();
    // Fetched after the rebuild, which replaced the rows. With two texts before, the new row is
    // cells[2] and the one for adding cells[3].
    const auto& cells = Child<FGScrollList>("Core/List").AllCellRenderList();
    Widget<InputField>(cells[texts_.size() - 1]->Root(), "InputTF").BeginEdit();
}

void StringListDialog::Delete(size_t index) {
    texts_.erase(texts_.begin() + static_cast<std::ptrdiff_t>(index));
    OnOpen();
}

/// Also what no tap has ended yet.
void StringListDialog::KeepWritten() {
    const auto& cells = Child<FGScrollList>("Core/List").AllCellRenderList();
    std::vector<std::string> written = texts_;  // its rows still write into the others
    for (size_t i = 0; i < written.size(); ++i) {
        const auto& field = Widget<Mono_TMP_IllegalDetection>(cells[i]->Root(), "InputTF");
        // A text that still needs its check is passed over, so the last one that was written to
        // texts_ stays.
        if (!field.NeedsCheck()) written[i] = field.GetName();
    }
    // Only the copy loses its empty texts; in texts_ the indexes of the rows would shift.
    std::erase(written, "");
    onDone_(written);
}

void StringListDialog::Finish() {
    KeepWritten();
    Close();
}

}  // namespace fg
