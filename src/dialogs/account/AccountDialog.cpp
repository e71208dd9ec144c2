#include "dialogs/account/AccountDialog.h"

#include "dialogs/account/CountdownMessageDialog.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "services/AccountStore.h"
#include "services/ChannelManager.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/TextInputDialog.h"

namespace fg {

AccountDialog::AccountDialog() : FGDialog("account/Account") {
    OnClick("Core/CloseBtn", &AccountDialog::Close);
    OnClick("Core/Info_Group/UserName/Btn_Rename", &AccountDialog::AskForName);
    OnClick("Core/Btn_Group/Btn_SwitchAccount", [this] {
        Close();
        ChannelManager::Get().Adapter().SwitchAccount();
    });
    OnClick("Core/Btn_Group/Btn_DeleteAccount", [this] {
        Close();
        CountdownMessageDialog::Show();
    });
    ChildNode("Core/Btn_Group/Btn_SwitchAccount").SetActive(ChannelManager::Get().Adapter().IsAuxReady());
}

void AccountDialog::Show() {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new AccountDialog));
}

void AccountDialog::OnOpen() {
    const std::string& name = AccountStore::Get().NickName();
    Child<Text>("Core/Info_Group/UserName/TF_Name").SetText(name.empty() ? Texts::Get().Find("Account/NoName") : name);
    Child<Text>("Core/Info_Group/UserInfo/TF_UserID").SetText(AccountStore::Get().PublicNumber());
}

void AccountDialog::AskForName() {
    TextInputDialog::Show("Account/EnterName",
                          {this,
                           [this](const std::string& name) {
                               AccountStore::Get().SetNickName(name);
                               OnOpen();
                           }},
                          AccountStore::Get().NickName());
}

}  // namespace fg
