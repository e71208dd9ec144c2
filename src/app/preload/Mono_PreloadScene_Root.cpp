#include "app/preload/BuiltInContentInstaller.h"
#include "core/GameSoundManager.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Templates.h"
#include "ui/popups/MessageDialog.h"
#include "ui/scene/PreloadBackground.h"

namespace fg {

/// The first thing that happens when a player starts the game.
class Mono_PreloadScene_Root final : public Component {
  public:
    void OnStart() override {
        PreloadBackground::ShowAtFirst();
        GameSoundManager::Get().SetMusicState(SoundSceneState::OUT_GAME);
        StartRoutine(this, Prepare());
    }

  private:
    static Routine<> Prepare() {
        const bool areMapsThere = co_await BuiltInContentInstaller::Run();
        Instantiate("start/Consent");
        if (!areMapsThere) MessageDialog::ShowLocalized("Start/MapsMissing");
    }
};
REGISTER_COMPONENT(Mono_PreloadScene_Root);

}  // namespace fg
