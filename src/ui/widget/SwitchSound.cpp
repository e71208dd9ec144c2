#include "engine/ui/widget/Toggle.h"
#include "ui/widget/FGButton.h"

namespace fg {

/// Clicks like a button when the switch on its node is tapped.
class SwitchSound final : public Component {
  public:
    void OnCreate() override {
        GetNode().Get<Toggle>()->onTapped.Add(this, [] { PlayClickSound(kDefaultClickSound); });
    }
};
REGISTER_COMPONENT(SwitchSound);

}  // namespace fg
