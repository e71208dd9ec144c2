#include "core/scene/GameFacade.h"
#include "core/scene/MapMode.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "play/construction/PlacementHint.h"
#include "ui/scene/SceneFlowState.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

bool IsTrapOfDefence(const std::string& metaID) {
    const auto* type = ActorConfigTable::Get().TryGet<IOSOTypeMeta>(metaID);
    return SceneFlowState::Get().scene == SceneId::RUNTIME && CurrentMapMode() == MapMode::Defence && type &&
           type->OSOType().buildInfo.type == BuildType::Trap;
}

/// Shows where there is energy, and how far a new source would carry it.
class EnergyRangeHint final : public PlacementHint {
    bool IsRelevant(const BuildDragContext& context) const override {
        const std::string& metaID = context.plan.spot.metaID;
        if (context.plan.spot.isEdited) return false;  // nothing has energy there
        const auto& properties = *GameFacade::Find<OSOPropertyReader>();
        return RangeOf(context) > 0 || properties.TryGet(Properties::kNeedsEnergy, "", metaID).value_or(false) ||
               IsTrapOfDefence(metaID);
    }

    void Refresh(BuildDragContext& context) override {
        const PlacementSpot& spot = context.plan.spot;
        auto& grid = GameFacade::Find<TerrainService>()->Grid();
        const auto paint = [&](IVec2 tile, const Color& color, int priority) {
            context.hintGrid.SetCellColor(tile, color, priority);
        };
        BuildFootprint::ForEachMapTile(grid, IVec2(RangeOf(context)), spot.position, spot.yaw,
                                       [&](IVec2, IVec2 tile, const TileInfo&) {
                                           paint(tile, GuideGridMesh::kAllowed, GuideGridMesh::kAllowedTile);
                                       });
        const Side side = spot.GetSide();
        grid.ForEachTile([&](const TileInfo& tile) {
            if (grid.HasEnergy(side, tile.index)) context.hintGrid.Enclose(tile.index);
            const OSOHost* building = tile.buildingOccupant.Get();
            if (building && building->IsShown())
                return paint(tile.index, GuideGridMesh::kBlocked, GuideGridMesh::kObstacle);
            if (grid.HasEnergy(side, tile.index))
                return paint(tile.index, GuideGridMesh::kSuitable, GuideGridMesh::kSuitableTile);
            if (grid.subRecords.Get(side, tile.index).coverLevel > 0)
                paint(tile.index, GuideGridMesh::kAllowed, GuideGridMesh::kAllowedTile);
        });
    }

    static int RangeOf(const BuildDragContext& context) {
        return GameFacade::Find<OSOPropertyReader>()
            ->TryGet(Properties::kEnergyRange, "", context.plan.spot.metaID)
            .value_or(0);
    }
};
REGISTER_KIND(PlacementHint, EnergyRangeHint, "EnergyRange");

}  // namespace
}  // namespace fg
