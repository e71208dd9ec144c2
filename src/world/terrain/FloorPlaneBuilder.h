#pragma once
#include "engine/graphics/MeshData.h"
#include "world/terrain/GroundMap.h"

namespace fg {

/// Builds the land of a map: flat at height 0, with a beach that slopes into the water around it.
class FloorPlaneBuilder {
  public:
    static constexpr float kWaterHeight = -0.3f;

    FloorPlaneBuilder(const MapTileGrid& grid, const GroundMap& ground) : grid_(grid), ground_(ground) {}

    /// The land of these tiles. At the map's edges, the beach beyond them too.
    MeshData Build(const GridRect& tiles) const;
    /// The sea around and between all land.
    MeshData BuildWater() const;

    /// How far land reaches into the tiles around it.
    static constexpr int kBeachTiles = 2;

  private:
    Vec3 BeachPoint(Vec2 point) const;
    void AddBeach(IVec2 tile, MeshData& mesh) const;
    GridRect WithSurroundings(const GridRect& tiles) const;

    const MapTileGrid& grid_;
    const GroundMap& ground_;
};

}  // namespace fg
