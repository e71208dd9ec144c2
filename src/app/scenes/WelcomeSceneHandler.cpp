#include "app/scenes/WelcomeSceneHandler.h"

#include "core/GameSoundManager.h"
#include "engine/objects/Templates.h"

namespace fg {

Routine<> WelcomeSceneHandler::InitScene(SceneEnterArgs) {
    GameSoundManager::Get().SetMusicState(SoundSceneState::OUT_GAME);
    Instantiate("start/MainMenu");
    co_return;
}

}  // namespace fg
