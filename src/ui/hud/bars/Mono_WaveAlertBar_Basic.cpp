#include "ui/hud/bars/Mono_WaveAlertBar_Basic.h"

#include "core/FGToolUtil.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Picture.h"
#include "engine/ui/UiTweens.h"
#include "engine/ui/layout/UiRect.h"
#include "engine/ui/text/Text.h"
#include "play/deeds/Deed.h"
#include "play/deeds/NetMsg_ClientRequest_WaveAlert_EarlyFinish.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "ui/framework/widget/FGButton.h"
#include "ui/framework/widget/FGProgress.h"
#include "ui/framework/widget/IconSpriteResolver.h"
#include "ui/framework/widget/Widgets.h"

namespace fg {
namespace {

constexpr float kHidden = -400;  // of its part that moves

/// Waves of several sorts are shown by one who is typical of them.
std::string PortraitFor(const std::string& iconKey) {
    if (iconKey == "WaveAlert_Fly") return "Goblin_Bee";
    if (iconKey == "WaveAlert_Boss") return "Boss_KingCalvary";
    if (iconKey == "WaveAlert_Random") return "Goblin_Witcher";
    return iconKey == "WaveAlert_Ground" ? "Goblin_Spear" : iconKey;
}

}  // namespace

REGISTER_COMPONENT(Mono_WaveAlertBar_Basic);

void Mono_WaveAlertBar_Basic::OnStart() {
    FG_Recyclable_Mono::OnStart();
    ButtonAt(GetNode(), "Wrap/Bg").AddListener(this, &Mono_WaveAlertBar_Basic::OnBgClick);
}

void Mono_WaveAlertBar_Basic::InitAndShow(const WaveAlertInfo& alert) {
    constexpr float kShortest = 0.1f;
    uid_ = alert.uid;
    endTime_ = alert.endGameTime;
    duration_ = std::max(endTime_ - Mono_GamePlay_GlobalData::Current()->GameTimeSinceLevelLoad(), kShortest);
    Widget<Picture>(GetNode(), "Wrap/Icon").SetSprite(IconSpriteResolver::GetSmallIcon(PortraitFor(alert.iconKey)));
    NodeAt(GetNode(), "Wrap/Early").SetActive(alert.canEarlyFinish);
    ButtonAt(GetNode(), "Wrap/Bg").SetInteractable(alert.canEarlyFinish);
    auto& wrap = Widget<UiRect>(GetNode(), "Wrap");
    wrap.SetAnchoredPosition({kHidden, 0});
    SlideX(wrap, 0, 1).SetEase(Ease::OutBack).InRealTime();
    OnUpdate();
}

void Mono_WaveAlertBar_Basic::OnUpdate() {
    const auto* game = Mono_GamePlay_GlobalData::Current();
    if (!game) return;
    const float left = std::max(endTime_ - game->GameTimeSinceLevelLoad(), 0.0f);
    Widget<FGProgress>(GetNode(), "Wrap/Progress").Refresh(left, duration_);
    Widget<Text>(GetNode(), "Wrap/MsgTF").SetText(FGToolUtil::FormatMinSec(left));
}

void Mono_WaveAlertBar_Basic::OnBgClick() {
    Deeds::Ask(NetMsg_ClientRequest_WaveAlert_EarlyFinish{.uid = uid_});
}

void Mono_WaveAlertBar_Basic::HideAndDispose() {
    ButtonAt(GetNode(), "Wrap/Bg").SetInteractable(false);
    SlideX(Widget<UiRect>(GetNode(), "Wrap"), kHidden, 0.5f)
        .SetEase(Ease::InBack)
        .InRealTime()
        .OnDone(Callback<>(this, &Mono_WaveAlertBar_Basic::CallToRecycleSelf));
}

}  // namespace fg
