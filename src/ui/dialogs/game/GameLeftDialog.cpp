#include "ui/dialogs/game/GameLeftDialog.h"

#include "core/scene/SceneSwitcher.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "ui/dialogs/game/ResultSummaryDialog.h"
#include "ui/framework/dialog/FGDialogManager.h"
#include "world/combat/SideLevels.h"

namespace fg {

GameLeftDialog::GameLeftDialog(bool isKept) : FGDialog("play/GameLeft") {
    Child<Text>("Core/MsgTF").SetText(Texts::Get().Find(isKept ? "Result/LeftText/Kept" : "Result/LeftText"));
    OnClick("Core/BtnGroup/Btn_Exit", [] { SceneSwitcher::Get().ReturnToEntryScene(); });
}

void GameLeftDialog::Show(bool isKept) {
    if (SideLevels::AreActive()) return ResultSummaryDialog::Show();
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new GameLeftDialog(isKept)));
}

}  // namespace fg
