#pragma once
#include <memory>
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"

namespace engine {
class Mesh;
}

namespace fg {

/// A mesh at a place where it stays; turned and evenly scaled at most.
struct StillPiece {
    std::shared_ptr<Mesh> mesh;
    Mat4 place{1};
};

/// Shows many still meshes that share a material. What implements it differs in speed, never in the picture.
class ITerrainChunkRenderer {
  public:
    virtual ~ITerrainChunkRenderer() = default;

    /// Shows these instead of what it showed.
    virtual void Refresh(const std::vector<StillPiece>& pieces) = 0;
    /// Every frame, before it is drawn.
    virtual void Tick() {}
};

}  // namespace fg
