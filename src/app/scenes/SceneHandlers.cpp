#include "app/scenes/SceneHandlers.h"

#include "app/scenes/GamePlaySceneHandler.h"
#include "app/scenes/LanLobbySceneHandler.h"
#include "app/scenes/LanRoomSceneHandler.h"
#include "app/scenes/LoadingErrorSceneHandler.h"
#include "app/scenes/SingleMapSceneHandler.h"
#include "app/scenes/WelcomeSceneHandler.h"
#include "app/scenes/WorkspaceSceneHandler.h"
#include "app/scenes/WorldEditorSceneHandler.h"

namespace fg {

std::unique_ptr<ISceneHandler> MakeSceneHandler(SceneId scene) {
    switch (scene) {
        case SceneId::WELCOME:
            return std::make_unique<WelcomeSceneHandler>();
        case SceneId::EGM_WORKSPACE:
            return std::make_unique<WorkspaceSceneHandler>();
        case SceneId::LAN_GAME_LOBBY:
            return std::make_unique<LanLobbySceneHandler>();
        case SceneId::LAN_GAME_ROOM:
            return std::make_unique<LanRoomSceneHandler>();
        case SceneId::EGM_EDIT:
            return std::make_unique<WorldEditorSceneHandler>();
        case SceneId::RUNTIME:
            return std::make_unique<GamePlaySceneHandler>();
        case SceneId::SINGLE_GAME_MAP:
            return std::make_unique<SingleMapSceneHandler>();
        case SceneId::LOADING_ERROR:
            return std::make_unique<LoadingErrorSceneHandler>();
        default:
            return nullptr;
    }
}

}  // namespace fg
