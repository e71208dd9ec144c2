#include "dialogs/account/CountdownMessageDialog.h"

#include "engine/frame/Delays.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "services/AccountStore.h"
#include "services/ChannelManager.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"

namespace fg {

CountdownMessageDialog::CountdownMessageDialog(Step step)
    : FGDialog(step == Step::Delete ? "account/CountdownMessage" : "account/TimedConfirm"), step_(step) {
    if (step == Step::Delete) Child<Text>("Core/MsgTF_1").SetText(AccountStore::Get().PublicNumber());
    OnClick("Core/CloseBtn", &CountdownMessageDialog::Close);
    OnClick("Core/OkBtn", &CountdownMessageDialog::GoOn);
    RefreshOk();
    const auto countDown = [this] {
        --secondsLeft_;
        RefreshOk();
    };
    Delays::Get().Call(1, this, countDown, TimeKind::Real, kSecondsToRead);
}

void CountdownMessageDialog::Show() {
    Show(Step::Delete);
}

void CountdownMessageDialog::Show(Step step) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new CountdownMessageDialog(step)));
}

void CountdownMessageDialog::RefreshOk() {
    std::string label = Texts::Get().Find(step_ == Step::Delete ? "Account/ConfirmDelete" : "Account/ConfirmLogOut");
    if (secondsLeft_ > 0) label += fmt::format(" ({})", secondsLeft_);
    Child<Text>("Core/OkBtn/Label").SetText(label);
    Child<FGButton>("Core/OkBtn").SetInteractable(secondsLeft_ == 0);
}

void CountdownMessageDialog::GoOn() {
    Close();
    if (step_ == Step::Delete) {
        Show(Step::LogOut);
    } else {
        ChannelManager::Get().Adapter().SwitchAccount();
    }
}

}  // namespace fg
