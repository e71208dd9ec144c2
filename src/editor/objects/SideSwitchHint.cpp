/*
 * Shows the side of the edited object in a stepper while it is previewed, and passes the player's
 * choice on to the BuildModeController.
 */
#include "core/scene/GameFacade.h"
#include "editor/sides/FactionStepper.h"
#include "play/construction/BuildModeController.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

/// Says to which side it will belong, and gives it to another one.
class SideSwitchHint final : public PlacementHint {
    void OnBuildModeEnter(Node& root) override {
        sides_ = &Widget<FactionStepper>(root, "Safe/Choices/Side");
        // Added once on entering build mode; the previews only show, fill and hide the stepper.
        sides_->onChanged.Add(
            this, [](const std::string& side) { GameFacade::Find<BuildModeController>()->SwitchInfluence(side); });
    }
    bool IsRelevant(const BuildDragContext& context) const override { return context.plan.spot.isEdited; }
    void OnPreviewBegin(BuildDragContext& context) override {
        if (!sides_) return;
        sides_->GetNode().SetActive(true);
        // Select doesn't raise onChanged, so showing the present side doesn't switch the object to
        // it again.
        sides_->Select(context.plan.spot.influenceID);
    }
    void OnPreviewEnd() override {
        if (sides_) sides_->GetNode().SetActive(false);
    }

    Ref<FactionStepper> sides_;
};
REGISTER_KIND(PlacementHint, SideSwitchHint, "Side");

}  // namespace
}  // namespace fg
