/*
 * Walks over the footprint and compares the foundation under each tile with the one before,
 * stopping at the first fault.
 */
#include "play/construction/placement/FoundationDropCheck.h"

#include "world/map/BuildFootprint.h"

namespace fg {

uint32_t FoundationDropCheck::Check(MapTileGrid& grid, IVec2 size, Vec3 position, float yaw, const OSOHost* moved,
                                    const std::function<bool(const OSOHost& foundation)>& isOwn) {
    const OSOHost* foundation = nullptr;
    uint32_t errors = 0;
    BuildFootprint::ForEachMapTile(grid, size, position, yaw, [&](IVec2, IVec2, const TileInfo& tile) {
        if (errors) return;
        const OSOHost* standing = tile.buildingOccupant.Get();
        // Another building on the tile makes this null, so it is reported just like a tile without
        // a foundation.
        const OSOHost* here = standing && standing != moved ? nullptr : tile.foundationOccupant.Get();
        if (!here || (foundation && here != foundation)) {
            errors = BitOf(PlacementError::NeedsFoundation);
        } else if (foundation && !isOwn(*foundation)) {
            // On the first tile foundation is still null, so isOwn is asked from the second on.
            // Both bits together give 2 + 128 = 130.
            errors = BitOf(PlacementError::NeedsFoundation) | BitOf(PlacementError::ForeignFoundation);
        }
        foundation = here;
    });
    return errors;
}

}  // namespace fg
