#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "engine/ui/text/Text.h"
#include "play/construction/GatheredLand.h"
#include "play/construction/PlacementHint.h"
#include "play/economy/EconomyManager.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "ui/widget/Widgets.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// What a gatherer would find here, in red when nothing is left for it, and with a crate in the range of a storehouse.
std::string Harvest(const BuildDragContext& context) {
    const GatheredLand* land = GatheredLand::Of(context.plan.spot.metaID);
    if (!land) return "";
    std::string text = ResourceAmountDisplay::Change(context.daily);
    if (text.empty()) text = ResourceAmountDisplay::Symbol(land->kind) + "<color=bad>+0</color>";
    const auto& grid = GameFacade::Find<TerrainService>()->Grid();
    const bool isHelped = grid.subRecords.Get(context.plan.spot.GetSide(), context.GetCell()).boostA.rate > 0;
    return text + (isHelped ? " <color=accent><icon=package-variant></color>  " : "  ");
}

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
        const std::string text = Harvest(context) + ResourceAmountDisplay::Change(own);
        label_->GetNode().SetActive(!text.empty());
        label_->SetText(text);
    }

    Ref<Text> label_;
};
REGISTER_KIND(PlacementHint, DailyYieldHint, "DailyYield");

}  // namespace
}  // namespace fg
