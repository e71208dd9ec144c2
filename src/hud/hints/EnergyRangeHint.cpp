#include "core/scene/GameFacade.h"
#include "core/scene/MapMode.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "play/construction/PlacementHint.h"
#include "ui/scene/SceneFlowState.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

bool IsTrapOfDefence(const std::string& metaID) {
    const auto* type = ActorConfigTable::Get().TryGet<IOSOTypeMeta>(metaID);
    return SceneFlowState::Get().scene == SceneId::RUNTIME && CurrentMapMode() == MapMode::Defence && type &&
           type->OSOType().buildInfo.type == BuildType::Trap;
}

template <class Value>
typename Value::Type Read(const BuildDragContext& context, const PropertyKey<Value>& key) {
    const auto& properties = *GameFacade::Find<OSOPropertyReader>();
    return properties.TryGet(key, "", context.plan.spot.metaID).value_or(typename Value::Type());
}

/// On a map that is being made no building works yet: those of the plan's side show how far their energy will reach.
void SpreadEnergy(const PlacementSpot& spot, MapTileGrid& grid) {
    SideLayer<TileSubRecord>& layer = grid.subRecords;
    const Side side = spot.GetSide();
    if (side == kNoSide) return;  // damaged maps have things of sides that aren't there
    const std::span<TileSubRecord> own = layer.Of(side);
    std::ranges::fill(own, TileSubRecord());
    for (const OSOHost* source : GameFacade::Find<OSOServices>()->hosts.All()) {
        if (source->Container().ShiLi_Side() != side || source == spot.moved.Get()) continue;
        const Vec3 place = source->Root().Position();
        const float yaw = source->Root().Yaw();
        const int range = source->Property(Properties::kEnergyRange).value_or(0);
        BuildFootprint::ForEachMapTile(
            grid, IVec2(range), FGCommonUtil::FootprintOffset(source->Container().BuildSize(), place, yaw), yaw,
            [&](IVec2, IVec2 tile, const TileInfo&) { own[layer.IndexOf(tile)].coverLevel = TileSubRecord::kPowered; });
    }
}

/// Shows where there is energy, and how far a new source would carry it.
class EnergyRangeHint final : public PlacementHint {
    bool IsRelevant(const BuildDragContext& context) const override {
        return Read(context, Properties::kEnergyRange) > 0 || Read(context, Properties::kNeedsEnergy) ||
               IsTrapOfDefence(context.plan.spot.metaID);
    }

    void Refresh(BuildDragContext& context) override {
        const PlacementSpot& spot = context.plan.spot;
        auto& grid = GameFacade::Find<TerrainService>()->Grid();
        const Side side = spot.GetSide();
        if (spot.isEdited) {
            SpreadEnergy(spot, grid);
            if (!grid.HasEnergy(side, context.GetCell()) && IsIdleWithoutEnergy(context))
                context.AddError(PlacementError::WithoutEnergy);
        }
        const auto paint = [&](IVec2 tile, const Color& color, int priority) {
            context.hintGrid.SetCellColor(tile, color, priority);
        };
        BuildFootprint::ForEachMapTile(grid, IVec2(Read(context, Properties::kEnergyRange)), spot.position, spot.yaw,
                                       [&](IVec2, IVec2 tile, const TileInfo&) {
                                           paint(tile, GuideGridMesh::kAllowed, GuideGridMesh::kAllowedTile);
                                       });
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

    /// Barracks send their soldiers nevertheless.
    static bool IsIdleWithoutEnergy(const BuildDragContext& context) {
        return Read(context, Properties::kNeedsEnergy) && Read(context, Properties::kSetFlagRange) == 0;
    }
};
REGISTER_KIND(PlacementHint, EnergyRangeHint, "EnergyRange");

}  // namespace
}  // namespace fg
