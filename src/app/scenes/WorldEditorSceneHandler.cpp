#include "app/scenes/WorldEditorSceneHandler.h"

#include "app/scenes/GameSceneLoader.h"
#include "core/FGEnumKeyHolder.h"
#include "core/GameSoundManager.h"
#include "core/scene/GameFacade.h"
#include "engine/objects/Templates.h"

namespace fg {

Routine<> WorldEditorSceneHandler::InitScene(SceneEnterArgs) {
    co_await GameSceneLoader::Load("Error_34578");
    GameFacade::Create<FGEnumKeyHolder>();
    GameSoundManager::Get().SetMusicState(SoundSceneState::NONE);
    Instantiate("play/EditorTopBar");
}

}  // namespace fg
