#include "app/showcase/ShowcasePage.h"
#include "engine/objects/ComponentType.h"
#include "engine/sound/SoundSource.h"
#include "engine/sound/Sounds.h"

namespace fg {

/// Plays what is in assets/sounds/: the music first, then the effects.
class SoundsPage final : public Component {
  public:
    void OnStart() override {
        auto play = [this](const std::string& name) { source_.Play(Sounds::Get().Load(name)); };
        ListAssets(*this, "sounds", "*.score", play);
        ListAssets(*this, "sounds", "*.sound", play);
    }
    void OnDisable() override { source_.Stop(); }

  private:
    SoundSource source_;
};
REGISTER_COMPONENT(SoundsPage);

}  // namespace fg
