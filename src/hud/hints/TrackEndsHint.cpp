#include "play/construction/PlacementHint.h"
#include "play/construction/TrackPlacer.h"
#include "world/tracks/OSO_CP_Track.h"

namespace fg {
namespace {

/// Shows where a piece of track joins others, and where others can still join.
class TrackEndsHint final : public PlacementHint {
    bool IsRelevant(const BuildDragContext& context) const override {
        return TrackPlacer::LayerOf(context.plan.spot.metaID);
    }
    void Refresh(BuildDragContext& context) override {
        constexpr Color kJoined{0.1f, 0.85f, 0.2f, 1}, kOpen{0.2f, 0.5f, 1, 1};
        const PlacementSpot& spot = context.plan.spot;
        const uint8_t joined = TrackPlacer::JoinedEnds(spot);
        const OSO_CP_Track::Shape shape = OSO_CP_Track::ShapeOf(spot.metaID).Turned(spot.yaw);
        const auto show = [&](IVec2 middle, uint8_t end, const Color& color) {
            context.hintGrid.SetCellColor(middle + TrackEnd::Step(end), color, GuideGridMesh::kFlag);
        };
        for (const uint8_t end : TrackEnd::kEach) {
            if (shape.ends & end) show(context.GetCell() + shape.middle, end, joined & end ? kJoined : kOpen);
        }
        TrackLayer& layer = *TrackPlacer::LayerOf(spot.metaID);
        for (const auto& [place, piece] : layer.All()) {
            for (const uint8_t end : TrackEnd::kEach) {
                if (piece.ends & end && !layer.Beyond(piece, end)) show(piece.middle, end, kOpen);
            }
        }
    }
};
REGISTER_KIND(PlacementHint, TrackEndsHint, "TrackEnds");

}  // namespace
}  // namespace fg
