#include "core/BackendSettings.h"
#include "dialogs/files/MapPicture.h"
#include "dialogs/files/SaveProjectDialog.h"
#include "dialogs/market/ModUploadDialog.h"
#include "engine/frame/Delays.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "services/FirstTimeFlags.h"
#include "ui/popups/MessageDialog.h"
#include "ui/scene/SceneSwitcher.h"
#include "ui/screen/ScreenTweens.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// Where players come to build maps: to all of theirs, straight to the one they built on last, or to publish one.
class WorkspaceScreen final : public Component {
  public:
    void OnStart() override {
        panels_ = std::make_unique<PanelShowHideTween>(GetNode());
        Bind("Safe/Group_Top/Btn_Back", [] { SceneSwitcher::Get().GoToWelcome(); });
        Bind("Group_Btn/Group_EGM/Btn", [this] { OpenMaps(); });
        ButtonAt(GetNode(), "Group_Btn/Group_Last/Btn").AddListener(this, [this] {
            const auto build = [this] { panels_->PlayHide({this, [this] { Build(lastBuilt_); }}); };
            SaveProjectDialog::AskToBuild(*lastBuilt_, {this, build});
        });
        NodeAt(GetNode(), "Group_Btn/Group_Mod").SetActive(BackendSettings::Get().CanPublish());
        Bind("Group_Btn/Group_Mod/Btn",
             [this] { StartRoutine(this, ModUploadDialog::Open({panels_.get(), &PanelShowHideTween::PlayShow})); });
        ShowLastBuilt();
        if (!HasChoice()) return OpenMaps();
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

    /// With nothing but the list of maps to go to, it stands for the whole screen.
    bool HasChoice() const { return lastBuilt_ || BackendSettings::Get().CanPublish(); }

    /// The list explains itself while it is empty.
    void OpenMaps() {
        FirstTimeFlags::MarkDone(Introduction::Workspace);
        NodeAt(GetNode(), "Group_Btn/Group_EGM").SetActive(HasChoice());
        SaveProjectDialog::Show({this, &WorkspaceScreen::Build});
    }

    void Build(std::shared_ptr<const MapProjectRecord> map) {
        if (map) return SceneSwitcher::Get().GoToWorldEditor({.mapProject = std::move(map)});
        ShowLastBuilt();
        if (!HasChoice()) return SceneSwitcher::Get().GoToWelcome();
        panels_->PlayShow();
    }

    void ShowLastBuilt() {
        lastBuilt_ = VirtualFolderListing::LastBuiltProject();
        Node& card = NodeAt(GetNode(), "Group_Btn/Group_Last");
        card.SetActive(lastBuilt_ != nullptr);
        if (!lastBuilt_) return;
        Widget<Text>(card, "Btn/Label").SetText(lastBuilt_->DisplayName());
        const SpritePtr picture = ReadMapPicture(*lastBuilt_);
        NodeAt(card, "Btn/Picture").SetActive(picture != nullptr);
        NodeAt(card, "Btn/Icon").SetActive(!picture);
        Widget<Picture>(card, "Btn/Picture").SetSprite(picture);
    }

    void Explain() {
        FirstTimeFlags::MarkDone(Introduction::Workspace);
        MessageDialog::ShowLocalized("Maps/Guide");
    }

    std::unique_ptr<PanelShowHideTween> panels_;
    std::shared_ptr<const MapProjectRecord> lastBuilt_;
};
REGISTER_COMPONENT(WorkspaceScreen);

}  // namespace fg
