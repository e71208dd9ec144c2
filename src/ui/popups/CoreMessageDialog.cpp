/*
 * Shows a message whose button is there only if a cancel callback was given; that button calls
 * back but doesn't close the dialog.
 */
#include "ui/popups/CoreMessageDialog.h"

#include "engine/ui/text/Text.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

CoreMessageDialog::CoreMessageDialog(const std::string& message, const Callback<>& onCancel)
    : FGDialog("popups/CoreMessage") {
    Child<Text>("Core/MsgTF").SetText(message);
    ChildNode("Core/CloseBtn").SetActive(static_cast<bool>(onCancel));
    OnClick("Core/CloseBtn", onCancel);
}

Ref<CoreMessageDialog> CoreMessageDialog::Show(const std::string& message, Callback<> onCancel) {
    std::unique_ptr<CoreMessageDialog> dialog(new CoreMessageDialog(message, onCancel));
    // Taken before the move, which leaves `dialog` empty.
    Ref<CoreMessageDialog> shown = dialog.get();
    FGDialogManager::Get().OpenPopup(std::move(dialog));
    return shown;
}

}  // namespace fg
