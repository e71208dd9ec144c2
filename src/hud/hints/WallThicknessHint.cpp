#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "play/construction/PlacementHint.h"
#include "play/construction/placement/WallGap.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// Marks where walls would become too thick.
class WallThicknessHint final : public PlacementHint {
    bool IsRelevant(const BuildDragContext& context) const override {
        const PlacementSpot& spot = context.plan.spot;
        return ActorConfigTable::Get().BuildTagOf(spot.metaID) == "Wall" && !spot.isEdited;
    }
    void Refresh(BuildDragContext& context) override {
        const MapTileGrid& grid = GameFacade::Find<TerrainService>()->Grid();
        grid.ForEachTile([&](const TileInfo& tile) {
            if (!tile.buildingOccupant || !WallGap::IsWall(grid, tile.index)) return;
            for (IVec2 way : {IVec2(1, 0), IVec2(-1, 0), IVec2(0, 1), IVec2(0, -1)}) {
                for (int i = 1; i <= WallGap::kLength; ++i) MarkGap(context, grid, tile.index + way * i);
            }
        });
    }
    static void MarkGap(BuildDragContext& context, const MapTileGrid& grid, IVec2 tile) {
        if (grid.TryGetTile(tile) && WallGap::IsInGap(grid, tile))
            context.hintGrid.SetCellColor(tile, GuideGridMesh::kBlocked, GuideGridMesh::kObstacle);
    }
};
REGISTER_KIND(PlacementHint, WallThicknessHint, "WallThickness");

}  // namespace
}  // namespace fg
