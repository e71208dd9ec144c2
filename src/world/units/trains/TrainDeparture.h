#pragma once
#include <string>

#include "world/tracks/TrackLayer.h"

namespace fg {

class OSOServices;
struct OSOCreateBatchRecord;

/// Where trains set out that somebody sends.
struct TrainDeparture {
    /// The rails at that place, or else a cave: one of its faction, one of its friends', or nobody's; free ones first.
    /// Null where no train can leave.
    static TrackLayer::Piece* Find(OSOServices& services, Vec3 from, const std::string& influenceID);
    /// Puts the train onto these rails. False while it has to wait for those before it, and for the bell.
    static bool Prepare(TrackLayer::Piece& rails, OSOCreateBatchRecord& train);
};

}  // namespace fg
