#pragma once
#include <map>
#include <memory>
#include <string>

#include "world/map/MapTileGrid.h"

namespace engine {
class Mesh;
}

namespace fg {

/// The meshes of a map's hills, one a block. What lies between two blocks is left out, and wherever the hill bends
/// inwards the corner between its cliffs is cut out of the block, whatever its display type.
class HillMeshes {
  public:
    explicit HillMeshes(std::string prefix) : prefix_(std::move(prefix)) {}

    /// Null when there is no model of the block's display type.
    const std::shared_ptr<Mesh>& Get(const MapBlockGrid& blocks, IVec2 block, const TileLayer& top);

  private:
    std::shared_ptr<Mesh> Make(int type, int variety, int bends) const;
    std::string NameOf(int type, int variety) const;

    std::string prefix_;
    std::map<std::string, std::shared_ptr<Mesh>> meshes_;
};

}  // namespace fg
