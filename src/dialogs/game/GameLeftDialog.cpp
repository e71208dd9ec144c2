/*
 * Asks before a game is left, with a text that depends on LeftGame::IsWorthKeeping. The close and
 * stay buttons merely close the window; only the exit button calls LeftGame::Leave.
 */
#include "dialogs/game/GameLeftDialog.h"

#include "engine/ui/text/Text.h"
#include "play/session/LeftGame.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

GameLeftDialog::GameLeftDialog() : FGDialog("play/GameLeft") {
    Child<Text>("Core/MsgTF").SetKey(LeftGame::IsWorthKeeping() ? "Result/LeftText/Kept" : "Result/LeftText");
    for (const char* button : {"Core/CloseBtn", "Core/BtnGroup/Btn_Stay"}) OnClick(button, &GameLeftDialog::Close);
    OnClick("Core/BtnGroup/Btn_Exit", &LeftGame::Leave);
}

void GameLeftDialog::Show() {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new GameLeftDialog));
}

}  // namespace fg
