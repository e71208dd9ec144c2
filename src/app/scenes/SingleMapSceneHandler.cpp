#include "app/scenes/SingleMapSceneHandler.h"

#include "core/GameSoundManager.h"
#include "core/scene/GameFacade.h"
#include "engine/objects/Templates.h"
#include "services/DescFileIndex.h"

namespace fg {

Routine<> SingleMapSceneHandler::InitScene(SceneEnterArgs) {
    GameFacade::Create<DescFileIndex>(SceneId::SINGLE_GAME_MAP);
    GameSoundManager::Get().SetMusicState(SoundSceneState::OUT_GAME);
    Instantiate("start/LevelList");
    co_return;
}

}  // namespace fg
