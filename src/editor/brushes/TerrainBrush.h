#pragma once
#include <memory>
#include <vector>

#include "editor/brushes/FGEnumKeyHolder.h"
#include "world/map/MapTileGrid.h"

namespace fg {

class EditHistory;
class TerrainService;

/// Paints the land of a map: ground into the water, and hills, trees and rocks onto the ground. Ground and hills come
/// in blocks of 3 x 3 tiles. What stands on a tile protects it: only bare ground can be painted over or become water.
class TerrainBrush {
  public:
    TerrainBrush(TerrainService& terrain, EditHistory& history) : terrain_(terrain), history_(history) {}

    /// The tiles under the brush when it points at this place; they may lie outside the map.
    static GridRect Footprint(const BrushKey& brush, Vec3 ground);

    /// Calls action(ground) at every place on the way, the first too, so that quick hands leave no gaps.
    template <class Action>
    static void ForEachStep(Vec3 from, Vec3 to, Action action) {
        const int steps = std::max(1, static_cast<int>(std::ceil(glm::distance(from, to))));
        for (int i = 0; i <= steps; ++i) action(glm::mix(from, to, static_cast<float>(i) / steps));
    }

    /// What is painted from now on can be undone together.
    void BeginStroke();
    /// All the way from one place to another.
    void Paint(const BrushKey& brush, Vec3 from, Vec3 to);

  private:
    struct FormerTile {
        IVec2 index;
        TileLayer bottom, top;
    };
    using Stroke = std::vector<FormerTile>;  ///< each once

    void PaintAt(const BrushKey& brush, Vec3 ground);
    void PaintCell(const BrushKey& brush, const GridRect& cell);
    /// The cell and what may look different because of it.
    void Remember(const GridRect& cell);
    /// Everywhere in the cell; its looks are decided later.
    void Change(const GridRect& cell, TileLayer TileInfo::* layer, int logicType);
    /// As it was, but for the tiles on which something stands now.
    void TakeBack(const Stroke& stroke);

    TerrainService& terrain_;
    EditHistory& history_;
    std::shared_ptr<Stroke> stroke_;  // null until it changes something
    std::vector<bool> isKnown_;       // by place in the map: in the stroke
    bool isChanged_ = false;          // since the last ApplyEdits
};

}  // namespace fg
