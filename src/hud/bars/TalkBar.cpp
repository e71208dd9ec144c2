#include <algorithm>

#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "dialogs/game/GameMenuDialog.h"
#include "engine/frame/Clock.h"
#include "engine/input/Actions.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Picture.h"
#include "engine/ui/layout/UiRect.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "input/GameInputService.h"
#include "play/session/TalkBarSpawner.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/scene/SceneFlowState.h"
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
        if (state_ != State::Types) return;
        shown_ += Clock::Get().RealDelta() / secondsPerLetter_;
        const auto length = static_cast<float>(text_->CharacterCount());
        text_->SetVisibleCharacters(shown_ < length ? static_cast<int>(shown_) : -1);
        if (shown_ < length) return;
        unread_ -= Clock::Get().RealDelta();
        if (unread_ <= 0) SetState(State::IsRead);
    }

  private:
    enum class State { Waits, Types, IsRead };

    static constexpr float kSlow = 0.05f, kFast = 0.01f, kAtOnce = 1e-6f;  // seconds for a letter
    static constexpr float kLastWord = 0.3f;  // seconds for reading it: whoever taps for speed taps once too often

    /// Not when the host has gone, while a text is still being checked.
    static bool IsSomebodyTalking() {
        const TalkBarSpawner* talks = TalkBarSpawner::Current();
        return talks && talks->IsTalking();
    }
    void GoOnTalking() {
        if (IsSomebodyTalking()) OnTalk();
    }
    void OnTalk() {
        const bool isShown = SceneFlowState::Get().notifyFlags.isTalkBarShown;
        NodeAt(GetNode(), "TouchBlock").SetActive(isShown);
        SetState(State::Waits);
        if (!isShown) return slide_->Hide();
        if (!IsSomebodyTalking()) return;
        const Proto_CMD_SaveData_Talk talk = TalkBarSpawner::Current()->Talk();
        if (talk.isi18n()) return Say(MetaI18N::Translate(talk.name()), MetaI18N::Translate(talk.msg()));
        check_.Check(talk.name() + '\n' + talk.msg(), {this, &TalkBar::OnChecked}, false);
    }
    void OnChecked(bool, const std::string& all) {
        if (!IsSomebodyTalking()) return;
        const size_t end = std::min(all.find('\n'), all.size() - 1);
        Say(all.substr(0, end), all.substr(end + 1));
    }
    void Say(const std::string& speaker, const std::string& text) {
        Widget<Picture>(GetNode(), "BarRoot/IconRoot/Icon")
            .SetSprite(IconSpriteResolver::GetPortraitIcon(TalkBarSpawner::Current()->Talk().iconmetaid()));
        Widget<Text>(GetNode(), "BarRoot/NameTF").SetText(speaker);
        text_->SetText(text);
        text_->SetVisibleCharacters(0);
        shown_ = 0;
        secondsPerLetter_ = kSlow;
        unread_ = text.empty() ? 0 : kLastWord;
        slide_->Show({this, [this] { SetState(State::Types); }});
    }
    void SetState(State state) {
        state_ = state;
        const bool isRead = state == State::IsRead, decides = Net::Get().IsServer();
        NodeAt(GetNode(), "BarRoot/GoOn").SetActive(isRead && decides);
        NodeAt(GetNode(), "BarRoot/Waits").SetActive(isRead && !decides);
    }

    void OnTap() {
        if (state_ == State::Types) {
            secondsPerLetter_ = secondsPerLetter_ == kSlow ? kFast : kAtOnce;
        } else if (state_ == State::IsRead && Net::Get().IsServer()) {
            TalkBarSpawner::Current()->Dismiss();
            // It may have been the last word. Who taps for speed taps once more, and would send their hero there.
            const Rect bar = Widget<UiRect>(GetNode(), "BarRoot").ScreenRect();
            GameFacade::Find<GameInputService>()->tapPicker.Ignore(bar);
        }
    }

    /// Opens the menu, whose button is out of the way: strangers' maps may talk without end. There may be no game any
    /// more, for the same key also closes the message that the host has left.
    void OnBack() {
        const bool isShown = TalkBarSpawner::Current() && SceneFlowState::Get().notifyFlags.isTalkBarShown;
        if (isShown && !FGDialogManager::Get().IsSceneCovered()) GameMenuDialog::Show();
    }

    TweenEffect_MoveShowHide* slide_ = nullptr;
    Text* text_ = nullptr;
    ActionMaps keys_{"Talk\n    Back\n        Key Escape\n", "TalkBar"};
    TextCheckClient check_;  ///< of what a stranger has written
    State state_ = State::Waits;
    float shown_ = 0;  // letters
    float secondsPerLetter_ = kSlow;
    float unread_ = 0;  // seconds
};
REGISTER_COMPONENT(TalkBar);

}  // namespace fg
