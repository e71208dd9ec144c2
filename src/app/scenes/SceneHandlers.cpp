#include "app/scenes/SceneHandlers.h"

#include "app/scenes/LoadingErrorSceneHandler.h"
#include "app/scenes/WelcomeSceneHandler.h"

namespace fg {

std::unique_ptr<ISceneHandler> MakeSceneHandler(SceneId scene) {
    switch (scene) {
        case SceneId::WELCOME:
            return std::make_unique<WelcomeSceneHandler>();
        case SceneId::LOADING_ERROR:
            return std::make_unique<LoadingErrorSceneHandler>();
        default:
            return nullptr;
    }
}

}  // namespace fg
