#include "play/construction/GatheredLand.h"

#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"

namespace fg {

const GatheredLand GatheredLand::kTrees{ResourceKind::Wood, Properties::kWoodCollectRange, Properties::kWoodNumEachTree,
                                        [](const TileInfo& tile) { return tile.IsTree(); }, &TileSubRecord::claimA};
const GatheredLand GatheredLand::kRocks{ResourceKind::Stone, Properties::kStoneCollectRange,
                                        Properties::kStoneNumEachRock,
                                        [](const TileInfo& tile) { return tile.IsRock(); }, &TileSubRecord::claimB};

const GatheredLand* GatheredLand::Of(const std::string& metaID) {
    for (const GatheredLand* land : {&kTrees, &kRocks}) {
        if (land->RangeOf(metaID) > 0) return land;
    }
    return nullptr;
}

int GatheredLand::RangeOf(const std::string& metaID) const {
    return GameFacade::Find<OSOPropertyReader>()->TryGet(range, "", metaID).value_or(0);
}

bool GatheredLand::IsTaken(const MapTileGrid& grid, Side side, IVec2 tile) const {
    return (grid.subRecords.Get(side, tile).*claim).isSet;
}

std::vector<IVec2> GatheredLand::FreeTilesAround(const PlacementSpot& spot, MapTileGrid& grid) const {
    std::vector<IVec2> free;
    const Side side = spot.GetSide();
    BuildFootprint::ForEachMapTile(grid, IVec2(RangeOf(spot.metaID)), spot.position, spot.yaw,
                                   [&](IVec2, IVec2 index, const TileInfo& tile) {
                                       if (isOnTile(tile) && !tile.buildingOccupant && !IsTaken(grid, side, index))
                                           free.push_back(index);
                                   });
    return free;
}

}  // namespace fg
