#include "play/construction/placement/PlacementCheck.h"

#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "play/construction/placement/PlacementRule.h"
#include "world/fog/FogOfWarManager.h"
#include "world/influence/InfluenceManager.h"
#include "world/map/BuildFootprint.h"

namespace fg {
namespace {

class OnLand final : public PlacementRule {
    PlacementError CheckTile(const PlacementSpot& spot, IVec2, IVec2, const TileInfo& tile) const override {
        return IsFreeLand(spot, tile) ? PlacementError::None : PlacementError::InTheWay;
    }
};

std::unique_ptr<PlacementRule> RuleOf(const std::string& metaID) {
    const ActorConfigTable& tables = ActorConfigTable::Get();
    const auto* fighting = tables.TryGet<BuildItemMeta>(metaID);
    if (fighting && fighting->IsTDLargeBuilding()) return Kinds<PlacementRule>::Make("OnFoundation");
    for (const std::string& name : {metaID, tables.BuildTagOf(metaID)}) {
        if (Kinds<PlacementRule>::Has(name)) return Kinds<PlacementRule>::Make(name);
    }
    return std::make_unique<OnLand>();
}

bool NeedsEnergy(const std::string& metaID) {
    const auto* properties = GameFacade::Find<OSOPropertyReader>();
    return properties && properties->TryGet(Properties::kNeedsEnergy, "", metaID).value_or(false);
}

struct Message {
    PlacementError error;
    const char* key;
};

/// The first that applies is shown. That something is in the way comes late: one sees it anyway.
constexpr Message kMessages[] = {
    {PlacementError::OffWater, "Manual/DragDropErrorHint_Under_Water"},
    {PlacementError::OffTrack, "Manual/DragDropErrorHint_WaterPanel_Trap_On_Track"},
    {PlacementError::ForeignFoundation, "Manual/DragDropErrorHint_TD_ShooterTower_Platform_Influence_Not_Self"},
    {PlacementError::NeedsFoundation, "Manual/DragDropErrorHint_TD_ShooterTower_Need_Platform"},
    {PlacementError::NoBuildZone, "Manual/DragDropErrorHint_Under_Barren"},
    {PlacementError::NotInView, "Manual/DragDropErrorHint_Fow"},
    {PlacementError::WallTooThick, "Manual/DragDropErrorHint_Wall_Too_Thick"},
    {PlacementError::NoEnergy, "Manual/DragDropErrorHint_Tesla"},
    {PlacementError::NoWoodLeft, "Manual/DragDropErrorHint_NoWoodLeft"},
    {PlacementError::NoRockLeft, "Manual/DragDropErrorHint_NoRockLeft"},
    {PlacementError::FoundationOffHill, "Manual/DragDropErrorHint_TD_Platform_OnHill"},
    {PlacementError::OffHillEdge, "Manual/DragDropErrorHint_TrainCave_NearHill"},
    {PlacementError::BridgeEnds, "Manual/DragDropErrorHint_Bridge"},
    {PlacementError::StationOffRails, "Manual/DragDropErrorHint_TrainStation_GuidTileInTrack"},
    {PlacementError::StationTaken, "Manual/DragDropErrorHint_TrainStation_Occupy"},
    {PlacementError::NoWayUpHill, "Manual/DragDropErrorHint_TowerFoundation_HillEdge"},
    {PlacementError::InTheWay, "Manual/DragDropErrorHint_InTheWay"},
    {PlacementError::InPortalMouth, "Build/InPortalMouth"},
    {PlacementError::WithoutEnergy, "Build/WithoutEnergy"},
};

}  // namespace

Side PlacementSpot::GetSide() const {
    const auto* influences = GameFacade::Find<InfluenceManager>();
    return influences ? influences->SideOf(influenceID) : kNoSide;
}

PlacementNeeds::PlacementNeeds(const PlacementSpot& spot)
    : rule_(RuleOf(spot.metaID)), needsEnergy_(!spot.isEdited && NeedsEnergy(spot.metaID)), side_(spot.GetSide()) {
    if (const auto* sized = ActorConfigTable::Get().TryGet<IBuildSizeMeta>(spot.metaID)) size_ = sized->BuildSize();
}

uint32_t PlacementNeeds::ErrorsOf(const PlacementSpot& spot, MapTileGrid& grid, IVec2 local, IVec2 index) const {
    const TileInfo* tile = grid.TryGetTile(index);
    if (!tile) return BitOf(PlacementError::InTheWay);
    const PlacementError error = rule_->CheckTile(spot, size_, local, *tile);
    uint32_t errors = error == PlacementError::None ? 0 : BitOf(error);
    if (!spot.isEdited && tile->inNoBuildZone && rule_->IsBarredFromNoBuildZones())
        errors |= BitOf(PlacementError::NoBuildZone);
    if (!spot.isEdited && FogOfWarManager::GetTileVisibility(side_, index) != FowStatus::InView)
        errors |= BitOf(PlacementError::NotInView);
    if (needsEnergy_ && !grid.HasEnergy(side_, index)) errors |= BitOf(PlacementError::NoEnergy);
    return errors;
}

bool PlacementNeeds::MayBeMetAt(const PlacementSpot& spot, MapTileGrid& grid) const {
    return ErrorsOf(spot, grid, (size_ - 1) / 2, FGCommonUtil::CellKey(spot.position)) == 0 &&
           rule_->CheckPlace(spot, size_, grid) == 0;
}

PlacementCheck::PlacementCheck(const PlacementSpot& spot, MapTileGrid& grid, const PlacementNeeds& needs) {
    if (needs.size_ == IVec2(0)) {
        errors_ = BitOf(PlacementError::InTheWay);
        return;
    }
    BuildFootprint::ForEachCell(grid, needs.size_, spot.position, spot.yaw,
                                [&](IVec2 local, IVec2 index, const TileInfo*) {
                                    const uint32_t errors = needs.ErrorsOf(spot, grid, local, index);
                                    cells_.push_back({index, errors == 0});
                                    errors_ |= errors;
                                });
    errors_ |= needs.rule_->CheckPlace(spot, needs.size_, grid);
}

const char* PlacementCheck::ReasonOf(uint32_t errors) {
    for (const Message& message : kMessages) {
        if (errors & BitOf(message.error)) return message.key;
    }
    return nullptr;
}

}  // namespace fg
