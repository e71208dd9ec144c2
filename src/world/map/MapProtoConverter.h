#pragma once
#include "world/map/MapTileGrid.h"

class Proto_Terrain_SaveData;

namespace fg {

/// Between the map's tiles and the message that maps are stored and sent in.
class MapProtoConverter {
  public:
    static Proto_Terrain_SaveData SaveToProto(MapTileGrid& grid);
    static Proto_Terrain_SaveData SaveToProto(MapTileGrid& grid, const GridRect& tiles);

    /// The map project says how large the map is. Tiles outside are left out; the last of two for one place counts.
    static void LoadFromProto(const Proto_Terrain_SaveData& saved, IVec2 size, MapTileGrid& grid);
    /// Changes the ground of tiles that are there, and gives the rectangle around them.
    static GridRect UpdateFromProto(const Proto_Terrain_SaveData& changed, MapTileGrid& grid);
};

}  // namespace fg
