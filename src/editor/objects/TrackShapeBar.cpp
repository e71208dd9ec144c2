/*
 * Offers the shapes of a piece of track as four buttons while such a piece is previewed. The
 * MetaID of each shape is derived from that of the piece in hand; it decides whether the button
 * can be used and whether it is marked, and a tap passes it to the BuildModeController.
 */
#include "core/scene/GameFacade.h"
#include "engine/ui/widget/Button.h"
#include "play/construction/BuildModeController.h"
#include "ui/widget/FGToggleButton.h"
#include "ui/widget/Widgets.h"
#include "world/tracks/OSO_CP_Track.h"

namespace fg {
namespace {

// These are both the ends of the MetaIDs and the ends of the button names, so the two must agree.
constexpr const char* kShapes[] = {"I", "L", "T", "Cross"};

/// Lets the player choose the shape of the piece of track that they place, among those that they have: map makers have
/// all.
class TrackShapeBar final : public PlacementHint {
    void OnBuildModeEnter(Node& root) override {
        bar_ = &NodeAt(root, "Safe/Choices/Shapes");
        for (const char* shape : kShapes)
            Toggle(shape).AddOnClickListener(Callback<>(this, [this, shape] { Switch(shape); }));
    }
    bool IsRelevant(const BuildDragContext& context) const override {
        return OSO_CP_Track::IsPiece(context.plan.spot.metaID);
    }
    void OnPreviewBegin(BuildDragContext& context) override {
        if (!bar_) return;
        metaID_ = context.plan.spot.metaID;
        bar_->SetActive(true);
        // A copy, so that trying out the other shapes leaves the real plan as it is.
        BuildPlan other = context.plan;
        for (const char* shape : kShapes) {
            // Keeps everything up to the first underscore and puts the shape behind it: Rail_I
            // would become Rail_Cross.
            other.spot.metaID = WithShape(shape);
            const bool isAtHand = GameFacade::Find<BuildModeController>()->CanHave(other);
            // A shape that can't be had stays visible but can't be tapped.
            Toggle(shape).GetNode().Get<Button>()->SetInteractable(isAtHand);
            Toggle(shape).SetIsSelected(metaID_ == other.spot.metaID);
        }
    }
    void OnPreviewEnd() override {
        if (bar_) bar_->SetActive(false);
    }

    FGToggleButton& Toggle(const char* shape) { return Widget<FGToggleButton>(*bar_, std::string("Btn_") + shape); }
    /// The same kind of track.
    std::string WithShape(const char* shape) const { return metaID_.substr(0, metaID_.find('_') + 1) + shape; }
    void Switch(const char* shape) {
        // The shape that is already in hand is left alone.
        if (WithShape(shape) != metaID_) GameFacade::Find<BuildModeController>()->SwitchMeta(WithShape(shape));
    }

    Ref<Node> bar_;
    std::string metaID_;
};
REGISTER_KIND(PlacementHint, TrackShapeBar, "TrackShape");

}  // namespace
}  // namespace fg
