#include "app/flow/SceneSwitcher.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "ui/dialogs/saves/RenameableListDialog.h"
#include "ui/dialogs/settings/SettingsDialog.h"
#include "ui/framework/dialog/ConfirmDialog.h"
#include "ui/framework/widget/FGButton.h"
#include "ui/framework/widget/Widgets.h"

namespace fg {

/// What a player can always reach in a game: the settings, the saves and the way out.
class PlayTopBar final : public Component {
  public:
    void OnStart() override {
        ButtonAt(GetNode(), "Safe/Btn_Setting").AddListener(this, [] { SettingsDialog::Show(); });
        // A guest's game belongs to its host.
        NodeAt(GetNode(), "Safe/Btn_Save").SetActive(Net::Get().IsServer());
        ButtonAt(GetNode(), "Safe/Btn_Save").AddListener(this, [] { RenameableListDialog::Show(); });
        ButtonAt(GetNode(), "Safe/Btn_Leave").AddListener(this, [this] {
            ConfirmDialog::ShowLocalized("Manual/ConfirmLeaveGame",
                                         {this, [] { SceneSwitcher::Get().ReturnToEntryScene(); }});
        });
    }
};
REGISTER_COMPONENT(PlayTopBar);

}  // namespace fg
