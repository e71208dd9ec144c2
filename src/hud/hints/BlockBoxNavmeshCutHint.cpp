#include "engine/nav/NavCut.h"
#include "engine/objects/ComponentType.h"
#include "play/construction/PlacementHint.h"
#include "ui/scene/SceneFlowState.h"
#include "world/terrain/PathfindingSetup.h"

namespace fg {
namespace {

/// Ways that are shown while a block box is placed lead around it already.
class BlockBoxNavmeshCutHint final : public PlacementHint {
    bool IsRelevant(const BuildDragContext& context) const override {
        return context.plan.spot.metaID == "BlockBox" && !context.plan.spot.isEdited;
    }
    void OnPreviewBegin(BuildDragContext& context) override {
        constexpr float kSize = 2.2f;
        SceneFlowState::Get().notifyFlags.isNavCutHintActive = true;
        auto& cut = context.root->GetOrAdd<NavCut>();
        cut.SetSize(Vec2(kSize));
        cut.SetGraphs({PathfindingSetup::kGroundDuringBuild});
        cut.SetWidened(false);
    }
    void OnPreviewEnd() override { SceneFlowState::Get().notifyFlags.isNavCutHintActive = false; }
};
REGISTER_KIND(PlacementHint, BlockBoxNavmeshCutHint, "BlockBoxCut");

}  // namespace
}  // namespace fg
