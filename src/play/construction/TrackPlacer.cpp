/*
 * Finds places and turns in which a spot fits to the tracks that lie already, and changes nothing
 * but the spot. ForEachFit proposes the places, JoinedAt chooses the turn of a piece there, and
 * JoinedEnds tells which of its ends meet another. Pieces are compared by their middle tiles,
 * while a spot holds its origin tile, so a piece that turns about its middle needs a new position
 * as well.
 */
#include "play/construction/TrackPlacer.h"

#include <bit>

#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "world/objects/OSOServices.h"
#include "world/tracks/OSO_CP_Track.h"
#include "world/units/trains/TrainStation.h"

namespace fg {
namespace {

OSO_CP_Track::Shape ShapeOf(const PlacementSpot& spot) {
    return OSO_CP_Track::ShapeOf(spot.metaID).Turned(spot.yaw);
}

// The way from origin to middle turns with the piece, so another yaw at the same position can mean
// another middle.
IVec2 MiddleOf(const PlacementSpot& spot) {
    return FGCommonUtil::CellKey(spot.position) + ShapeOf(spot).middle;
}

/// Calls visit(spot) with the piece turned in each of the four ways, beginning with its own.
template <class Visit>
void ForEachTurn(PlacementSpot spot, Visit visit) {
    // From a yaw of 270 the turns are 270, 0, 90 and 180. The spot is a copy, so the caller's
    // keeps its yaw.
    for (int quarter = 0; quarter < 4; ++quarter) {
        visit(spot);
        spot.yaw = std::fmod(spot.yaw + 90, 360.0f);
    }
}

/// Moves the piece to this middle and turns it so that it joins as many others as it can.
PlacementSpot JoinedAt(const PlacementSpot& spot, IVec2 middle) {
    PlacementSpot best = spot;
    // Less than any count, so the piece's own turn, which comes first, is taken even if it joins
    // nothing. Later turns must join more, so a tie keeps the yaw.
    int most = -1;
    ForEachTurn(spot, [&](PlacementSpot turned) {
        // The origin is worked out anew for each turn, so that the middle stays on its tile.
        turned.position = FGCommonUtil::CellCentre(middle - ShapeOf(turned).middle);
        const int joined = std::popcount(TrackPlacer::JoinedEnds(turned));
        if (joined <= most) return;
        most = joined;
        best = turned;
    });
    return best;
}

/// Calls visit(spot) for each place where the piece would continue a track, even if something else stands there.
/// What is moved also fits where it lay, and doesn't continue itself.
template <class Visit>
void ForEachFit(const PlacementSpot& spot, Visit visit) {
    if (TrackLayer* layer = TrackPlacer::LayerOf(spot.metaID)) {
        const auto isMoved = [&spot](const TrackLayer::Piece& piece) { return piece.thing == spot.moved; };
        for (const auto& [place, piece] : layer->All()) {
            if (isMoved(piece)) continue;
            for (const uint8_t end : TrackEnd::kEach) {
                // Middles of pieces that join lie kPiece tiles apart, so this is the one tile
                // where the middle of a piece at this end can be.
                const IVec2 next = piece.middle + TrackEnd::Step(end) * TrackLayer::kPiece;
                const TrackLayer::Piece* there = layer->WithMiddle(next);
                if (piece.ends & end && (!there || isMoved(*there))) visit(JoinedAt(spot, next));
            }
        }
    } else if (spot.metaID == "TrainStation") {
        for (const auto& [place, piece] : GameFacade::Find<OSOServices>()->rails.All()) {
            ForEachTurn(spot, [&, middle = piece.middle](PlacementSpot turned) {
                // For a station in the middle of tile (0, 0), StopOf gives the way from station to
                // stop. Taken off the middle of the rail piece, it leaves the origin from which
                // the station stops trains on that piece.
                const IVec2 ahead = TrainStation::StopOf(Vec3(0.5f), turned.yaw);
                turned.position = FGCommonUtil::CellCentre(middle - ahead);
                visit(turned);
            });
        }
    } else if (ActorConfigTable::Get().BuildTagOf(spot.metaID) == "WaterPanelTrap") {
        for (const auto& [place, piece] : GameFacade::Find<OSOServices>()->channels.All()) {
            PlacementSpot afloat = spot;
            afloat.position = FGCommonUtil::CellCentre(piece.middle);
            visit(afloat);
        }
    }
}

}  // namespace

TrackLayer* TrackPlacer::LayerOf(const std::string& metaID) {
    if (!OSO_CP_Track::ShapeOf(metaID).ends) return nullptr;
    auto& objects = *GameFacade::Find<OSOServices>();
    // The prefix alone decides: a shape with ends whose metaID doesn't begin with "Train" belongs
    // to the channels.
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
        // Both have to agree: this piece needs an end on that side, and the neighbour one that
        // points back. A track that only passes by doesn't join.
        if (ends & end && isOther && next->ends & TrackEnd::Opposite(end)) joined |= end;
    }
    return joined;
}

void TrackPlacer::Snap(PlacementSpot& spot) {
    const auto* sized = ActorConfigTable::Get().TryGet<IBuildSizeMeta>(spot.metaID);
    if (!sized) return;
    constexpr float kMargin = 0.1f;  // tiles
    const IVec2 size = sized->BuildSize();
    // For 3x3 tiles this is 1.6, so a fit one tile off is taken, even diagonally at 1.41, but not
    // one two tiles off. Below it shrinks to the nearest fit found, and of equally near ones the
    // first stays.
    float farthest = static_cast<float>(std::max(size.x, size.y)) / 2 + kMargin;
    // A copy, because ForEachFit keeps a reference to what it gets while the callback overwrites
    // spot.
    const PlacementSpot wanted = spot;
    ForEachFit(wanted, [&](const PlacementSpot& fit) {
        const float distance =
            glm::distance(Vec2(fit.position.x, fit.position.z), Vec2(wanted.position.x, wanted.position.z));
        if (distance >= farthest) return;
        farthest = distance;
        spot = fit;
    });
}

void TrackPlacer::TurnToJoin(PlacementSpot& spot) {
    if (OSO_CP_Track::IsPiece(spot.metaID)) spot = JoinedAt(spot, MiddleOf(spot));
}

float TrackPlacer::NextYaw(const PlacementSpot& spot) {
    const float next = std::fmod(spot.yaw + 90, 360.0f);
    std::optional<float> joining;
    // Its own turn comes first and is ruled out by isOther. A curve at 0 that would join nothing
    // at 90 but something at 180 gets 180. What is no track never joins, so it gets the plain
    // quarter.
    ForEachTurn(spot, [&](const PlacementSpot& turned) {
        const bool isOther = ShapeOf(turned).ends != ShapeOf(spot).ends;  // a straight piece looks the same both ways
        if (isOther && !joining && JoinedEnds(turned)) joining = turned.yaw;
    });
    return joining.value_or(next);
}

}  // namespace fg
