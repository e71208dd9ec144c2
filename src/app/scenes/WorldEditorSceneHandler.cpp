#include "app/scenes/WorldEditorSceneHandler.h"

#include "app/scenes/GameSceneLoader.h"
#include "core/FGEnumKeyHolder.h"
#include "core/GameFacade.h"
#include "core/GameSoundManager.h"
#include "engine/objects/Templates.h"

namespace fg {

Routine<> WorldEditorSceneHandler::InitScene(SceneEnterArgs) {
    co_await GameSceneLoader::Load("Error_34578");
    GameFacade::Create<FGEnumKeyHolder>();
    GameSoundManager::Get().SetMusicState(SoundSceneState::NONE);
    Instantiate("play/EditorTopBar");
}

}  // namespace fg
