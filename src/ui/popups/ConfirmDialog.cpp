/*
 * Puts a question to the player and calls back with the answer. Both ways to show it go through
 * Open, and the entries below the `answers` key choose the template, the labels and what closing
 * means.
 */
#include "ui/popups/ConfirmDialog.h"

#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {
namespace {

void Open(const std::string& message, const std::string& answers, Callback<> onConfirm, Callback<> onCancel) {
    FGDialogManager::Get().OpenPopup(
        std::make_unique<ConfirmDialog>(message, answers, std::move(onConfirm), std::move(onCancel)));
}

}  // namespace

ConfirmDialog::ConfirmDialog(const std::string& message, const std::string& answers, Callback<> onConfirm,
                             Callback<> onCancel)
    : FGDialog(Texts::Get().Has(answers + "/Lose") ? "popups/Warning" : "popups/Confirm") {
    Child<Text>("Core/MsgTF").SetText(message);
    Label("Core/OkBtn", answers + "/Yes");
    // Label skips keys without an entry, so the two calls for a button don't clash; if both
    // entries exist, the later call wins.
    Label("Core/OkBtn", answers + "/Lose");
    Label("Core/CancelBtn", answers + "/No");
    Label("Core/CancelBtn", answers + "/Drop");
    OnClick("Core/OkBtn", [this, onConfirm] { Answer(onConfirm); });
    OnClick("Core/CancelBtn", [this, onCancel] { Answer(onCancel); });
    const bool givesUp = Texts::Get().Has(answers + "/Drop");
    // With a Drop entry cancelling is a choice of its own, so closing gets an empty callback;
    // otherwise it counts as cancelling.
    OnClick("Core/CloseBtn", [this, onClose = givesUp ? Callback<>() : onCancel] { Answer(onClose); });
}

void ConfirmDialog::Label(const std::string& button, const std::string& key) {
    if (Texts::Get().Has(key)) Child<Text>(button + "/Label").SetKey(key);
}

void ConfirmDialog::Answer(const Callback<>& callback) {
    // `callback` refers into the button's listener, so it is called before Close.
    Guarded("answer to a question", [&] { callback(); });
    Close();
}

void ConfirmDialog::Show(const std::string& message, Callback<> onConfirm, Callback<> onCancel) {
    Open(message, "", std::move(onConfirm), std::move(onCancel));
}

void ConfirmDialog::ShowLocalized(const std::string& key, Callback<> onConfirm, Callback<> onCancel,
                                  const std::string& name) {
    // The key also leads to the answers: "Manual/ConfirmSave" looks for "Manual/ConfirmSave/Yes".
    Open(Texts::Fill(Texts::Get().Find(key), "{}", name), key, std::move(onConfirm), std::move(onCancel));
}

}  // namespace fg
