#include "app/scenes/WorldEditorSceneHandler.h"

#include "app/scenes/GameSceneLoader.h"
#include "core/FGEnumKeyHolder.h"
#include "core/GameSoundManager.h"
#include "core/scene/GameFacade.h"
#include "editor/files/EditedMap.h"
#include "engine/objects/Templates.h"
#include "world/objects/OSOServices.h"

namespace fg {

Routine<> WorldEditorSceneHandler::InitScene(SceneEnterArgs) {
    GameFacade::Create<FGEnumKeyHolder>();
    co_await GameSceneLoader::Load("Error_34578");
    auto& objects = *GameFacade::Find<OSOServices>();
    co_await objects.LoadSaved();
    GameSoundManager::Get().SetMusicState(SoundSceneState::NONE);
    Instantiate("editor/TopBar");
    objects.hosts.BroadcastGameStarted();
    co_await NextFrame();
    // So that the map can be played as it is now, whatever happens next.
    EditedMap::Save(false);
}

}  // namespace fg
