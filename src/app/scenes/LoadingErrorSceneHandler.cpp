#include "app/scenes/LoadingErrorSceneHandler.h"

#include "core/GameSoundManager.h"
#include "ui/framework/popups/ErrorMessageDialog.h"

namespace fg {

Routine<> LoadingErrorSceneHandler::InitScene(SceneEnterArgs args) {
    GameSoundManager::Get().SetMusicState(SoundSceneState::NONE);
    ErrorMessageDialog::Show(args.errorText);
    co_return;
}

}  // namespace fg
