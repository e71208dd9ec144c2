#include "app/flow/FakeTransitionFacade.h"
#include "app/flow/SceneSwitcher.h"
#include "core/events/FarrowgateFacade.h"
#include "engine/app/Engine.h"
#include "engine/objects/ComponentType.h"
#include "services/ChannelManager.h"
#include "ui/dialogs/popups/InfoWindow.h"
#include "ui/dialogs/popups/SettingsDialog.h"
#include "ui/framework/dialog/ConfirmDialog.h"
#include "ui/framework/screen/ScreenTweens.h"
#include "ui/framework/widget/FGButton.h"
#include "ui/framework/widget/Widgets.h"

namespace fg {
/// The main menu: where one can go, and small things at the lower edge.
class WelcomeMenuUI final : public Component {
  public:
    void OnStart() override {
        panels_ = std::make_unique<MainMenuPanelTween>(GetNode());
        BindPlaces();
        BindBar();
    }

  private:
    void BindPlaces() {
        Bind("Group_Right/Wrap/Btn_StartGame", [] {
            FakeTransitionFacade::Play(Callback<>::Unowned(
                [] { SceneSwitcher::Get().GoToSingleGameMap(EnterMode::OFFICIAL_MAP_DEFENCE, false); }));
        });
        Bind("Group_Right/Wrap/Btn_LAN", [] { SceneSwitcher::Get().GoToLanLobby(); });
        Bind("Group_Right/Wrap/Btn_EGM", [] { SceneSwitcher::Get().GoToWorkspace(); });
    }

    /// The panels leave first, then the menu itself.
    template <class Action>
    void Bind(const std::string& path, Action action) {
        ButtonAt(GetNode(), path).AddListener(this, [this, action] {
            if (isLeaving_) return;
            isLeaving_ = true;
            panels_->PlayHide({this, action});
        });
    }

    void BindBar() {
        const std::string bar = "Group_Bottom/Safe/Wrap/";
        ButtonAt(GetNode(), bar + "Btn_Setting").AddListener(this, [] { SettingsDialog::Show(); });
        ButtonAt(GetNode(), bar + "Btn_Announcement").AddListener(this, [] { InfoWindow::Show("Menu/News"); });
        ButtonAt(GetNode(), bar + "Btn_Exit").AddListener(this, &WelcomeMenuUI::AskToLeave);
        ButtonAt(GetNode(), bar + "Btn_Share").AddListener(this, [] {
            ChannelManager::Get().Adapter().ShowGamePage();
        });
        ButtonAt(GetNode(), bar + "Btn_QQ").AddListener(this, [] {
            ChannelManager::Get().Adapter().JoinPlayerGroup();
        });
        FarrowgateFacade::NOTIFY().AddListener("BB_3", this, &WelcomeMenuUI::RefreshVisibility);
        RefreshVisibility();
    }

    void RefreshVisibility() {
        const IChannelAdapter& store = ChannelManager::Get().Adapter();
        for (const char* button : {"Btn_Share", "Btn_QQ"}) {
            NodeAt(GetNode(), std::string("Group_Bottom/Safe/Wrap/") + button)
                .SetActive(store.IsLoggedIn() && store.IsAuxReady());
        }
    }

    void AskToLeave() {
        ConfirmDialog::ShowLocalized("Manual/ConfirmExitApp", {this, [] { Engine::Get().RequestQuit(); }});
    }

    std::unique_ptr<MainMenuPanelTween> panels_;
    bool isLeaving_ = false;
};
REGISTER_COMPONENT(WelcomeMenuUI);

}  // namespace fg
