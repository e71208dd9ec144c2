#include "play/construction/TrackPlacer.h"

#include <bit>

#include "core/FGCommonUtil.h"
#include "core/scene/GameFacade.h"
#include "world/objects/OSOServices.h"
#include "world/tracks/OSO_CP_Track.h"

namespace fg {
namespace {

OSO_CP_Track::Shape ShapeOf(const PlacementSpot& spot) {
    return OSO_CP_Track::ShapeOf(spot.metaID).Turned(spot.yaw);
}

IVec2 MiddleOf(const PlacementSpot& spot) {
    return FGCommonUtil::CellKey(spot.position) + ShapeOf(spot).middle;
}

/// Calls visit(the middle of a piece that would go on there) for each open end.
template <class Visit>
void ForEachOpenEnd(TrackLayer& layer, Visit visit) {
    for (const auto& [place, piece] : layer.All()) {
        for (const uint8_t end : TrackEnd::kEach) {
            const IVec2 next = piece.middle + TrackEnd::Step(end) * TrackLayer::kPiece;
            if (piece.ends & end && !layer.WithMiddle(next)) visit(next);
        }
    }
}

/// To the open end that is nearest, if there is one within so many tiles.
void GoToEnd(PlacementSpot& spot, float farthest) {
    TrackLayer* layer = TrackPlacer::LayerOf(spot.metaID);
    if (!layer) return;
    const Vec2 here = MiddleOf(spot);
    std::optional<IVec2> nearest;
    ForEachOpenEnd(*layer, [&](IVec2 end) {
        const float distance = glm::distance(Vec2(end), here);
        if (distance > farthest) return;
        farthest = distance;
        nearest = end;
    });
    if (!nearest) return;
    const IVec2 own = *nearest - ShapeOf(spot).middle;
    spot.position = FGCommonUtil::CellCentre(own);
}

}  // namespace

TrackLayer* TrackPlacer::LayerOf(const std::string& metaID) {
    if (!OSO_CP_Track::ShapeOf(metaID).ends) return nullptr;
    auto& objects = *GameFacade::Find<OSOServices>();
    return metaID.starts_with("Train") ? &objects.rails : &objects.channels;
}

uint8_t TrackPlacer::JoinedEnds(const PlacementSpot& spot) {
    TrackLayer* layer = LayerOf(spot.metaID);
    if (!layer) return TrackEnd::kNone;
    const uint8_t ends = ShapeOf(spot).ends;
    uint8_t joined = TrackEnd::kNone;
    for (const uint8_t end : TrackEnd::kEach) {
        const TrackLayer::Piece* next = layer->WithMiddle(MiddleOf(spot) + TrackEnd::Step(end) * TrackLayer::kPiece);
        const bool isOther = next && next->thing != spot.moved;
        if (ends & end && isOther && next->ends & TrackEnd::Opposite(end)) joined |= end;
    }
    return joined;
}

void TrackPlacer::GoToNearestEnd(PlacementSpot& spot) {
    constexpr float kNear = 12;
    GoToEnd(spot, kNear);
    TurnToJoin(spot);
}

void TrackPlacer::Snap(PlacementSpot& spot) {
    constexpr float kBeside = 1.5f;
    const Vec3 before = spot.position;
    GoToEnd(spot, kBeside);
    if (spot.position != before || !JoinedEnds(spot)) TurnToJoin(spot);
}

/// Straight on, if the line can; else round its bend.
void TrackPlacer::GoOn(PlacementSpot& spot) {
    TrackLayer* layer = LayerOf(spot.metaID);
    if (!layer) return;
    const TrackLayer::Piece* last = layer->WithMiddle(MiddleOf(spot));
    if (!last) return;
    uint8_t ahead = TrackEnd::kNone;
    for (const uint8_t end : TrackEnd::kEach) {
        const bool isOpen = last->ends & end && !layer->Beyond(*last, end);
        if (isOpen && (!ahead || layer->Beyond(*last, TrackEnd::Opposite(end)))) ahead = end;
    }
    if (!ahead) return;
    spot.position = FGCommonUtil::CellCentre(last->middle + TrackEnd::Step(ahead) * TrackLayer::kPiece);
    TurnToJoin(spot);
}

void TrackPlacer::TurnToJoin(PlacementSpot& spot) {
    if (!LayerOf(spot.metaID)) return;
    PlacementSpot turned = spot;
    for (int quarter = 1; quarter < 4; ++quarter) {
        turned.yaw = std::fmod(spot.yaw + 90.0f * static_cast<float>(quarter), 360.0f);
        if (std::popcount(JoinedEnds(turned)) > std::popcount(JoinedEnds(spot))) return TurnToJoin(spot = turned);
    }
}

float TrackPlacer::NextYaw(const PlacementSpot& spot) {
    PlacementSpot turned = spot;
    for (int quarter = 1; quarter < 4; ++quarter) {
        turned.yaw = std::fmod(spot.yaw + 90.0f * static_cast<float>(quarter), 360.0f);
        if (JoinedEnds(turned)) return turned.yaw;
    }
    return std::fmod(spot.yaw + 90, 360.0f);
}

}  // namespace fg
