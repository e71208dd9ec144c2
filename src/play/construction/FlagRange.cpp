#include "play/construction/FlagRange.h"

#include "data/meta/objects/Properties.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

bool CanStandOn(const TileInfo& tile) {
    if (!tile.IsOpenLand()) return false;
    const OSOHost* occupant = tile.buildingOccupant.Get();
    return !occupant || occupant->Container().Quick_OSO_Type().Quick_BuildType() == BuildType::Trap;
}

}  // namespace

int FlagRange::Of(const OSOHost& building) {
    return std::max(building.Property(Properties::kSetFlagRange).value_or(0), 0);
}

std::vector<FlagRange::Tile> FlagRange::Tiles(const OSOHost& building) {
    std::vector<Tile> tiles;
    const int reach = Of(building);
    const float yaw = building.Root().Yaw();
    const Vec3 origin = FGCommonUtil::FootprintOrigin(building.Container().MetaID(), building.Root().Position(), yaw);
    BuildFootprint::ForEachMapTile(building.Services().terrain.Grid(), IVec2(reach * 2), origin, yaw,
                                   [&](IVec2, IVec2 index, const TileInfo& tile) {
                                       const Vec2 middle = Vec2(index) + 0.5f;
                                       if (glm::distance(middle, Vec2(origin.x, origin.z)) <= float(reach))
                                           tiles.push_back({index, CanStandOn(tile)});
                                   });
    return tiles;
}

bool FlagRange::Allows(const OSOHost& building, IVec2 tile) {
    const std::vector<Tile> tiles = Tiles(building);
    return std::any_of(tiles.begin(), tiles.end(),
                       [&](const Tile& reached) { return reached.isAllowed && reached.index == tile; });
}

}  // namespace fg
