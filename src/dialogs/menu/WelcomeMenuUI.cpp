/*
 * Wires the buttons of the main menu to scenes, dialogs and pages of the store. The buttons for
 * places go through Bind(): a login check, then the panels leave, then the action runs. Those of
 * the bar act at once and leave the panels where they are. The place buttons share panels_, so it
 * is made before they are bound. A notice about the account runs RefreshVisibility() again,
 * because two buttons of the bar depend on the login.
 */
#include "core/BackendSettings.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "dialogs/account/AccountDialog.h"
#include "dialogs/account/LoginPromptDialog.h"
#include "dialogs/help/OkDialog.h"
#include "dialogs/market/MapBrowserDialog.h"
#include "dialogs/settings/SettingsDialog.h"
#include "engine/objects/ComponentType.h"
#include "services/ChannelManager.h"
#include "ui/help/WikiDialog.h"
#include "ui/scene/FakeTransitionFacade.h"
#include "ui/scene/SceneSwitcher.h"
#include "ui/screen/ScreenTweens.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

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
        Bind("Btn_StartGame", [] {
            // The inner action uses nothing of this menu, so its callback needs no owner.
            FakeTransitionFacade::Play(Callback<>::Unowned(
                [] { SceneSwitcher::Get().GoToSingleGameMap(EnterMode::OFFICIAL_MAP_DEFENCE, false); }));
        });
        Bind("Btn_LAN", [] { SceneSwitcher::Get().GoToLanLobby(); });
        Bind("Btn_EGM", [] { SceneSwitcher::Get().GoToWorkspace(); });
        NodeAt(GetNode(), kPlaces + "Btn_Workshop").SetActive(BackendSettings::Get().HasMarket());
        // This opens a dialog instead of switching the scene, so it is handed PlayShow to bring
        // back the panels that Bind() has hidden.
        Bind("Btn_Workshop",
             [this] { StartRoutine(this, MapBrowserDialog::Open({panels_.get(), &MainMenuPanelTween::PlayShow})); });
    }

    /// The panels leave first.
    template <class Action>
    void Bind(const std::string& button, Action action) {
        ButtonAt(GetNode(), kPlaces + button).AddListener(this, [this, action] {
            if (CheckLogin()) panels_->PlayHide({this, action});
        });
    }

    // Without a login the click ends at the prompt. Its action isn't kept for later, so the player
    // has to click again after logging in.
    static bool CheckLogin() {
        const bool isLoggedIn = ChannelManager::Get().Adapter().IsLoggedIn();
        if (!isLoggedIn) LoginPromptDialog::Show();
        return isLoggedIn;
    }

    void BindBar() {
        const auto bind = [this](const char* button, auto action) {
            ButtonAt(GetNode(), kBar + button).AddListener(this, action);
        };
        bind("Btn_Account", [] {
            if (CheckLogin()) AccountDialog::Show();
        });
        bind("Btn_Setting", [] { SettingsDialog::Show(); });
        bind("Btn_Announcement", [] { OkDialog::Show(); });
        bind("Btn_Contact", [] { ShowWebPage(WebPage::Contact); });
        bind("Btn_Share", [] { ChannelManager::Get().Adapter().ShowGamePage(); });
        bind("Btn_QQ", [] { ChannelManager::Get().Adapter().JoinPlayerGroup(); });
        FarrowgateFacade::NOTIFY().AddListener(Notices::kAccountChanged, this, &WelcomeMenuUI::RefreshVisibility);
        // The notice tells only of later changes, so the first state has to be set here.
        RefreshVisibility();
    }

    void RefreshVisibility() {
        const IChannelAdapter& store = ChannelManager::Get().Adapter();
        for (const char* button : {"Btn_Share", "Btn_QQ"}) {
            NodeAt(GetNode(), kBar + button).SetActive(store.IsLoggedIn() && store.IsAuxReady());
        }
    }

    inline static const std::string kPlaces = "Group_Right/Wrap/", kBar = "Group_Bottom/Safe/Wrap/";

    std::unique_ptr<MainMenuPanelTween> panels_;
};
REGISTER_COMPONENT(WelcomeMenuUI);

}  // namespace fg
