#include "app/scenes/WorldEditorSceneHandler.h"

#include "app/scenes/GameSceneLoader.h"
#include "core/FGEnumKeyHolder.h"
#include "core/GameSoundManager.h"
#include "core/scene/GameFacade.h"
#include "editor/files/EditedMap.h"
#include "engine/objects/Templates.h"

namespace fg {

Routine<> WorldEditorSceneHandler::InitScene(SceneEnterArgs) {
    GameFacade::Create<FGEnumKeyHolder>();
    co_await GameSceneLoader::Load("Error_34578");
    GameSoundManager::Get().SetMusicState(SoundSceneState::NONE);
    Instantiate("editor/TopBar");
    co_await NextFrame();
    // So that the map can be played as it is now, whatever happens next.
    EditedMap::Save(false);
}

}  // namespace fg
