#pragma once
#include <functional>

#include "play/construction/placement/PlacementCheck.h"
#include "world/map/MapTileGrid.h"

namespace fg {

/// Towers that need a foundation may be dropped only where all their tiles lie on one, and nothing stands there yet.
class FoundationDropCheck {
  public:
    /// Of something that covers tiles as BuildFootprint says; `moved` is itself where it stands already, or null. Gives
    /// the bits of what is wrong; 0 lets it drop. Whose the foundation is only matters to what covers more than one
    /// tile; what lies outside the map doesn't.
    static uint32_t Check(MapTileGrid& grid, IVec2 size, Vec3 position, float yaw, const OSOHost* moved,
                          const std::function<bool(const OSOHost& foundation)>& isOwn);
};

}  // namespace fg
