#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "engine/ui/text/Text.h"
#include "play/construction/PlacementHint.h"
#include "play/economy/EconomyManager.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

/// Tells over its roof what a building would bring and take each day, with the land and the banks around it.
class DailyYieldHint final : public PlacementHint {
    int Priority() const override { return 50; }  // after those who count the land

    void OnBuildModeEnter(Node& root) override { label_ = &Widget<Text>(root, "Safe/SUI_ConfirmBar/YieldTF"); }
    void Refresh(BuildDragContext& context) override {
        if (!label_) return;
        const PlacementSpot& spot = context.plan.spot;
        const auto& properties = *GameFacade::Find<OSOPropertyReader>();
        ResourceAmounts own = properties.TryGet(Properties::kMaintain, "", spot.metaID).value_or(ResourceAmounts());
        own.gold = EconomyManager::GetDailyGoldAt(spot.GetSide(), context.GetCell(), spot.metaID);
        const std::string text = ResourceAmountDisplay::Change(context.daily + own);
        label_->GetNode().SetActive(!text.empty());
        label_->SetText(text);
    }

    Ref<Text> label_;
};
REGISTER_KIND(PlacementHint, DailyYieldHint, "DailyYield");

}  // namespace
}  // namespace fg
