#include "app/scenes/LoadingErrorSceneHandler.h"

#include "core/GameSoundManager.h"
#include "services/FileTroubles.h"
#include "ui/popups/ErrorMessageDialog.h"

namespace fg {

Routine<> LoadingErrorSceneHandler::InitScene(SceneEnterArgs args) {
    GameSoundManager::Get().SetMusicState(SoundSceneState::NONE);
    const std::string troubles = FileTroubles::TakeReport();
    ErrorMessageDialog::Show(troubles.empty() ? args.errorText : troubles + "\n" + args.errorText);
    co_return;
}

}  // namespace fg
