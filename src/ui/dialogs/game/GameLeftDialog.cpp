#include "ui/dialogs/game/GameLeftDialog.h"

#include "core/scene/SceneSwitcher.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "ui/dialogs/game/ResultSummaryDialog.h"
#include "ui/framework/dialog/FGDialogManager.h"

namespace fg {

GameLeftDialog::GameLeftDialog(bool isKept) : FGDialog("play/GameLeft") {
    Child<Text>("Core/MsgTF").SetText(Texts::Get().Find(isKept ? "Result/LeftText/Kept" : "Result/LeftText"));
    OnClick("Core/BtnGroup/Btn_Exit", [] { SceneSwitcher::Get().ReturnToEntryScene(); });
}

void GameLeftDialog::Show(bool isKept) {
    if (Mono_GamePlay_GlobalData::Current()->IsActive_AnA()) return ResultSummaryDialog::Show();
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new GameLeftDialog(isKept)));
}

}  // namespace fg
