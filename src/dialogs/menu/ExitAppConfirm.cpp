#include "engine/app/Engine.h"
#include "engine/objects/ComponentType.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// On a button that ends the program, once the player has said that this was meant.
class ExitAppConfirm final : public Component {
  public:
    void OnStart() override { ButtonAt(GetNode(), "").AddListener(this, &ExitAppConfirm::Ask); }

  private:
    void Ask() {
        ConfirmDialog::ShowLocalized("Manual/ConfirmExitApp", {this, [] { Engine::Get().RequestQuit(); }});
    }
};
REGISTER_COMPONENT(ExitAppConfirm);

}  // namespace fg
