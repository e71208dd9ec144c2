#include "data/meta/FGCommonUtil.h"
#include "engine/tween/Tween.h"
#include "hud/marks/SceneIcons.h"
#include "play/construction/PlacementHint.h"
#include "world/units/trains/TrainStation.h"

namespace fg {
namespace {

/// An arrow dances over the rails on which a station would stop trains.
class StationHint final : public PlacementHint {
    bool IsRelevant(const BuildDragContext& context) const override {
        return context.plan.spot.metaID == "TrainStation";
    }
    void Refresh(BuildDragContext& context) override {
        constexpr float kHeight = 1.2f;
        icons_.Clear();
        const IVec2 stop = TrainStation::StopOf(context.plan.spot.position, context.plan.spot.yaw);
        Node* arrow =
            icons_.Add(FGCommonUtil::CellCentre(stop, kHeight), "<color=accent><icon=arrow-down-bold></color>");
        if (arrow)
            Tweens::MoveAxis(*arrow, 1, arrow->LocalPosition().y + 1, 1).Repeat(Tween::kEndless, true).InRealTime();
    }
    void OnPreviewEnd() override { icons_.Clear(); }

    SceneIcons icons_;
};
REGISTER_KIND(PlacementHint, StationHint, "Station");

}  // namespace
}  // namespace fg
