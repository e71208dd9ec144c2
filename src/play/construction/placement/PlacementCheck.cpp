/*
 * Gathers whatever speaks against a spot as bits of one number. RuleOf chooses the PlacementRule
 * for the metaID; the constructor asks it about each tile, adds the checks shared by all rules,
 * and at the end asks it about the place as a whole. Any bit bars the spot, and ReasonOf picks one
 * text for them by the order of kMessages.
 */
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

// The order decides: a large tower-defence building gets OnFoundation whatever rule its metaID
// has, then a rule named like the metaID goes before one named like its build tag, and OnLand
// takes the rest. So a plain building tagged "Bridge_Wood" gets the Bridge rule unless its own
// metaID has one.
std::unique_ptr<PlacementRule> RuleOf(const std::string& metaID) {
    const ActorConfigTable& tables = ActorConfigTable::Get();
    const auto* fighting = tables.TryGet<BuildItemMeta>(metaID);
    if (fighting && fighting->IsTDLargeBuilding()) return Kinds<PlacementRule>::Make("OnFoundation");
    for (const std::string& name : {metaID, tables.BuildTagOf(metaID)}) {
        if (Kinds<PlacementRule>::Has(name)) return Kinds<PlacementRule>::Make(name);
    }
    return std::make_unique<OnLand>();
}

// Also false when there is no OSOPropertyReader, or when the property isn't set for this metaID.
bool NeedsEnergy(const std::string& metaID) {
    const auto* properties = GameFacade::Find<OSOPropertyReader>();
    return properties && properties->TryGet(Properties::kNeedsEnergy, "", metaID).value_or(false);
}

// A new PlacementError needs a row in the table below: for a bit without one ReasonOf returns
// null, and the spot would be barred with no text to say why.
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

PlacementCheck::PlacementCheck(const PlacementSpot& spot, MapTileGrid& grid) {
    const auto* sized = ActorConfigTable::Get().TryGet<IBuildSizeMeta>(spot.metaID);
    // Without a size there is no footprint to walk over, so the spot is barred and Cells() stays
    // empty.
    if (!sized) {
        errors_ = BitOf(PlacementError::InTheWay);
        return;
    }
    const IVec2 size = sized->BuildSize();
    const std::unique_ptr<PlacementRule> rule = RuleOf(spot.metaID);
    const bool needsEnergy = !spot.isEdited && NeedsEnergy(spot.metaID);
    const Side side = spot.GetSide();
    const auto errorsOf = [&](IVec2 local, IVec2 index, const TileInfo* tile) {
        // Has to come first, since the rule takes the tile by reference. A footprint that sticks
        // out over the edge of the map is barred, however good its other tiles are.
        if (!tile) return BitOf(PlacementError::InTheWay);
        const PlacementError error = rule->CheckTile(spot, size, local, *tile);
        uint32_t errors = error == PlacementError::None ? 0 : BitOf(error);
        // From here on the bits add up with that of the rule, so one tile can have several faults.
        // What is edited skips zone, view and energy; for it only the rule and the edge of the map
        // count.
        if (!spot.isEdited && tile->inNoBuildZone && rule->IsBarredFromNoBuildZones())
            errors |= BitOf(PlacementError::NoBuildZone);
        if (!spot.isEdited && FogOfWarManager::GetTileVisibility(side, index) != FowStatus::InView)
            errors |= BitOf(PlacementError::NotInView);
        // Each tile of the footprint needs energy of its own, not just one of them.
        if (needsEnergy && !grid.HasEnergy(side, index)) errors |= BitOf(PlacementError::NoEnergy);
        return errors;
    };
    BuildFootprint::ForEachCell(grid, size, spot.position, spot.yaw,
                                [&](IVec2 local, IVec2 index, const TileInfo* tile) {
                                    const uint32_t errors = errorsOf(local, index, tile);
                                    cells_.push_back({index, errors == 0});
                                    errors_ |= errors;
                                });
    // Asked even if tiles have failed, so that its bits join theirs. It doesn't touch cells_: a
    // foundation in the middle of a hill can have all its cells free and still not be placeable.
    errors_ |= rule->CheckPlace(spot, size, grid);
}

const char* PlacementCheck::ReasonOf(uint32_t errors) {
    // The table's order counts, not the numbers: of NotInView (bit 5) and InTheWay (bit 31) the
    // first is told. FoundationDropCheck sets NeedsFoundation along with ForeignFoundation, and
    // the latter is told because its row comes earlier.
    for (const Message& message : kMessages) {
        if (errors & BitOf(message.error)) return message.key;
    }
    return nullptr;
}

}  // namespace fg
