#pragma once
#include <vector>

#include "core/scene/GameSystem.h"
#include "world/map/MapTileGrid.h"

namespace fg {

/// Lets walkers over the bridges that stand, and nobody over those that have gone.
class BridgeWays final : public GameSystem {
  public:
    BridgeWays();
    explicit BridgeWays(const MapTileGrid& grid);

  private:
    void Refresh();

    const MapTileGrid& grid_;
    std::vector<IVec2> bridged_;
};

}  // namespace fg
