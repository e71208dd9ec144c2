#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "play/construction/PlacementHint.h"
#include "ui/hud/bars/ResourceAmountDisplay.h"
#include "ui/hud/marks/SceneIcons.h"
#include "world/map/BuildFootprint.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// What a gatherer lives on.
struct GatheredLand {
    ResourceKind kind;
    const PropertyKey<ShareBB_Int>& range;
    const PropertyKey<ShareBB_Float>& perTile;
    bool (*isOnTile)(const TileInfo& tile);
    TileSubRecord::Claim TileSubRecord::*claim;
    PlacementError nothingLeft;
    float height;  ///< of its symbols, over the ground
};

const GatheredLand kTrees{ResourceKind::Wood,
                          Properties::kWoodCollectRange,
                          Properties::kWoodNumEachTree,
                          [](const TileInfo& tile) { return tile.IsTree(); },
                          &TileSubRecord::claimA,
                          PlacementError::NoWoodLeft,
                          1.6f};
const GatheredLand kRocks{ResourceKind::Stone,
                          Properties::kStoneCollectRange,
                          Properties::kStoneNumEachRock,
                          [](const TileInfo& tile) { return tile.IsRock(); },
                          &TileSubRecord::claimB,
                          PlacementError::NoRockLeft,
                          1};

/// Marks the trees or rocks that a gatherer would work on here, and fainter those that others of its side have taken.
class CollectRangeHint : public PlacementHint {
  public:
    explicit CollectRangeHint(const GatheredLand& land) : land_(land) {}

    bool IsRelevant(const BuildDragContext& context) const override { return RangeOf(context) > 0; }
    void Refresh(BuildDragContext& context) override {
        const PlacementSpot& spot = context.plan.spot;
        auto& grid = GameFacade::Find<TerrainService>()->Grid();
        icons_.Clear();
        const Side side = spot.GetSide();
        const auto isTaken = [&](const TileInfo& tile) {
            return (grid.subRecords.Get(side, tile.index).*land_.claim).isSet;
        };
        grid.ForEachTile([&](const TileInfo& tile) {
            if (isTaken(tile)) Mark(tile, SceneIcons::Strength::Faint);
        });
        int free = 0;
        BuildFootprint::ForEachMapTile(grid, IVec2(RangeOf(context)), spot.position, spot.yaw,
                                       [&](IVec2, IVec2, const TileInfo& tile) {
                                           if (!land_.isOnTile(tile) || tile.buildingOccupant || isTaken(tile)) return;
                                           Mark(tile, SceneIcons::Strength::Full);
                                           ++free;
                                       });
        if (free == 0) context.AddError(land_.nothingLeft);
        const auto perTile = GameFacade::Find<OSOPropertyReader>()->TryGet(land_.perTile, "", "").value_or(0);
        const TileSubRecord::Boost& storage = grid.subRecords.Get(side, context.GetCell()).boostA;
        const float yield = static_cast<float>(free) * perTile * storage.Factor();
        (land_.kind == ResourceKind::Wood ? context.daily.wood : context.daily.stone) += yield;
    }
    void OnPreviewEnd() override { icons_.Clear(); }

  private:
    int RangeOf(const BuildDragContext& context) const {
        return GameFacade::Find<OSOPropertyReader>()->TryGet(land_.range, "", context.plan.spot.metaID).value_or(0);
    }
    void Mark(const TileInfo& tile, SceneIcons::Strength strength) {
        icons_.Add(FGCommonUtil::CellCentre(tile.index, land_.height), ResourceAmountDisplay::Symbol(land_.kind),
                   strength);
    }

    const GatheredLand& land_;
    SceneIcons icons_;
};

class WoodCollectRangeHint final : public CollectRangeHint {
  public:
    WoodCollectRangeHint() : CollectRangeHint(kTrees) {}
};
REGISTER_KIND(PlacementHint, WoodCollectRangeHint, "CollectWood");

class StoneCollectRangeHint final : public CollectRangeHint {
  public:
    StoneCollectRangeHint() : CollectRangeHint(kRocks) {}
};
REGISTER_KIND(PlacementHint, StoneCollectRangeHint, "CollectStone");

}  // namespace
}  // namespace fg
