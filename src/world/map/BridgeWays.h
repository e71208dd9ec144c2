#pragma once
#include <vector>

#include "core/Common.h"
#include "world/map/MapTileGrid.h"

namespace fg {

/// Lets walkers over the bridges that stand, and nobody over those that have gone. A manager of every game.
class BridgeWays : public Trackable {
  public:
    explicit BridgeWays(const MapTileGrid& grid);

  private:
    void Refresh();

    const MapTileGrid& grid_;
    std::vector<IVec2> bridged_;
};

}  // namespace fg
