#pragma once
#include "render/FowTexture.h"
#include "world/map/SideLayer.h"

namespace fg {

/// Who sees from where, and how far, in tiles.
struct FowViewer {
    Side side = kNoSide;
    IVec2 tile{0};
    float range = 0;
};

/// What each side sees and knows of the land. Nobody keeps accounts of who sees a tile: all is counted anew each time.
///
///     cells.Count(viewers);
///     cells.Update(side, {side, ally});
///     if (cells.GetCell(side, tile) == FowStatus::InView) ...
class GridCellTable {
  public:
    explicit GridCellTable(IVec2 mapSize) : light_(mapSize), cells_(mapSize) {}

    /// What each side sees with its own eyes.
    void Count(const std::vector<FowViewer>& viewers);
    /// The side sees what these see now. What it has seen, and a little around it, it knows for good.
    void Update(Side side, const std::vector<Side>& seers);
    /// It knows the tile from now on.
    void Explore(Side side, IVec2 tile);
    /// On any such grid: all within the range is seen now.
    static void Light(std::span<FowStatus> tiles, IVec2 size, IVec2 middle, float range);

    IVec2 Size() const { return cells_.Size(); }
    /// The side has been updated or has explored something.
    bool Knows(Side side) const { return cells_.Has(side); }
    FowStatus GetCell(Side side, IVec2 tile) const { return cells_.Get(side, tile); }
    /// Row by row.
    std::span<const FowStatus> GetLayer(Side side) { return cells_.Of(side); }
    /// Somebody sees it, or will after a few steps.
    bool IsNearLight(IVec2 tile) const;

  private:
    SideLayer<FowStatus> light_;  ///< of its own eyes: InView, and Gray for what lies a little further
    SideLayer<FowStatus> cells_;
    std::vector<Side> lit_;  ///< who has eyes
};

}  // namespace fg
