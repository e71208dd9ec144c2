#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "world/map/MapTileGrid.h"

namespace engine {
class Mesh;
class Node;
}  // namespace engine

namespace fg {

/// Shows in the FowTexture which tiles have been explored. They fade out over the tiles around them.
class FowExploredMeshBuilder {
  public:
    /// What it shows stands below `parent` and goes with it.
    FowExploredMeshBuilder(Node& parent, IVec2 mapSize, std::function<bool(IVec2 tile)> isExplored);

    /// After `isExplored` has changed its mind about any tile.
    void MarkDirty() { isDirty_ = true; }
    /// Every frame: catches up with all that has changed.
    void Tick();

  private:
    void FindLevels();
    void SpreadLevel(uint8_t level);
    uint8_t& LevelAt(IVec2 tile) { return levels_[static_cast<size_t>(tile.y) * size_.x + tile.x]; }
    void Rebuild();

    IVec2 size_;
    std::function<bool(IVec2)> isExplored_;
    std::vector<uint8_t> levels_;  // from kExplored down to 0, where nothing is known
    std::shared_ptr<Mesh> mesh_;
    bool isDirty_ = true;
};

}  // namespace fg
