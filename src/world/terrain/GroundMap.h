#pragma once
#include <memory>
#include <vector>

#include "engine/graphics/Texture.h"
#include "world/map/MapTileGrid.h"

namespace fg {

/// What the shaders of ground and water know of the map, as one picture with a pixel for every half tile: how far the
/// shore is, and what covers the ground. Covers fade out over the tiles around them; being painted into the ground,
/// they never fight with it for the same place.
class GroundMap {
  public:
    enum Cover { kTreeShade = 1, kBare = 2, kBarren = 3 };  ///< the channel of the picture
    static constexpr int kPerTile = 2;
    static constexpr int kMargin = 8;           ///< tiles of sea around the map
    static constexpr float kFarthestShore = 5;  ///< tiles; what is further counts as so far

    explicit GroundMap(const MapTileGrid& grid);

    /// After the ground of these tiles has changed; at first, of all with the sea around them.
    void UpdateShore(const GridRect& tiles);
    /// Covers those for which `isCovered(const TileInfo&)` holds.
    template <class Test>
    void UpdateCover(Cover cover, const GridRect& tiles, Test isCovered);

    /// Tiles from the land's edge at a point (x, z): positive on the water, negative on land.
    float ShoreDistance(Vec2 point) const;

    const std::shared_ptr<Texture>& Picture() const { return picture_; }
    /// Scale (x, y) and offset (z, w) from (x, z) in the world to the picture.
    Vec4 Place() const;

  private:
    using Field = std::vector<float>;

    IVec2 PixelOf(IVec2 tileCorner) const { return (tileCorner + kMargin) * kPerTile; }
    GridRect PixelsAround(const GridRect& tiles, int margin) const;
    bool Touches(IVec2 pixel, bool wantsLand) const;
    Field DistancesTo(bool land, const GridRect& pixels) const;
    void PaintCover(Cover cover, const GridRect& tiles, const std::vector<uint8_t>& corners);
    void Send(const GridRect& pixels);

    const MapTileGrid& grid_;
    IVec2 size_;  // in pixels
    Field shore_;
    Image image_;
    std::shared_ptr<Texture> picture_;
};

// ---------------------------------------------------------------------------------------------------------------------

template <class Test>
void GroundMap::UpdateCover(Cover cover, const GridRect& tiles, Test isCovered) {
    GridRect painted = tiles.Grow(1).ClipTo(grid_.Size());
    if (tiles.IsEmpty() || painted.IsEmpty()) return;
    // A corner is covered when one of the four tiles around it is.
    GridRect corners{painted.x, painted.y, painted.width + 1, painted.height + 1};
    std::vector<uint8_t> areCovered(static_cast<size_t>(corners.width) * corners.height);
    GridRect seen = painted.Grow(1).ClipTo(grid_.Size());
    for (int x = seen.x; x < seen.x + seen.width; ++x) {
        for (int y = seen.y; y < seen.y + seen.height; ++y) {
            const TileInfo* tile = grid_.TryGetTile(IVec2(x, y));
            if (!tile || !isCovered(*tile)) continue;
            for (IVec2 corner : {IVec2(x, y), IVec2(x + 1, y), IVec2(x, y + 1), IVec2(x + 1, y + 1)}) {
                if (!corners.Contains(corner)) continue;
                areCovered[static_cast<size_t>(corner.y - corners.y) * corners.width + (corner.x - corners.x)] = 1;
            }
        }
    }
    PaintCover(cover, painted, areCovered);
}

}  // namespace fg
