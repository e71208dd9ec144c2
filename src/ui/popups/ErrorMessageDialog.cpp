/*
 * Shows an error text with its code in a window. Both buttons only close it; the way back to the
 * welcome menu is in OnClose, so neither has to know of it.
 */
#include "ui/popups/ErrorMessageDialog.h"

#include "core/LocalizedErrors.h"
#include "engine/ui/text/Text.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/scene/SceneSwitcher.h"

namespace fg {

ErrorMessageDialog::ErrorMessageDialog(const std::string& code) : FGDialog("popups/Error") {
    Child<Text>("Core/MsgTF").SetText(LocalizedErrors::WithCode("Manual/Error/SceneSwitch_SystemError", code));
    OnClick("Core/OkBtn", &ErrorMessageDialog::Close);
    OnClick("Core/CloseBtn", &ErrorMessageDialog::Close);
}

void ErrorMessageDialog::Show(const std::string& code) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new ErrorMessageDialog(code)));
}

void ErrorMessageDialog::OnClose() {
    SceneSwitcher::Get().GoToWelcome();
}

}  // namespace fg
