#pragma once
#include "play/construction/placement/PlacementCheck.h"
#include "world/tracks/TrackLayer.h"

namespace fg {

/// Helps to lay tracks: pieces and caves that are being placed find the open ends of those that lie already, and
/// stations the rails; rafts find a channel. All else it leaves as it is.
struct TrackPlacer {
    /// To which such a piece, or a cave, belongs; null for what is no track.
    static TrackLayer* LayerOf(const std::string& metaID);
    /// Those of its ends where it would join others.
    static uint8_t JoinedEnds(const PlacementSpot& spot);

    /// To a place right beside it where it fits to a track, even if something is in its way.
    static void Snap(PlacementSpot& spot);
    /// So that it joins as many as it can.
    static void TurnToJoin(PlacementSpot& spot);
    /// A quarter on, or to the next turn in which it joins another piece.
    static float NextYaw(const PlacementSpot& spot);
};

}  // namespace fg
