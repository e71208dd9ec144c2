#pragma once
#include "data/meta/FGCommonUtil.h"
#include "world/map/MapTileGrid.h"

namespace fg {

/// Which tiles something of `size` tiles covers that stands on the tile at `position`, turned by `yaw` degrees. Of an
/// even side the tile is the lower of the two in the middle.
class BuildFootprint {
  public:
    /// Calls visit(local cell, tile's index, tile or null where there is none) for each, column by column.
    template <class Visit>
    static void ForEachCell(MapTileGrid& grid, IVec2 size, Vec3 position, float yaw, Visit visit) {
        Vec3 centre = FGCommonUtil::SnapToCellCentre(position);
        float sine = std::sin(yaw * kDegrees), cosine = std::cos(yaw * kDegrees);
        IVec2 before = (size - 1) / 2;
        for (int i = 0; i < size.x; ++i) {
            for (int j = 0; j < size.y; ++j) {
                Vec2 local = IVec2(i, j) - before;
                Vec3 place(centre.x + local.x * cosine + local.y * sine, 0,
                           centre.z - local.x * sine + local.y * cosine);
                IVec2 index = FGCommonUtil::CellKey(place);
                visit(IVec2(i, j), index, grid.TryGetTile(index));
            }
        }
    }
    /// The same for those that exist. The size may be any, as maps from elsewhere say how far something reaches.
    template <class Visit>
    static void ForEachMapTile(MapTileGrid& grid, IVec2 size, Vec3 position, float yaw, Visit visit) {
        const IVec2 whole(2 * (grid.Size().x + grid.Size().y));  // covers the map from each of its tiles
        ForEachCell(grid, glm::min(size, whole), position, yaw, [&](IVec2 local, IVec2 index, TileInfo* tile) {
            if (tile) visit(local, index, *tile);
        });
    }
};

}  // namespace fg
