/*
 * Asks how to look for a game, with the automatic way selected at first. The OK button stores the
 * choice and closes, and OnClose then reports result_, which is still NONE after the close button.
 */
#include "dialogs/lan/JoinMethodChoiceDialog.h"

#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGToggleGroup.h"

namespace fg {
namespace {
constexpr const char* kAuto = "Type_Auto";
}  // namespace

JoinMethodChoiceDialog::JoinMethodChoiceDialog(Callback<JoinMethod> onResult)
    : FGDialog("lan/JoinMethod"), onResult_(std::move(onResult)) {
    auto& ways = Child<FGToggleGroup>("Core/Group_ChoiceType");
    ways.SetSelectBtn(kAuto);
    OnClick("Core/Btn_Ok", [this, &ways] {
        // Must be set before Close, since OnClose reads it.
        result_ = ways.SelectBtnName() == kAuto ? JoinMethod::AUTO : JoinMethod::MANUAL;
        Close();
    });
    OnClick("Core/CloseBtn", &JoinMethodChoiceDialog::Close);
}

void JoinMethodChoiceDialog::Show(Callback<JoinMethod> onResult) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new JoinMethodChoiceDialog(std::move(onResult))));
}

}  // namespace fg
