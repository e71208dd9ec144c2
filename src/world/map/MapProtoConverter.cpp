#include "world/map/MapProtoConverter.h"

#include "proto_game_core.pb.h"

namespace fg {
namespace {

void ReadLayers(const Proto_Terrain_EachTile& entry, TileInfo& tile) {
    tile.bottom = {entry.bottomlogictype(), entry.bottomdisplaytype(), entry.bottomdisplayvariety(),
                   entry.bottomdisplayrotation()};
    tile.top = {entry.toplogictype(), entry.topdisplaytype(), entry.topdisplayvariety(), entry.topdisplayrotation()};
}

}  // namespace

Proto_Terrain_SaveData MapProtoConverter::SaveToProto(MapTileGrid& grid) {
    return SaveToProto(grid, {0, 0, grid.Size().x, grid.Size().y});
}

Proto_Terrain_SaveData MapProtoConverter::SaveToProto(MapTileGrid& grid, const GridRect& tiles) {
    Proto_Terrain_SaveData saved;
    saved.mutable_tilelist()->Reserve(tiles.width * tiles.height);
    grid.ForEachTileInRect(tiles, [&](const TileInfo& tile) {
        Proto_Terrain_EachTile& entry = *saved.add_tilelist();
        entry.set_x(tile.index.x);
        entry.set_y(tile.index.y);
        entry.set_bottomlogictype(tile.bottom.logicType);
        entry.set_bottomdisplaytype(tile.bottom.displayType);
        entry.set_bottomdisplayvariety(tile.bottom.displayVariety);
        entry.set_bottomdisplayrotation(tile.bottom.displayRotation);
        entry.set_toplogictype(tile.top.logicType);
        entry.set_topdisplaytype(tile.top.displayType);
        entry.set_topdisplayvariety(tile.top.displayVariety);
        entry.set_topdisplayrotation(tile.top.displayRotation);
    });
    return saved;
}

void MapProtoConverter::LoadFromProto(const Proto_Terrain_SaveData& saved, IVec2 size, MapTileGrid& grid) {
    grid.Reset(size);
    for (const Proto_Terrain_EachTile& entry : saved.tilelist()) {
        if (TileInfo* tile = grid.Add({entry.x(), entry.y()})) ReadLayers(entry, *tile);
    }
}

GridRect MapProtoConverter::UpdateFromProto(const Proto_Terrain_SaveData& changed, MapTileGrid& grid) {
    GridRect around;
    for (const Proto_Terrain_EachTile& entry : changed.tilelist()) {
        TileInfo* tile = grid.TryGetTile({entry.x(), entry.y()});
        if (!tile) continue;
        ReadLayers(entry, *tile);
        around = around.Unite({entry.x(), entry.y(), 1, 1});
    }
    return around;
}

}  // namespace fg
