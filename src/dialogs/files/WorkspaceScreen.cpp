/*
 * Drives the screen from which players open a map to build on or publish one. The buttons go
 * through Bind, which hides the panels first and hands the action to PlayHide. An action that
 * doesn't leave the scene has to see that the panels come back: Build shows them itself, and the
 * upload dialog is given PlayShow for it.
 */
#include "core/BackendSettings.h"
#include "dialogs/files/SaveProjectDialog.h"
#include "dialogs/market/ModUploadDialog.h"
#include "engine/frame/Delays.h"
#include "engine/objects/ComponentType.h"
#include "services/FirstTimeFlags.h"
#include "ui/popups/MessageDialog.h"
#include "ui/scene/SceneSwitcher.h"
#include "ui/screen/ScreenTweens.h"
#include "ui/widget/FGButton.h"

namespace fg {

/// Where players come to build maps and to publish them.
class WorkspaceScreen final : public Component {
  public:
    void OnStart() override {
        panels_ = std::make_unique<PanelShowHideTween>(GetNode());
        Bind("Safe/Group_Top/Btn_Back", [] { SceneSwitcher::Get().GoToWelcome(); });
        Bind("Group_Btn/Group_EGM/Btn", [this] { SaveProjectDialog::Show({this, &WorkspaceScreen::Build}); });
        NodeAt(GetNode(), "Group_Btn/Group_Mod").SetActive(BackendSettings::Get().CanPublish());
        Bind("Group_Btn/Group_Mod/Btn",
             [this] { StartRoutine(this, ModUploadDialog::Open({panels_.get(), &PanelShowHideTween::PlayShow})); });
        // The flag is set in Explain and not here, so the guide counts as seen only once it is
        // shown.
        if (FirstTimeFlags::IsFirstTime(Introduction::Workspace))
            Delays::Get().Call(kGuideDelay, this, &WorkspaceScreen::Explain);
    }

  private:
    static constexpr float kGuideDelay = 1.3f;

    /// The panels leave first.
    template <class Action>
    void Bind(const std::string& path, Action action) {
        ButtonAt(GetNode(), path).AddListener(this, [this, action] { panels_->PlayHide({this, action}); });
    }

    void Build(std::shared_ptr<const MapProjectRecord> map) {
        // Null means that the player closed the dialog without a map; the panels that Bind hid
        // then return.
        map ? SceneSwitcher::Get().GoToWorldEditor({.mapProject = std::move(map)}) : panels_->PlayShow();
    }

    void Explain() {
        FirstTimeFlags::MarkDone(Introduction::Workspace);
        MessageDialog::ShowLocalized("Maps/Guide");
    }

    std::unique_ptr<PanelShowHideTween> panels_;
};
REGISTER_COMPONENT(WorkspaceScreen);

}  // namespace fg
