#include "ui/dialogs/popups/CoreMessageDialog.h"

#include "engine/ui/text/Text.h"
#include "ui/framework/dialog/FGDialogManager.h"

namespace fg {

CoreMessageDialog::CoreMessageDialog(const std::string& message) : FGDialog("popups/CoreMessage") {
    Child<Text>("Core/MsgTF").SetText(message);
}

Ref<CoreMessageDialog> CoreMessageDialog::Show(const std::string& message) {
    std::unique_ptr<CoreMessageDialog> dialog(new CoreMessageDialog(message));
    Ref<CoreMessageDialog> shown = dialog.get();
    FGDialogManager::Get().OpenPopup(std::move(dialog));
    return shown;
}

}  // namespace fg
