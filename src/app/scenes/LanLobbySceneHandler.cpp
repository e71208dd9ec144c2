#include "app/scenes/LanLobbySceneHandler.h"

#include "core/GameSoundManager.h"
#include "engine/objects/Templates.h"
#include "lobby/JoinHostFlow.h"
#include "ui/popups/MessageDialog.h"

namespace fg {

Routine<> LanLobbySceneHandler::InitScene(SceneEnterArgs args) {
    GameSoundManager::Get().SetMusicState(SoundSceneState::OUT_GAME);
    Instantiate("lan/Lobby");
    if (args.isCutOff) {
        JoinHostFlow::ComeBack();
    } else if (!args.errorText.empty()) {
        MessageDialog::Show(args.errorText);
    }
    co_return;
}

}  // namespace fg
