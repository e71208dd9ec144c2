#include <limits>

#include "data/meta/MetaI18N.h"
#include "dialogs/game/GameMenuDialog.h"
#include "engine/frame/Clock.h"
#include "engine/input/Actions.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "play/session/TalkBarSpawner.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/IconSpriteResolver.h"
#include "ui/widget/TextCheckClient.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// Types what somebody says, letter by letter.
class TalkBar final : public Component {
  public:
    void OnStart() override {
        slide_ = NodeAt(GetNode(), "BarRoot").Get<TweenEffect_MoveShowHide>();
        slide_->Initialize();
        text_ = &Widget<Text>(GetNode(), "BarRoot/MsgTF");
        ButtonAt(GetNode(), "TouchBlock/Finger").AddListener(this, &TalkBar::OnTap);
        keys_.Find("Talk", "Back")->onStarted.Add(this, [this](Vec2) { OnBack(); });
        TalkBarSpawner::Current()->onChanged.Add(this, &TalkBar::OnTalk);
        Texts::Get().onLanguageChanged.Add(this, &TalkBar::GoOnTalking);
        GoOnTalking();
    }

    void OnUpdate() override {
        if (IsTyped()) return;
        shown_ += Clock::Get().RealDelta() / secondsPerLetter_;
        text_->SetVisibleCharacters(IsTyped() ? -1 : static_cast<int>(shown_));
        if (IsTyped()) ShowWhoGoesOn(true);
    }

  private:
    static constexpr float kSlow = 0.05f, kFast = 0.01f, kAtOnce = 1e-6f;  // seconds for a letter

    bool IsTyped() const { return shown_ >= static_cast<float>(length_); }

    void GoOnTalking() {
        if (TalkBarSpawner::Current()->IsTalking()) OnTalk();
    }
    void OnTalk() {
        const bool isTalking = TalkBarSpawner::Current()->IsTalking();
        NodeAt(GetNode(), "TouchBlock").SetActive(isTalking);
        if (!isTalking) return slide_->Hide();
        const Proto_CMD_SaveData_Talk talk = TalkBarSpawner::Current()->Talk();
        Widget<Picture>(GetNode(), "BarRoot/IconRoot/Icon")
            .SetSprite(IconSpriteResolver::GetPortraitIcon(talk.iconmetaid()));
        slide_->Show();
        if (talk.isi18n()) return Say(MetaI18N::Translate(talk.name()), MetaI18N::Translate(talk.msg()));
        Say("", "");
        length_ = std::numeric_limits<int>::max();  // no tap ends what can't be read yet
        check_.Check(talk.name() + '\n' + talk.msg(), {this, &TalkBar::OnChecked}, false);
    }
    void OnChecked(bool, const std::string& all) {
        const size_t end = std::min(all.find('\n'), all.size() - 1);
        Say(all.substr(0, end), all.substr(end + 1));
    }
    void Say(const std::string& speaker, const std::string& text) {
        Widget<Text>(GetNode(), "BarRoot/NameTF").SetText(speaker);
        text_->SetText(text);
        text_->SetVisibleCharacters(0);
        ShowWhoGoesOn(false);
        length_ = std::max(text_->CharacterCount(), 1);  // a silent line ends with a tap, too
        shown_ = 0;
        secondsPerLetter_ = kSlow;
    }
    void ShowWhoGoesOn(bool isRead) {
        const bool decides = Net::Get().IsServer();
        NodeAt(GetNode(), "BarRoot/GoOn").SetActive(isRead && decides);
        NodeAt(GetNode(), "BarRoot/Waits").SetActive(isRead && !decides);
    }

    void OnTap() {
        if (!IsTyped()) {
            secondsPerLetter_ = secondsPerLetter_ == kSlow ? kFast : kAtOnce;
        } else if (Net::Get().IsServer()) {
            TalkBarSpawner::Current()->Dismiss();
        }
    }

    /// Opens the menu, whose button is out of the way: strangers' maps may talk without end. There may be no game any
    /// more, for the same key also closes the message that the host has left.
    void OnBack() {
        const TalkBarSpawner* talks = TalkBarSpawner::Current();
        if (talks && talks->IsTalking() && !FGDialogManager::Get().IsSceneCovered()) GameMenuDialog::Show();
    }

    TweenEffect_MoveShowHide* slide_ = nullptr;
    Text* text_ = nullptr;
    ActionMaps keys_{"Talk\n    Back\n        Key Escape\n", "TalkBar"};
    TextCheckClient check_;  ///< of what a stranger has written
    int length_ = 0;
    float shown_ = 0;  // letters
    float secondsPerLetter_ = kSlow;
};
REGISTER_COMPONENT(TalkBar);

}  // namespace fg
