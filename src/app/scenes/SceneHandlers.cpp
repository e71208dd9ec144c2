#include "app/scenes/SceneHandlers.h"

#include "app/scenes/LanLobbySceneHandler.h"
#include "app/scenes/LoadingErrorSceneHandler.h"
#include "app/scenes/WelcomeSceneHandler.h"
#include "app/scenes/WorkspaceSceneHandler.h"

namespace fg {

std::unique_ptr<ISceneHandler> MakeSceneHandler(SceneId scene) {
    switch (scene) {
        case SceneId::WELCOME:
            return std::make_unique<WelcomeSceneHandler>();
        case SceneId::EGM_WORKSPACE:
            return std::make_unique<WorkspaceSceneHandler>();
        case SceneId::LAN_GAME_LOBBY:
            return std::make_unique<LanLobbySceneHandler>();
        case SceneId::LOADING_ERROR:
            return std::make_unique<LoadingErrorSceneHandler>();
        default:
            return nullptr;
    }
}

}  // namespace fg
