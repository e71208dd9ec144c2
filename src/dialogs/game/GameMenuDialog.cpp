/*
 * Runs the menu that is opened during a game. Time is paused under PauseReason::Menu from the
 * constructor to the destructor, so the pause ends however the window is closed. Loading takes
 * several steps, each a callback of the one before: the question about friends, the choice of a
 * save, the farewell to the running game, and then the change of scene.
 */
#include "dialogs/game/GameMenuDialog.h"

#include "core/scene/GameFacade.h"
#include "dialogs/game/ResultSummaryDialog.h"
#include "dialogs/game/WinLoseResultDialog.h"
#include "dialogs/saves/LoadGameDialog.h"
#include "dialogs/saves/RenameableListDialog.h"
#include "dialogs/settings/SettingsDialog.h"
#include "engine/net/Net.h"
#include "play/rules/WinLoseSystem.h"
#include "play/session/GameTimeTicker.h"
#include "play/session/LeftGame.h"
#include "services/maps/LocalFileManager.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/scene/SceneSwitcher.h"
#include "world/combat/SideLevels.h"

namespace fg {
namespace {

/// The question when leaving takes something from friends or the player; null when it doesn't.
const char* Warning() {
    // Friends are checked first, so a host with unsaved progress gets the question about friends.
    if (Net::Get().HasRemoteClients()) return "GameMenu/LeaveFriends";
    const bool isLost = SceneFlowState::Get().IsRuntimeOrEditActive() && !LeftGame::CanSave();
    return isLost ? "GameMenu/LeaveUnsaved" : nullptr;
}

}  // namespace

GameMenuDialog::GameMenuDialog() : FGDialog("popups/GameMenu") {
    ChildNode("Core/Group/Btn_Save").SetActive(LeftGame::CanSave());
    ChildNode("Core/Group/Btn_Load").SetActive(SceneFlowState::Get().IsRuntimeOrEditActive());
    OnClick("Core/CloseBtn", &GameMenuDialog::Close);
    OnClick("Core/Group/Btn_Continue", [this] {
        // Continue also lifts a pause that was made with the button, which has its own reason.
        // Closing the menu in another way leaves that pause in force; the menu's own ends in the
        // destructor.
        if (auto* time = GameFacade::Find<GameTimeTicker>()) time->ResumePaused(PauseReason::Button);
        Close();
    });
    OnClick("Core/Group/Btn_Save", [this] {
        RenameableListDialog::Show();
        Close();
    });
    OnClick("Core/Group/Btn_Load", &GameMenuDialog::AskToLoad);
    OnClick("Core/Group/Btn_RenderSetting", [this] {
        SettingsDialog::Show();
        Close();
    });
    OnClick("Core/Group/Btn_Exit", &GameMenuDialog::AskToLeave);
    if (auto* time = GameFacade::Find<GameTimeTicker>()) time->SetPaused(PauseReason::Menu);
}

GameMenuDialog::~GameMenuDialog() {
    // Looked up again and tested, as there may be no ticker by now.
    if (auto* time = GameFacade::Find<GameTimeTicker>()) time->ResumePaused(PauseReason::Menu);
}

void GameMenuDialog::Show() {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new GameMenuDialog));
}

void GameMenuDialog::AskToLoad() {
    if (!Net::Get().HasRemoteClients()) return Load();
    ConfirmDialog::ShowLocalized("GameMenu/LoadWithFriends", {this, &GameMenuDialog::Load});
}

void GameMenuDialog::Load() {
    const SceneEnterArgs& args = SceneFlowState::Get().enterArgs;
    // Without a map project there is no folder of saves to show, and the menu stays open.
    if (!args.mapProject) return;
    const auto goOn = [](const SaveRecord& save) {
        // The archive is copied out of the record because this runs later, once LeftGame calls
        // back. Both lambdas are unowned and capture no menu, since Load closes it before a save
        // is picked.
        const auto load = [archive = save.Archive()] {
            // A copy of the current arguments, so the map and mode carry over and only the save
            // and the fresh start change.
            SceneEnterArgs next = SceneFlowState::Get().enterArgs;
            next.savePath = archive;
            next.isFreshStart = false;
            // Has to be read before next is moved into the call below.
            const bool isAlone = next.mode != EnterMode::LAN_GAME;  // else friends who have left can still come back
            // Friends are in the former game; they have to join the loaded one.
            for (const auto& connection : Net::Get().Connections()) Net::Get().Disconnect(*connection);
            SceneSwitcher::Get().GoToGamePlay(std::move(next), isAlone);
        };
        LeftGame::LeaveFor(save.Archive(), Callback<>::Unowned(load));
    };
    LoadGameDialog::Show(LocalFileManager::RuntimeSaveFolder(*args.mapProject), LoadGameDialog::Loaded::Unowned(goOn));
    Close();
}

/// Who has won or lost knows the result.
void GameMenuDialog::AskToLeave() {
    // Noted when the button is pressed, because a game can end while the warning is still open. If
    // it was over already, the player leaves at once; if it ends during the question, leave does
    // nothing more.
    const bool isOver = GameFacade::Find<WinLoseSystem>()->OwnResult().has_value();
    const auto leave = [isOver] {
        if (isOver) return LeftGame::Leave();
        if (GameFacade::Find<WinLoseSystem>()->OwnResult()) return;  // it came meanwhile, and is shown now
        SideLevels::AreActive() ? ResultSummaryDialog::Show() : WinLoseResultDialog::Show(false);
    };
    if (const char* warning = Warning()) return ConfirmDialog::ShowLocalized(warning, {this, leave});
    leave();
}

}  // namespace fg
