#include <set>

#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "hud/marks/SceneIcons.h"
#include "play/construction/PlacementHint.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// Buildings that help others around them, and what those get more of. The ids are an object's, or only its kind's.
struct ServiceOfBuildings {
    const PropertyKey<ShareBB_Int>& range;
    TileSubRecord::Boost TileSubRecord::* boost;
    ResourceKind (*profitOf)(const std::string& instanceID, const std::string& metaID);  ///< Unknown for none
};

ResourceKind ProfitFromBank(const std::string& instanceID, const std::string& metaID) {
    const auto& properties = *GameFacade::Find<OSOPropertyReader>();
    const auto daily = properties.TryGet(Properties::kMaintain, instanceID, metaID).value_or(ResourceAmounts());
    return daily.gold > 0 ? ResourceKind::Gold : ResourceKind::Unknown;
}

ResourceKind ProfitFromStorage(const std::string& instanceID, const std::string& metaID) {
    const auto& properties = *GameFacade::Find<OSOPropertyReader>();
    if (properties.TryGet(Properties::kWoodCollectRange, instanceID, metaID).value_or(0)) return ResourceKind::Wood;
    if (properties.TryGet(Properties::kStoneCollectRange, instanceID, metaID).value_or(0)) return ResourceKind::Stone;
    return ResourceKind::Unknown;
}

const ServiceOfBuildings kBanks{Properties::kBankBuffRange, &TileSubRecord::boostB, ProfitFromBank};
const ServiceOfBuildings kStorages{Properties::kStorageBuffRange, &TileSubRecord::boostA, ProfitFromStorage};

/// Shows how far such buildings reach, and marks who profits: fainter from those that stand, fully from the new one.
class ServiceRangeHint : public PlacementHint {
  public:
    explicit ServiceRangeHint(const ServiceOfBuildings& service) : service_(service) {}

    bool IsRelevant(const BuildDragContext& context) const override {
        return RangeOf(context) > 0 || service_.profitOf("", context.plan.spot.metaID) != ResourceKind::Unknown;
    }
    void Refresh(BuildDragContext& context) override {
        const PlacementSpot& spot = context.plan.spot;
        OnPreviewEnd();
        auto& grid = GameFacade::Find<TerrainService>()->Grid();
        const Side side = spot.GetSide();
        grid.ForEachTile([&](const TileInfo& tile) {
            if ((grid.subRecords.Get(side, tile.index).*service_.boost).rate <= 0) return;
            Paint(context, tile);
            Mark(tile, spot, SceneIcons::Strength::Faint);
        });
        BuildFootprint::ForEachMapTile(grid, IVec2(RangeOf(context)), spot.position, spot.yaw,
                                       [&](IVec2, IVec2, const TileInfo& tile) {
                                           Paint(context, tile);
                                           const Node* helped = Mark(tile, spot, SceneIcons::Strength::Full);
                                           if (helped) icons_.AddLine(spot.position, helped->Position());
                                       });
    }
    void OnPreviewEnd() override {
        icons_.Clear();
        marked_.clear();
    }

  private:
    int RangeOf(const BuildDragContext& context) const {
        return GameFacade::Find<OSOPropertyReader>()->TryGet(service_.range, "", context.plan.spot.metaID).value_or(0);
    }

    static void Paint(BuildDragContext& context, const TileInfo& tile) {
        if (GameFacade::Find<TerrainService>()->Grid().HasEnergy(context.plan.spot.GetSide(), tile.index))
            context.hintGrid.SetCellColor(tile.index, GuideGridMesh::kInReach, GuideGridMesh::kRange);
    }

    /// The building there, if it profits and wasn't marked yet.
    const Node* Mark(const TileInfo& tile, const PlacementSpot& spot, SceneIcons::Strength strength) {
        const OSOHost* host = tile.buildingOccupant.Get();
        if (!host || host == spot.moved || host->Container().ShiLi_String() != spot.influenceID) return nullptr;
        const ResourceKind profit = service_.profitOf(host->Container().OSO_InstanceID(), host->Container().MetaID());
        const Node* top = host->Root().Find("TopPH");
        if (profit == ResourceKind::Unknown || !top || !marked_.insert(host).second) return nullptr;
        icons_.Add(top->Position(), ResourceAmountDisplay::Symbol(profit), strength);
        return &host->Root();
    }

    const ServiceOfBuildings& service_;
    SceneIcons icons_;
    std::set<const OSOHost*> marked_;
};

class BankRangeHint final : public ServiceRangeHint {
  public:
    BankRangeHint() : ServiceRangeHint(kBanks) {}
};
REGISTER_KIND(PlacementHint, BankRangeHint, "BankRange");

class StorageRangeHint final : public ServiceRangeHint {
  public:
    StorageRangeHint() : ServiceRangeHint(kStorages) {}
};
REGISTER_KIND(PlacementHint, StorageRangeHint, "StorageRange");

}  // namespace
}  // namespace fg
