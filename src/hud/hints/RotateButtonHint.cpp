#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "play/construction/PlacementHint.h"
#include "play/construction/TrackPlacer.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

/// Turns what can be turned, by quarters.
class RotateButtonHint final : public PlacementHint {
    void OnBuildModeEnter(Node& root) override {
        button_ = &NodeAt(root, "Safe/Group/RotateBtn");
        button_->SetActive(false);
        ButtonAt(*button_, "").AddListener(this, &RotateButtonHint::Turn);
    }

    bool IsRelevant(const BuildDragContext& context) const override {
        constexpr int kWhilePlaced = 1;
        const auto* properties = GameFacade::Find<OSOPropertyReader>();
        const int when = properties->TryGet(Properties::kIsCanRotate, "", context.plan.spot.metaID).value_or(0);
        return when & kWhilePlaced;
    }
    void OnPreviewBegin(BuildDragContext& context) override {
        context_ = &context;
        if (button_) button_->SetActive(true);
    }
    void OnPreviewEnd() override {
        context_ = nullptr;
        if (button_) button_->SetActive(false);
    }

    void Turn() {
        if (!context_) return;
        context_->plan.spot.yaw = TrackPlacer::NextYaw(context_->plan.spot);
        context_->needsRefresh = true;
    }

    Ref<Node> button_;
    BuildDragContext* context_ = nullptr;
};
REGISTER_KIND(PlacementHint, RotateButtonHint, "Rotate");

}  // namespace
}  // namespace fg
