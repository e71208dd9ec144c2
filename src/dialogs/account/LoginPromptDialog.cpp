#include "dialogs/account/LoginPromptDialog.h"

#include "services/ChannelManager.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

LoginPromptDialog::LoginPromptDialog() : FGDialog("account/LoginPrompt") {
    OnClick("Core/Btn_Login", &LoginPromptDialog::Close);
}

void LoginPromptDialog::Show() {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new LoginPromptDialog));
}

void LoginPromptDialog::OnClose() {
    ChannelManager::Get().Adapter().Initialise({});
}

}  // namespace fg
