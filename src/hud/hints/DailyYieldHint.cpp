#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "hud/marks/SceneIcons.h"
#include "play/construction/PlacementHint.h"
#include "play/economy/EconomyManager.h"
#include "play/economy/ResourceAmountDisplay.h"

namespace fg {
namespace {

/// Tells over its roof what a building would bring and take each day, with the land and the banks around it.
class DailyYieldHint final : public PlacementHint {
    int Priority() const override { return 50; }  // after those who count the land

    void Refresh(BuildDragContext& context) override {
        const PlacementSpot& spot = context.plan.spot;
        const auto& properties = *GameFacade::Find<OSOPropertyReader>();
        ResourceAmounts own = properties.TryGet(Properties::kMaintain, "", spot.metaID).value_or(ResourceAmounts());
        own.gold = EconomyManager::GetDailyGoldAt(spot.GetSide(), context.GetCell(), spot.metaID);
        label_.Clear();
        const std::string text = ResourceAmountDisplay::Change(context.daily + own);
        if (!text.empty() && context.root) label_.AddSign(context.root->ToWorld(context.top), text);
    }
    void OnPreviewEnd() override { label_.Clear(); }

    SceneIcons label_;
};
REGISTER_KIND(PlacementHint, DailyYieldHint, "DailyYield");

}  // namespace
}  // namespace fg
