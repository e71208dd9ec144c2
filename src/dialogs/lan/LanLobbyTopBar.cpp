/*
 * Connects the lobby's buttons to hosting, joining, going back and renaming. OnStart builds one
 * tween for the panels and lends it to both the host panel and the join flow, so either can hide
 * the buttons and show them again. The name lives in AccountStore: AskForName writes it there, and
 * ShowName reads it back for the label.
 */
#include "dialogs/lan/LanHostList.h"
#include "dialogs/lan/LanLobbyHostPanel.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "services/AccountStore.h"
#include "ui/popups/TextInputDialog.h"
#include "ui/scene/SceneSwitcher.h"
#include "ui/screen/ScreenTweens.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// The lobby, where players open a game for their friends or look for one, under a name that they can set here.
class LanLobbyTopBar final : public Component {
  public:
    void OnStart() override {
        // Must come first, since the next two keep a reference to the tween.
        panels_.emplace(GetNode());
        host_.emplace(*panels_);
        hosts_.emplace(*panels_);
        // The listener targets the object inside the optional, so that object must stay in place
        // while the button can call it.
        ButtonAt(GetNode(), "Group_Btn/Group_Create/Btn").AddListener(&*host_, &LanLobbyHostPanel::OnCreateClicked);
        ButtonAt(GetNode(), "Group_Btn/Group_Join/Btn").AddListener(&*hosts_, &LanHostList::OnJoinClicked);
        ButtonAt(GetNode(), "Safe/Group_Top/Btn_Back").AddListener(this, [this] {
            panels_->PlayHide({this, [] { SceneSwitcher::Get().GoToWelcome(); }});
        });
        ButtonAt(GetNode(), "Safe/Group_Top/Btn_Name").AddListener(this, &LanLobbyTopBar::AskForName);
        ShowName();
    }

  private:
    void AskForName() {
        TextInputDialog::Show("Account/EnterName",
                              {this,
                               [this](const std::string& name) {
                                   AccountStore::Get().SetNickName(name);
                                   ShowName();
                               }},
                              AccountStore::Get().NickName());
    }

    void ShowName() {
        const std::string& name = AccountStore::Get().NickName();
        Widget<Text>(GetNode(), "Safe/Group_Top/Btn_Name/Label")
            .SetText(name.empty() ? Texts::Get().Find("Lan/SetName") : name);
    }

    // Declared before its two users, so that it is destroyed after them: members go in reverse
    // order.
    std::optional<PanelShowHideTween> panels_;
    std::optional<LanLobbyHostPanel> host_;
    std::optional<LanHostList> hosts_;
};
REGISTER_COMPONENT(LanLobbyTopBar);

}  // namespace fg
