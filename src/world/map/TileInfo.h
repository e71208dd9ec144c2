#pragma once
#include <cstdint>
#include <string>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"

namespace fg {

class OSOHost;

/// What a tile is, for the game's rules. Files may hold other numbers, which nothing matches.
namespace BottomLogic {
enum : int { kNone = 0, kWater = 1, kLand = 2 };
}
namespace TopLogic {
enum : int { kNothing = 0, kHill = 3, kRock = 4, kTree = 5 };
}

/// What of it is shown; TileRuleGroup derives these from the logic types.
namespace BottomDisplay {
enum : int { kUndecided = -1, kMeadow = 1, kShore = 2, kWater = 10 };
}
/// As its models are.
constexpr float kHillHeight = 1.57f;
/// A variety of kMeadow: many feet have gone here.
constexpr int kTroddenMeadow = 1;
namespace TopDisplay {
enum : int {
    kUndecided = -1,
    kNothing = 0,
    kHillSide = 20,
    kHillCorner = 21,
    kHillInside = 22,
    kHillAlone = 23,
    kHillInnerCorner = 24,
    kHillStraight = 25,
    kHillEnd = 26,
    kTree = 30,
    kRock = 31
};
}

/// One of the two layers of a tile, the ground or what stands on it, as maps store it.
struct TileLayer {
    int logicType = 0;
    int displayType = 0;
    int displayVariety = 0;
    int displayRotation = 0;  ///< degrees

    bool operator==(const TileLayer&) const = default;
};

/// What the buildings of one side do to a tile, see MapTileGrid::subRecords.
struct TileSubRecord {
    static constexpr int kPowered = 2;

    /// The first building that takes this tile's wood or stone.
    struct Claim {
        IVec2 cell{0};
        bool isSet = false;
        bool isWorking = false;
    };
    /// The largest bonus that reaches this tile.
    struct Boost {
        bool isWorking = false;
        float rate = 0;

        float Factor() const { return isWorking ? rate : 1; }
    };

    int coverLevel = 0;    ///< 1 near a building, kPowered near a working one or a home base
    Claim claimA, claimB;  ///< trees, rocks
    Boost boostA, boostB;  ///< of storages, of banks
};

/// One tile of the map. Only the two layers are stored; all else is set again by those who stand there.
struct TileInfo {
    explicit TileInfo(IVec2 at) : index(at) {}

    IVec2 index;
    TileLayer bottom, top;

    bool IsWater() const { return bottom.logicType == BottomLogic::kWater; }
    bool IsLand() const { return bottom.logicType == BottomLogic::kLand; }
    /// Nothing of its own stands there: no hill, tree or rock.
    bool IsOpenLand() const { return IsLand() && top.logicType == TopLogic::kNothing; }
    bool IsTrodden() const {
        return bottom.displayType == BottomDisplay::kMeadow && bottom.displayVariety == kTroddenMeadow;
    }
    bool IsHill() const { return top.logicType == TopLogic::kHill; }
    bool IsTree() const { return top.logicType == TopLogic::kTree; }
    bool IsRock() const { return top.logicType == TopLogic::kRock; }

    // Who stands here. Whoever leaves clears a slot only if it is still its own.
    Ref<OSOHost> buildingOccupant;
    Ref<OSOHost> foundationOccupant;
    Ref<OSOHost> waterOccupant;

    // How many pieces of track cross this tile; a TrackLayer counts them.
    uint8_t rails = 0;
    uint8_t channels = 0;
    bool HasTrainTrack() const { return rails > 0; }
    bool IsHaveWaterTrap() const { return channels > 0; }  ///< water traps drift here

    bool inNoBuildZone = false;
};

}  // namespace fg
