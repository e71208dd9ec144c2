#pragma once
#include "editor/brushes/FGEnumKeyHolder.h"
#include "engine/base/Math.h"
#include "world/map/MapTileGrid.h"

namespace fg {

class EditedObjects;

/// Removes what stands under the brush: buildings or units, as the brush says. The caller begins the step of
/// EditHistory.
class ObjectEraser {
  public:
    ObjectEraser(MapTileGrid& grid, EditedObjects& objects) : grid_(grid), objects_(objects) {}

    static bool IsMeantBy(const BrushKey& brush) {
        return brush.layer == BrushLayer::OSO || brush.layer == BrushLayer::Unit;
    }
    /// All the way from one place to another.
    void Erase(const BrushKey& brush, Vec3 from, Vec3 to);

  private:
    void EraseFrom(const TileInfo& tile, BrushLayer layer);

    MapTileGrid& grid_;
    EditedObjects& objects_;
};

}  // namespace fg
