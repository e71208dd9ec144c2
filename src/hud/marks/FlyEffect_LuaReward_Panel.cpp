#include "hud/marks/FlyEffect_LuaReward_Panel.h"

#include "engine/frame/Delays.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Picture.h"
#include "engine/ui/UiTweens.h"
#include "engine/ui/layout/UiRect.h"
#include "engine/ui/text/Text.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "play/rules/RewardFlyDisplay.h"
#include "ui/widget/IconSpriteResolver.h"
#include "ui/widget/Widgets.h"

namespace fg {

REGISTER_COMPONENT(FlyEffect_LuaReward_Panel);

void FlyEffect_LuaReward_Panel::Show(Node& parent, const Proto_GamePlay_RewardItem_RouteMsg& reward, float delay) {
    auto* self = FGObjectPool::Request<FlyEffect_LuaReward_Panel>("play/RewardPanel", {.parent = &parent});
    if (!self) return;
    const bool isItem = !reward.metaid().empty();
    Node& panel = NodeAt(self->GetNode(), "Panel");
    panel.SetActive(false);
    NodeAt(panel, "Icon_Item").SetActive(isItem);
    if (isItem) Widget<Picture>(panel, "Icon_Item").SetSprite(IconSpriteResolver::GetSmallIcon(reward.metaid()));
    Widget<Text>(panel, "NumTF")
        .SetText(isItem ? fmt::format("      × {}", reward.num())
                        : ResourceAmountDisplay::Change(ResourceAmounts::FromBytes(reward.economybytes())));
    Delays::Get().Call(delay, {self, &FlyEffect_LuaReward_Panel::Rise}, TimeKind::Real);
}

void FlyEffect_LuaReward_Panel::Rise() {
    constexpr float kSeconds = 2, kHeight = 220;
    NodeAt(GetNode(), "Panel").SetActive(true);
    auto& panel = Widget<UiRect>(GetNode(), "Panel");
    panel.SetAnchoredPosition(Vec2(0));
    SlideY(panel, kHeight, kSeconds)
        .SetEase(Ease::Linear)
        .InRealTime()
        .OnDone(Callback<>(this, &FlyEffect_LuaReward_Panel::CallToRecycleSelf));
}

}  // namespace fg
