#include "dialogs/lan/JoinMethodChoiceDialog.h"

#include "ui/dialog/FGDialogManager.h"

namespace fg {

JoinMethodChoiceDialog::JoinMethodChoiceDialog(Callback<JoinMethod> onResult)
    : FGDialog("lan/JoinMethod"), onResult_(std::move(onResult)) {
    OnClick("Core/Type_Auto", [this] { Choose(JoinMethod::AUTO); });
    OnClick("Core/Type_Manual", [this] { Choose(JoinMethod::MANUAL); });
    OnClick("Core/CloseBtn", &JoinMethodChoiceDialog::Close);
}

void JoinMethodChoiceDialog::Show(Callback<JoinMethod> onResult) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new JoinMethodChoiceDialog(std::move(onResult))));
}

void JoinMethodChoiceDialog::Choose(JoinMethod method) {
    result_ = method;
    Close();
}

}  // namespace fg
