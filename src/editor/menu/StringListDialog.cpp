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
        Field().AddListener({this, [onWritten](const std::string& written) { onWritten(written); }});
        ButtonAt(root_, "Btn_Delete").AddListener(this, [onDelete] { onDelete(); });
    }
    void Refresh() override { Field().TMP_SetText(text_); }

  private:
    Mono_TMP_IllegalDetection& Field() { return Widget<Mono_TMP_IllegalDetection>(root_, "InputTF"); }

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

void StringListDialog::OnOpen() {
    auto& list = Child<FGScrollList>("Core/List");
    list.CleanAll();
    for (size_t i = 0; i < texts_.size(); ++i) {
        const Callback<const std::string&> write(this, [this, i](const std::string& text) { Write(i, text); });
        const Callback<> remove(this, [this, i] { OnceChecked({this, [this, i] { Delete(i); }}); });
        list.AddCellRender(std::make_unique<StringListRowCell>(texts_[i], write, remove));
    }
    const Callback<> add(this, [this] { OnceChecked({this, &StringListDialog::Add}); });
    list.AddCellRender(std::make_unique<AddCell>("editor/AddTextRow", add));
}

/// The tap that asks for it has ended an edit, whose text may still be on its way through the check.
void StringListDialog::OnceChecked(Callback<> next) {
    const auto& cells = Child<FGScrollList>("Core/List").AllCellRenderList();
    const bool isChecking = std::any_of(cells.begin(), cells.end() - 1, [](const auto& cell) {
        return Widget<Mono_TMP_IllegalDetection>(cell->Root(), "InputTF").IsChecking();
    });
    if (isChecking) {
        next_ = std::move(next);
    } else {
        next();
    }
}

void StringListDialog::Add() {
    texts_.emplace_back();
    OnOpen();
    const auto& cells = Child<FGScrollList>("Core/List").AllCellRenderList();
    Widget<InputField>(cells[texts_.size() - 1]->Root(), "InputTF").BeginEdit();
}

void StringListDialog::Delete(size_t index) {
    texts_.erase(texts_.begin() + static_cast<std::ptrdiff_t>(index));
    OnOpen();
}

void StringListDialog::Write(size_t index, const std::string& text) {
    texts_[index] = text;
    std::exchange(next_, {})();
}

void StringListDialog::Finish() {
    std::erase(texts_, "");
    onDone_(texts_);
    Close();
}

}  // namespace fg
