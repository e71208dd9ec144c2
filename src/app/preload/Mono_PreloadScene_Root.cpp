#include "app/flow/PreloadBackground.h"
#include "core/GameSoundManager.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Templates.h"

namespace fg {

/// The first thing that happens when a player starts the game.
class Mono_PreloadScene_Root final : public Component {
  public:
    void OnStart() override {
        PreloadBackground::Show(false);
        GameSoundManager::Get().SetMusicState(SoundSceneState::OUT_GAME);
        Instantiate("start/Consent");
    }
};
REGISTER_COMPONENT(Mono_PreloadScene_Root);

}  // namespace fg
