#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "hud/marks/SceneIcons.h"
#include "play/construction/GatheredLand.h"
#include "play/construction/PlacementHint.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// Marks the trees or rocks that a gatherer would work on here, and fainter those that others of its side have taken.
class CollectRangeHint : public PlacementHint {
  public:
    /// `height` of the symbols, over the ground.
    CollectRangeHint(const GatheredLand& land, PlacementError nothingLeft, float height)
        : land_(land), nothingLeft_(nothingLeft), height_(height) {}

    bool IsRelevant(const BuildDragContext& context) const override {
        return land_.RangeOf(context.plan.spot.metaID) > 0;
    }
    void Refresh(BuildDragContext& context) override {
        const PlacementSpot& spot = context.plan.spot;
        auto& grid = GameFacade::Find<TerrainService>()->Grid();
        icons_.Clear();
        const Side side = spot.GetSide();
        grid.ForEachTile([&](const TileInfo& tile) {
            if (land_.IsTaken(grid, side, tile.index)) Mark(tile.index, SceneIcons::Strength::Faint);
        });
        const std::vector<IVec2> free = land_.FreeTilesAround(spot, grid);
        for (IVec2 tile : free) Mark(tile, SceneIcons::Strength::Full);
        if (free.empty()) context.AddError(nothingLeft_);
        const auto perTile = GameFacade::Find<OSOPropertyReader>()->TryGet(land_.perTile, "", "").value_or(0);
        const TileSubRecord::Boost& storage = grid.subRecords.Get(side, context.GetCell()).boostA;
        const float yield = std::rint(static_cast<float>(free.size()) * perTile * storage.Factor());
        (land_.kind == ResourceKind::Wood ? context.daily.wood : context.daily.stone) += yield;
    }
    void OnPreviewEnd() override { icons_.Clear(); }

  private:
    void Mark(IVec2 tile, SceneIcons::Strength strength) {
        icons_.Add(FGCommonUtil::CellCentre(tile, height_), ResourceAmountDisplay::Symbol(land_.kind), strength);
    }

    const GatheredLand& land_;
    const PlacementError nothingLeft_;
    const float height_;
    SceneIcons icons_;
};

class WoodCollectRangeHint final : public CollectRangeHint {
  public:
    WoodCollectRangeHint() : CollectRangeHint(GatheredLand::kTrees, PlacementError::NoWoodLeft, 1.6f) {}
};
REGISTER_KIND(PlacementHint, WoodCollectRangeHint, "CollectWood");

class StoneCollectRangeHint final : public CollectRangeHint {
  public:
    StoneCollectRangeHint() : CollectRangeHint(GatheredLand::kRocks, PlacementError::NoRockLeft, 1) {}
};
REGISTER_KIND(PlacementHint, StoneCollectRangeHint, "CollectStone");

}  // namespace
}  // namespace fg
