#include "app/scenes/WorkspaceSceneHandler.h"

#include "core/GameSoundManager.h"
#include "engine/objects/Templates.h"

namespace fg {

Routine<> WorkspaceSceneHandler::InitScene(SceneEnterArgs) {
    GameSoundManager::Get().SetMusicState(SoundSceneState::OUT_GAME);
    Instantiate("start/Workspace");
    co_return;
}

}  // namespace fg
