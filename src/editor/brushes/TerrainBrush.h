#pragma once
#include <vector>

#include "editor/brushes/FGEnumKeyHolder.h"
#include "world/map/MapTileGrid.h"

namespace fg {

class TerrainService;

/// Paints the land of a map: ground into the water, and hills, trees and rocks onto the ground. Ground and hills come
/// in blocks of 3 x 3 tiles. What stands on a tile protects it: only bare ground can be painted over or become water.
class TerrainBrush {
  public:
    explicit TerrainBrush(TerrainService& terrain) : terrain_(terrain) {}

    /// The tiles under the brush when it points at this place; they may lie outside the map.
    static GridRect Footprint(const BrushKey& brush, Vec3 ground);

    /// What is painted from now on can be undone together.
    void BeginStroke();
    /// All the way from one place to another, so that quick hands leave no gaps.
    void Paint(const BrushKey& brush, Vec3 from, Vec3 to);
    /// Takes back the latest stroke, but for the tiles on which somebody has built since.
    void UndoStroke();

  private:
    struct FormerTile {
        IVec2 index;
        TileLayer bottom, top;
    };
    struct Stroke {
        std::vector<FormerTile> tiles;  ///< each once
        std::vector<bool> isKnown;      ///< by place in the map
    };

    void PaintAt(const BrushKey& brush, Vec3 ground);
    void PaintCell(const BrushKey& brush, const GridRect& cell);
    /// The cell and what may look different because of it.
    void Remember(const GridRect& cell);
    /// Everywhere in the cell; its looks are decided later.
    void Change(const GridRect& cell, TileLayer TileInfo::*layer, int logicType);

    TerrainService& terrain_;
    std::vector<Stroke> strokes_;
    bool isChanged_ = false;  // since the last ApplyEdits
};

}  // namespace fg
