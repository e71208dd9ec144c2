#pragma once
#include "engine/frame/Routine.h"
#include "world/map/MapTileGrid.h"

namespace engine {
class Node;
}

namespace fg {

/// Makes the ground solid, and hills and trees walls.
class MapPhysicsBlocks {
  public:
    /// On the physics layer, below `root`. Takes two frames.
    static Routine<> Build(const MapTileGrid& grid, Node& root);

    static constexpr const char* kLayer = "PhaysicBlock_Env";
};

}  // namespace fg
