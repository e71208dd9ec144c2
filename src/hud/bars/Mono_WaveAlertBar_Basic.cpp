#include "hud/bars/Mono_WaveAlertBar_Basic.h"

#include "core/FGToolUtil.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"
#include "engine/ui/Picture.h"
#include "engine/ui/UiTweens.h"
#include "engine/ui/layout/UiRect.h"
#include "engine/ui/text/Text.h"
#include "play/deeds/Deed.h"
#include "play/deeds/NetMsg_ClientRequest_WaveAlert_EarlyFinish.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGProgress.h"
#include "ui/widget/IconSpriteResolver.h"
#include "ui/widget/Widgets.h"
#include "world/time/GameClock.h"

namespace fg {
namespace {

constexpr float kHidden = -480;  // of its part that moves

/// While nobody knows who comes, one is shown who is typical of such waves.
std::string PortraitFor(const std::string& iconKey) {
    if (iconKey == "WaveAlert_Fly") return "Goblin_Bee";
    if (iconKey == "WaveAlert_Boss") return "Boss_KingCalvary";
    if (iconKey == "WaveAlert_Random") return "Goblin_Witcher";
    return iconKey == "WaveAlert_Ground" ? "Goblin_Spear" : iconKey;
}

/// How many there are of those in the picture, and of others.
std::string CountText(const WaveAlertInfo& alert) {
    if (alert.count == 0) return "";
    const std::string shown = fmt::format("×{}", alert.count);
    return alert.others > 0 ? fmt::format("{} +{}", shown, alert.others) : shown;
}

}  // namespace

REGISTER_COMPONENT(Mono_WaveAlertBar_Basic);

void Mono_WaveAlertBar_Basic::OnStart() {
    FG_Recyclable_Mono::OnStart();
    ButtonAt(GetNode(), "Wrap").AddListener(this, &Mono_WaveAlertBar_Basic::CallNow);
}

void Mono_WaveAlertBar_Basic::InitAndShow(const WaveAlertInfo& alert) {
    constexpr float kShortest = 0.1f;
    callable_ = alert.canEarlyFinish ? alert.uid : "";
    endTime_ = alert.endGameTime;
    paysEachSecond_ = ResourceAmounts::FromBytes(alert.paysEachSecond);
    way_ = alert.fromPos - alert.toPos;
    duration_ = std::max(endTime_ - GameClock::Now(), kShortest);
    Widget<Picture>(GetNode(), "Wrap/Card/Icon")
        .SetSprite(IconSpriteResolver::GetSmallIcon(PortraitFor(alert.iconKey)));
    Widget<Text>(GetNode(), "Wrap/Card/CountTF").SetText(CountText(alert));
    NodeAt(GetNode(), "Wrap/Early").SetActive(alert.canEarlyFinish);
    auto& wrap = Widget<UiRect>(GetNode(), "Wrap");
    wrap.SetAnchoredPosition({kHidden, 0});
    SlideX(wrap, 0, 1).SetEase(Ease::OutBack).InRealTime();
    OnUpdate();
}

void Mono_WaveAlertBar_Basic::OnUpdate() {
    if (!Mono_GamePlay_GlobalData::Current()) return;
    const float left = std::max(endTime_ - GameClock::Now(), 0.0f);
    Widget<FGProgress>(GetNode(), "Wrap/Card/Progress").Refresh(left, duration_);
    Widget<Text>(GetNode(), "Wrap/Card/MsgTF").SetText(FGToolUtil::FormatMinSec(left));
    ShowPay(left);
    PointThere();
}

/// What calling it now brings. Rewards are whole.
void Mono_WaveAlertBar_Basic::ShowPay(float secondsLeft) {
    ResourceAmounts reward = paysEachSecond_ * secondsLeft;
    for (const auto& word : ResourceAmounts::kWords) reward.*word.amount = std::rint(reward.*word.amount);
    const std::string pay = ResourceAmountDisplay::Change(reward);
    Node& strip = NodeAt(GetNode(), "Wrap/Early/Rows/Pay");
    Widget<Text>(strip, "TF").SetText(pay);
    strip.SetActive(!pay.empty());
}

/// To where they come from, as the player looks at the land now.
void Mono_WaveAlertBar_Basic::PointThere() {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    const Vec2 way(camera->ToScreen(way_) - camera->ToScreen(Vec3(0)));
    const float degrees = std::round(glm::degrees(std::atan2(-way.x, way.y)));
    if (std::exchange(shownDegrees_, degrees) != degrees)
        NodeAt(GetNode(), "Wrap/Card/From").SetLocalEuler({0, 0, degrees});
}

void Mono_WaveAlertBar_Basic::CallNow() {
    if (!callable_.empty()) Deeds::Ask(NetMsg_ClientRequest_WaveAlert_EarlyFinish{.uid = callable_});
}

void Mono_WaveAlertBar_Basic::HideAndDispose() {
    callable_.clear();
    SlideX(Widget<UiRect>(GetNode(), "Wrap"), kHidden, 0.5f)
        .SetEase(Ease::InBack)
        .InRealTime()
        .OnDone(Callback<>(this, &Mono_WaveAlertBar_Basic::CallToRecycleSelf));
}

}  // namespace fg
