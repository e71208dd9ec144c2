#include "app/flow/SceneSwitcher.h"
#include "engine/objects/ComponentType.h"
#include "ui/framework/dialog/ConfirmDialog.h"
#include "ui/framework/widget/FGButton.h"
#include "ui/framework/widget/Widgets.h"

namespace fg {

/// The way out of a game.
class PlayTopBar final : public Component {
  public:
    void OnStart() override {
        ButtonAt(GetNode(), "Safe/Btn_Leave").AddListener(this, [this] {
            ConfirmDialog::ShowLocalized("Manual/ConfirmLeaveGame",
                                         {this, [] { SceneSwitcher::Get().ReturnToEntryScene(); }});
        });
    }
};
REGISTER_COMPONENT(PlayTopBar);

}  // namespace fg
