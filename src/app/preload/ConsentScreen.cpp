#include "engine/files/Entries.h"
#include "engine/ui/UiTweens.h"
#include "engine/ui/text/Text.h"
#include "services/AccountStore.h"
#include "ui/popups/InfoWindow.h"
#include "ui/popups/MessageDialog.h"
#include "ui/popups/OkCancelDialog.h"
#include "ui/scene/SceneSwitcher.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// The door to the game: the player agrees to its terms once, and taps anywhere.
class ConsentScreen final : public Component {
  public:
    void OnStart() override {
        isAgreed_ = AccountStore::Get().HasAgreed();
        RefreshCheckMark();
        ButtonAt(GetNode(), "ScreenTouch").AddListener(this, &ConsentScreen::OnScreenTap);
        ButtonAt(GetNode(), kAgree + "/CheckBox").AddListener(this, &ConsentScreen::OnCheckBoxTap);
        ButtonAt(GetNode(), kAgree).AddListener(this, &ConsentScreen::OnCheckBoxTap);
        ButtonAt(GetNode(), kAgree + "/Btn_Terms").AddListener(this, [] { InfoWindow::Show("Policy/Terms"); });
        ButtonAt(GetNode(), kAgree + "/Btn_Privacy").AddListener(this, [] { InfoWindow::Show("Policy/Privacy"); });
        ButtonAt(GetNode(), "Group_Bottom/Safe/Parents/Btn_Parents").AddListener(this, [] {
            InfoWindow::Show("Policy/Parents");
        });
        Fade(Widget<Text>(GetNode(), kTapToEnter), kFaintest, 1).InRealTime().Repeat(Tween::kEndless, true);
        if (!Entries().GetBool(kAskedKey)) AskFirst();
    }

  private:
    static constexpr float kFaintest = 0.2f;
    static constexpr const char* kAskedKey = "IsAlreadyAsk";
    inline static const std::string kAgree = "Group_Bottom/Safe/Static/Agree";
    static constexpr const char* kTapToEnter = "Group_Bottom/Safe/Static/TF_TapEnter";

    /// One thing after the other.
    void AskFirst() {
        Node& others = NodeAt(GetNode(), "Group_Bottom");
        others.SetActive(false);
        OkCancelDialog::Show({this, [&others] {
                                  Entries().SetBool(kAskedKey, true);
                                  others.SetActive(true);
                              }});
    }

    void RefreshCheckMark() {
        NodeAt(GetNode(), kAgree + "/CheckBox/Check").SetActive(isAgreed_);
        Widget<Text>(GetNode(), kTapToEnter).SetKey(isAgreed_ ? "Consent/TapToEnter" : "Consent/AgreeToEnter");
    }

    void OnCheckBoxTap() {
        isAgreed_ = !isAgreed_;
        RefreshCheckMark();
    }

    void OnScreenTap() {
        if (!isAgreed_) return MessageDialog::ShowLocalized("Consent/TickFirst");
        AccountStore::Get().Agree();
        SceneSwitcher::Get().GoToWelcome();
    }

    bool isAgreed_ = false;
};
REGISTER_COMPONENT(ConsentScreen);

}  // namespace fg
