#pragma once
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"
#include "world/influence/Side.h"

namespace fg {

class MapTileGrid;
class OSOHost;

/// Why something can't stand where it is held. Each has a text for players; the numbers are those of their messages.
enum class PlacementError {
    None = 0,
    NeedsFoundation = 1,
    NoBuildZone = 3,
    NotInView = 5,
    NoEnergy = 6,
    ForeignFoundation = 7,
    WallTooThick = 8,
    NoWoodLeft = 9,   ///< a warning: it may stand there
    NoRockLeft = 10,  ///< … too
    FoundationOffHill = 11,
    OffHillEdge = 12,
    BridgeEnds = 13,
    StationOffRails = 14,
    StationTaken = 15,  ///< another station stops the trains there
    OffWater = 16,
    OffTrack = 17,
    NoWayUpHill = 18,
    WithoutEnergy = 20,  ///< a warning of the editor's: it won't work there
    InPortalMouth = 21,  ///< … too: a building there is gone as soon as a game begins
    InTheWay = 31
};
/// Several of them are told as one number.
constexpr uint32_t BitOf(PlacementError error) {
    return 1u << static_cast<uint32_t>(error);
}

/// Something that is to stand somewhere.
struct PlacementSpot {
    std::string metaID;
    Vec3 position{0};  ///< on the origin tile of its footprint
    float yaw = 0;     ///< degrees
    std::string influenceID;
    bool isEdited = false;  ///< in the world editor, where players may do more
    Ref<OSOHost> moved;     ///< stands on the map already, and isn't in its own way; null for something new

    Side GetSide() const;  ///< its faction's
};

/// Whether it can stand there. Ghost, button and host ask nothing else.
class PlacementCheck {
  public:
    PlacementCheck(const PlacementSpot& spot, MapTileGrid& grid);

    struct Cell {
        IVec2 tile;
        bool isFree;
    };

    bool IsPlaceable() const { return errors_ == 0; }
    const std::vector<Cell>& Cells() const { return cells_; }  ///< of its whole footprint
    /// The key of the text that says what is wrong, the weightiest if there is more; null when nothing is.
    const char* Reason() const { return ReasonOf(errors_); }
    uint32_t Errors() const { return errors_; }
    static const char* ReasonOf(uint32_t errors);

  private:
    uint32_t errors_ = 0;
    std::vector<Cell> cells_;
};

}  // namespace fg
