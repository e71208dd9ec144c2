#pragma once
#include <optional>

#include "play/construction/placement/PlacementCheck.h"
#include "world/tracks/TrackLayer.h"

namespace fg {

/// Helps to lay tracks: what is being placed finds the open ends of those that lie already. All else it leaves as it
/// is.
struct TrackPlacer {
    /// To which such a piece, or a cave, belongs; null for what is no track.
    static TrackLayer* LayerOf(const std::string& metaID);
    /// Those of its ends where it would join others.
    static uint8_t JoinedEnds(const PlacementSpot& spot);

    /// To the open end that is nearest to it, if one is near.
    static void GoToNearestEnd(PlacementSpot& spot);
    /// On from the piece that has just been placed there.
    static void GoOn(PlacementSpot& spot);
    /// Onto an open end right beside it.
    static void Snap(PlacementSpot& spot);
    /// So that it joins as many as it can.
    static void TurnToJoin(PlacementSpot& spot);
    /// A quarter on, or to the next turn in which it joins another piece.
    static float NextYaw(const PlacementSpot& spot);
};

}  // namespace fg
