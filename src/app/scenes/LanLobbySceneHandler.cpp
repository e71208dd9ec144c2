#include "app/scenes/LanLobbySceneHandler.h"

#include "core/GameSoundManager.h"
#include "engine/objects/Templates.h"

namespace fg {

Routine<> LanLobbySceneHandler::InitScene(SceneEnterArgs) {
    GameSoundManager::Get().SetMusicState(SoundSceneState::OUT_GAME);
    Instantiate("start/LanLobby");
    co_return;
}

}  // namespace fg
