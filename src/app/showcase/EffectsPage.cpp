#include "app/showcase/Effects.h"
#include "app/showcase/ShowcasePage.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Scenes.h"

namespace fg {

/// Shows what is in assets/templates/effects/ on the node "Home/Yard".
class EffectsPage final : public Component {
  public:
    void OnStart() override {
        ListAssets(*this, "templates/effects", "*.txt", [](const std::string& name) {
            ShowEffect("effects/" + name, Scenes::Get().Find("Home/Yard")->Position());
        });
    }
};
REGISTER_COMPONENT(EffectsPage);

}  // namespace fg
