/*
 * Shows a text in a popup that switches between a view with buttons and an input field, and
 * reports changes through onResult_. currentText_ is what was last submitted or pasted,
 * initialText_ what the dialog began with; comparing them decides whether closing asks a question.
 * Closing runs through the field's OnceChecked to AskToSave, which closes at once or lets a
 * ConfirmDialog choose between SaveAndClose and Close.
 */
#include "ui/popups/TextEditDialog.h"

#include "engine/files/Storage.h"
#include "engine/graphics/Window.h"
#include "engine/os/System.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "engine/ui/widget/InputField.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/popups/FloatingToast.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Mono_TMP_IllegalDetection.h"

namespace fg {
namespace {
/// The film's address is known by the text table, since each language has its own; without one there is no button.
constexpr const char* kVideo = "Link/ScriptVideo";
}  // namespace

// The base class is built first, from the template, so detection_ can already be bound to a child
// of it.
TextEditDialog::TextEditDialog(const std::string& text, bool useIllegalDetection, bool readOnly, Result onResult,
                               const Callback<>& onHelp, const Callback<>& onBlocks)
    : FGDialog("popups/TextEdit"),
      initialText_(text),
      currentText_(text),
      useDetection_(useIllegalDetection),
      onResult_(std::move(onResult)),
      detection_(Child<Mono_TMP_IllegalDetection>("Core/InputTF")) {
    if (!useIllegalDetection) detection_.Mark_NotUseIllegalDetect();
    detection_.AddListener({this, &TextEditDialog::OnTextSubmitted});
    OnClick("Core/CloseBtn", [this] { detection_.OnceChecked({this, &TextEditDialog::AskToSave}); });
    OnClick("Core/Bottom/Btn_Copy", &TextEditDialog::OnCopy);
    OnClick("Core/Bottom/Btn_Paste", &TextEditDialog::OnPaste);
    OnClick("Core/Bottom/Btn_Edit", &TextEditDialog::ShowEditMode);
    ChildNode("Core/Bottom/Btn_Paste").SetActive(!readOnly);
    ChildNode("Core/Bottom/Btn_Edit").SetActive(!readOnly);
    // The listeners below are attached in any case; a button without its callback is hidden
    // instead, so that no tap calls an empty one.
    ChildNode("Core/Bottom/Btn_VS").SetActive(!readOnly && onBlocks);
    OnClick("Core/Bottom/Btn_VS", [onBlocks] { onBlocks(); });
    ChildNode("Core/Btn_Official").SetActive(static_cast<bool>(onHelp));
    OnClick("Core/Btn_Official", [onHelp] { onHelp(); });
    ChildNode("Core/Btn_VideoTutorial").SetActive(onHelp && Texts::Get().Has(kVideo));
    OnClick("Core/Btn_VideoTutorial", [] { OpenInBrowser(Texts::Get().Find(kVideo)); });
    ShowViewMode();
}

void TextEditDialog::OnOpen() {
    // The Edit button stands for the read-only setting, which isn't kept: the constructor hides it
    // then.
    if (currentText_.empty() && ChildNode("Core/Bottom/Btn_Edit").IsActive()) ShowEditMode();
}

void TextEditDialog::ShowViewMode() {
    // The placeholder is only shown and never enters currentText_, so it is neither copied nor
    // saved.
    Child<Text>("Core/List/Viewport/Content")
        .SetText(currentText_.empty() ? Texts::Get().Find("Popup/NoText") : currentText_);
    ChildNode("Core/List").SetActive(true);
    ChildNode("Core/Bottom").SetActive(true);
    ChildNode("Core/InputTF").SetActive(false);
    ChildNode("Core/Btn_Done").SetActive(false);
}

void TextEditDialog::ShowEditMode() {
    ChildNode("Core/List").SetActive(false);
    ChildNode("Core/Bottom").SetActive(false);
    ChildNode("Core/InputTF").SetActive(true);
    ChildNode("Core/Btn_Done").SetActive(true);  // any touch outside the field ends the edit, this one too
    // Filled anew for each edit, since a paste may have changed currentText_ since the last one.
    detection_.TMP_SetText(currentText_);
    Child<InputField>("Core/InputTF").BeginEdit();
}

void TextEditDialog::OnTextSubmitted(const std::string& text) {
    // Edited and pasted texts both arrive here. The text is stored first because ShowViewMode
    // displays currentText_.
    currentText_ = text;
    ShowViewMode();
}

void TextEditDialog::OnCopy() {
    Window::Get().SetClipboard(currentText_);
    FloatingToast::ShowLocalized("Manual/CopyToClipboardComplete");
}

void TextEditDialog::OnPaste() {
    std::string text = Window::Get().Clipboard();
    if (text.empty()) {
        FloatingToast::ShowProblem("Manual/PasteStringEmpty");
        return;
    }
    // Holds its own copy of the text, as the question may be answered long after OnPaste has
    // returned.
    const auto paste = [this, text] {
        const auto take = [this](bool, const std::string& pasted) {
            OnTextSubmitted(pasted);
            FloatingToast::ShowLocalized("Manual/PasteStringComplete");
        };
        // With detection on, the text taken over is the one the check hands back, not the one from
        // the clipboard.
        useDetection_ ? pasteCheck_.Check(text, {this, take}, true) : take(false, text);
    };
    // Asks only if something would be overwritten: an empty text, or one equal to the clipboard,
    // is replaced at once.
    const bool isLost = !currentText_.empty() && currentText_ != text;
    isLost ? ConfirmDialog::ShowLocalized("Manual/ConfirmPaste", {this, paste}) : paste();
}

void TextEditDialog::AskToSave() {
    // Compared with the start, not with the last step, so an edit that was undone by hand closes
    // without a question.
    if (currentText_ == initialText_) {
        Close();
    } else {
        ConfirmDialog::ShowLocalized("Manual/ConfirmSave", {this, &TextEditDialog::SaveAndClose},
                                     {this, &TextEditDialog::Close});
    }
}

/// Also what no tap has ended yet. The edit itself goes on: the desktop may have gone, and the keyboard with it.
void TextEditDialog::KeepWritten() {
    // During an edit currentText_ is still the text from before it, so the field is read instead,
    // unless its content has yet to be checked.
    const bool isWriting = ChildNode("Core/InputTF").IsActive() && !detection_.NeedsCheck();
    const std::string& text = isWriting ? detection_.TMP_GetText() : currentText_;
    // initialText_ stays as it was, so closing later still asks, and the same text may be reported
    // again.
    if (text != initialText_) onResult_(text);
}

/// What the disk refuses is nowhere but here.
void TextEditDialog::SaveAndClose() {
    const int refusals = Storage::Get().RefusalCount();
    Guarded("result of a text edit", [&] { onResult_(currentText_); });
    // If the count went from 2 to 3 during the callback, the dialog stays open and the player can
    // still copy the text or try again.
    if (Storage::Get().RefusalCount() == refusals) Close();
}

void TextEditDialog::Show(const std::string& text, bool useIllegalDetection, bool readOnly, Result onResult,
                          const Callback<>& onHelp, const Callback<>& onBlocks) {
    FGDialogManager::Get().OpenPopup(
        std::make_unique<TextEditDialog>(text, useIllegalDetection, readOnly, std::move(onResult), onHelp, onBlocks));
}

}  // namespace fg
