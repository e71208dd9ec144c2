#include "app/scenes/WorkspaceSceneHandler.h"

#include "core/GameSoundManager.h"
#include "engine/objects/Templates.h"
#include "services/maps/FileStores.h"

namespace fg {

Routine<> WorkspaceSceneHandler::InitScene(SceneEnterArgs) {
    FileStores::Open();
    GameSoundManager::Get().SetMusicState(SoundSceneState::OUT_GAME);
    Instantiate("files/Workspace");
    co_return;
}

}  // namespace fg
