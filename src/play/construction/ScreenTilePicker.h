#pragma once
#include "play/construction/placement/PlacementCheck.h"

namespace fg {

/// Proposes where the next building could stand: in the middle of the picture, or where it goes on with the row of the
/// last two of its kind.
class ScreenTilePicker {
  public:
    void Reset() { *this = {}; }
    void RecordPlaced(const PlacementSpot& spot);
    /// On the ground, in the middle of a tile.
    Vec3 GetSuggestedPosition(const std::string& metaID) const;

    /// The tile in the middle of what is seen, a little lower, since bars lie there less.
    static IVec2 ScreenCentreTile();

  private:
    IVec2 NextTile() const;

    std::string lastMetaID_;
    IVec2 lastSize_{1};  ///< along x and z
    IVec2 current_{0}, previous_{0};
};

}  // namespace fg
