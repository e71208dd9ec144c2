#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "editor/sides/FactionStepper.h"
#include "play/construction/BuildModeController.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

/// A castle of the goblins or a portal of the players makes no sense, but whoever wants it has it.
bool IsOddOwner(const PlacementSpot& spot) {
    const std::string& tag = ActorConfigTable::Get().BuildTagOf(spot.metaID);
    if (spot.influenceID == InfluenceData::kGoodGuy) return tag == "Goblin_Portal";
    return spot.influenceID == InfluenceData::kBadGuy &&
           (tag == "Homebase_Defence" || tag == "Homebase_TD" || tag == "TowerFoundation");
}

/// Says to which side it will belong, and gives it to another one.
class SideSwitchHint final : public PlacementHint {
    void OnBuildModeEnter(Node& root) override {
        sides_ = &Widget<FactionStepper>(root, "Safe/Choices/Side");
        sides_->onChanged.Add(
            this, [](const std::string& side) { GameFacade::Find<BuildModeController>()->SwitchInfluence(side); });
    }
    bool IsRelevant(const BuildDragContext& context) const override { return context.plan.spot.isEdited; }
    void OnPreviewBegin(BuildDragContext& context) override {
        if (!sides_) return;
        sides_->GetNode().SetActive(true);
        sides_->Select(context.plan.spot.influenceID);
    }
    void Refresh(BuildDragContext& context) override {
        if (IsOddOwner(context.plan.spot)) context.AddError(PlacementError::OddOwner);
    }
    void OnPreviewEnd() override {
        if (sides_) sides_->GetNode().SetActive(false);
    }

    Ref<FactionStepper> sides_;
};
REGISTER_KIND(PlacementHint, SideSwitchHint, "Side");

}  // namespace
}  // namespace fg
