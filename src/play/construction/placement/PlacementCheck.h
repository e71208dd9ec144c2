#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"
#include "world/influence/Side.h"

namespace fg {

class MapTileGrid;
class OSOHost;
class PlacementRule;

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

/// What something needs wherever it may stand: whoever tries many places for it looks that up once.
class PlacementNeeds {
  public:
    explicit PlacementNeeds(const PlacementSpot& spot);

    /// False where its middle or the place as a whole is wrong, which rules most places out before a whole check.
    bool MayBeMetAt(const PlacementSpot& spot, MapTileGrid& grid) const;

  private:
    friend class PlacementCheck;
    /// The bits of what is wrong with one tile under it.
    uint32_t ErrorsOf(const PlacementSpot& spot, MapTileGrid& grid, IVec2 local, IVec2 index) const;

    IVec2 size_{0};  ///< none for what can't be placed
    std::shared_ptr<const PlacementRule> rule_;
    bool needsEnergy_;
    Side side_;
};

/// Whether it can stand there. Ghost, button and host ask nothing else.
class PlacementCheck {
  public:
    PlacementCheck(const PlacementSpot& spot, MapTileGrid& grid) : PlacementCheck(spot, grid, PlacementNeeds(spot)) {}
    PlacementCheck(const PlacementSpot& spot, MapTileGrid& grid, const PlacementNeeds& needs);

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
