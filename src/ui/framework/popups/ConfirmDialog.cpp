#include "ui/framework/popups/ConfirmDialog.h"

#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "ui/framework/dialog/FGDialogManager.h"

namespace fg {

ConfirmDialog::ConfirmDialog(const std::string& message, Callback<> onConfirm, Callback<> onCancel)
    : FGDialog("popups/Confirm") {
    Child<Text>("Core/MsgTF").SetText(message);
    OnClick("Core/OkBtn", [this, onConfirm] { Answer(onConfirm); });
    OnClick("Core/CancelBtn", [this, onCancel] { Answer(onCancel); });
    OnClick("Core/CloseBtn", [this, onCancel] { Answer(onCancel); });
}

void ConfirmDialog::Answer(const Callback<>& callback) {
    Guarded("answer to a question", [&] { callback(); });
    Close();
}

void ConfirmDialog::Show(const std::string& message, Callback<> onConfirm, Callback<> onCancel) {
    FGDialogManager::Get().OpenPopup(
        std::make_unique<ConfirmDialog>(message, std::move(onConfirm), std::move(onCancel)));
}

void ConfirmDialog::ShowLocalized(const std::string& key, Callback<> onConfirm, Callback<> onCancel) {
    Show(Texts::Get().Find(key), std::move(onConfirm), std::move(onCancel));
}

}  // namespace fg
