/*
 * Asks for a text in an input field and hands it to onResult_. Changes lead to Refresh, which
 * unlocks OK only while CanConfirm accepts the text; OK and submitting in the field both pass
 * through OnceChecked to Confirm.
 */
#include "ui/popups/TextInputDialog.h"

#include "engine/ui/text/Text.h"
#include "engine/ui/widget/InputField.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"

namespace fg {

TextInputDialog::TextInputDialog(const std::string& templateName, const std::string& title, Result onResult,
                                 const std::string& text)
    : FGDialog(templateName),
      initialText_(text),
      onResult_(std::move(onResult)),
      detection_(Child<Mono_TMP_IllegalDetection>("Core/InputTF")) {
    Child<Text>("Core/Title").SetKey(title);
    // Set before the listeners are attached, so they don't hear of it; OnOpen calls Refresh for
    // this first text.
    detection_.TMP_SetText(text);
    detection_.AddListener({this, [this](const std::string&) { Refresh(); }});
    auto& field = Child<InputField>("Core/InputTF");
    field.onChanged.Add(this, [this](const std::string&) { Refresh(); });
    const auto confirm = [this] { detection_.OnceChecked({this, &TextInputDialog::Confirm}); };
    field.onSubmitted.Add(this, [confirm](const std::string&) { confirm(); });
    field.onEscaped.Add(this, [this] { Close(); });
    OnClick("Core/Btn_OK", confirm);
    OnClick("Core/CloseBtn", &TextInputDialog::Close);
}

void TextInputDialog::OnOpen() {
    Refresh();
    Child<InputField>("Core/InputTF").BeginEdit();
}

void TextInputDialog::Refresh() {
    Child<FGButton>("Core/Btn_OK").SetInteractable(CanConfirm(detection_.GetName()));
}

void TextInputDialog::Confirm() {
    const std::string name = detection_.GetName();
    // Submitting in the field bypasses the OK button and its lock, so the text is tested again
    // here. If it fails, the dialog stays open.
    if (!CanConfirm(name)) return;
    Guarded("result of a text input", [&] { onResult_(name); });
    Close();
}

void TextInputDialog::Show(const std::string& title, Result onResult, const std::string& text,
                           bool useIllegalDetection) {
    std::unique_ptr<TextInputDialog> dialog(new TextInputDialog("popups/TextInput", title, std::move(onResult), text));
    // Must come before the move below, which leaves `dialog` empty.
    if (!useIllegalDetection) dialog->detection_.Mark_NotUseIllegalDetect();
    FGDialogManager::Get().OpenPopup(std::move(dialog));
}

// Differs in template and class, and has no parameter to turn the detection off.
void TextInputDialogV2::Show(const std::string& title, Result onResult, const std::string& text) {
    std::unique_ptr<FGDialog> dialog(new TextInputDialogV2("popups/TextInputV2", title, std::move(onResult), text));
    FGDialogManager::Get().OpenPopup(std::move(dialog));
}

}  // namespace fg
