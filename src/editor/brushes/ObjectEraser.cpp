/*
 * Walks the way of a stroke step by step and removes objects of one category from the tiles under
 * the brush. Footprints along the way may overlap, so a tile can be visited more than once.
 */
#include "editor/brushes/ObjectEraser.h"

#include "editor/brushes/TerrainBrush.h"
#include "editor/objects/EditedObjects.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

void ObjectEraser::Erase(const BrushKey& brush, Vec3 from, Vec3 to) {
    TerrainBrush::ForEachStep(from, to, [&](Vec3 ground) {
        grid_.ForEachTileInRect(TerrainBrush::Footprint(brush, ground),
                                [&](const TileInfo& tile) { EraseFrom(tile, brush.layer); });
    });
}

void ObjectEraser::EraseFrom(const TileInfo& tile, BrushLayer layer) {
    using Category = Struct_OSO_Type::Category;
    // Any layer but OSO means units here, so callers ask IsMeantBy first.
    const Category erased = layer == BrushLayer::OSO ? Category::Build : Category::Unit;
    // What stands on a foundation goes before it.
    for (const Ref<OSOHost>& slot : {tile.buildingOccupant, tile.foundationOccupant, tile.waterOccupant}) {
        // The list was copied before the first removal, so slots that get cleared on the tile do
        // not disturb the loop.
        if (slot && slot->Container().Quick_OSO_Type().category == erased) objects_.Remove(*slot);
    }
}

}  // namespace fg
