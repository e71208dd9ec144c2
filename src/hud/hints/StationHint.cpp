#include "data/meta/FGCommonUtil.h"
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
        icons_.AddArrow(FGCommonUtil::CellCentre(stop, kHeight));
    }
    void OnPreviewEnd() override { icons_.Clear(); }

    SceneIcons icons_;
};
REGISTER_KIND(PlacementHint, StationHint, "Station");

}  // namespace
}  // namespace fg
