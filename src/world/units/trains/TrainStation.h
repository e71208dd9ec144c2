#pragma once
#include "data/meta/FGCommonUtil.h"
#include "world/tracks/TrackLayer.h"

namespace fg {

struct TrainStation {
    /// The tile of rails on which a station at this place stops trains: in the middle of the track before it.
    static IVec2 StopOf(Vec3 position, float yaw) {
        constexpr int kAhead = 4;
        const uint8_t front = TrackEnd::Turn(TrackEnd::kNorth, TrackEnd::QuartersOf(yaw));
        return FGCommonUtil::CellKey(position) + TrackEnd::Step(front) * kAhead;
    }
};

}  // namespace fg
