#include "play/construction/FlagRange.h"

#include <limits>

#include "data/meta/objects/Properties.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

bool TakesSoldiers(const TileInfo& tile) {
    if (!tile.IsOpenLand()) return false;
    const OSOHost* occupant = tile.buildingOccupant.Get();
    return !occupant || occupant->Container().Quick_OSO_Type().Quick_BuildType() == BuildType::Trap;
}

}  // namespace

int FlagRange::Of(const OSOHost& building) {
    constexpr int kFarthest = 50;  // maps from elsewhere may say anything, and each tile is looked at
    return std::clamp(building.Property(Properties::kSetFlagRange).value_or(0), 0, kFarthest);
}

std::vector<FlagRange::Tile> FlagRange::Tiles(const OSOHost& building) {
    std::vector<Tile> tiles;
    const int reach = Of(building);
    const float yaw = building.Root().Yaw();
    const Vec3 origin = FGCommonUtil::FootprintOrigin(building.Container().MetaID(), building.Root().Position(), yaw);
    const Vec2 middle(origin.x, origin.z);
    BuildFootprint::ForEachMapTile(building.Services().terrain.Grid(), IVec2(reach * 2), origin, yaw,
                                   [&](IVec2, IVec2 index, const TileInfo& tile) {
                                       if (glm::distance(Vec2(index) + 0.5f, middle) <= static_cast<float>(reach))
                                           tiles.push_back({index, TakesSoldiers(tile)});
                                   });
    return tiles;
}

const char* FlagRange::Refusal(const std::vector<Tile>& tiles, IVec2 index) {
    const auto found = std::ranges::find(tiles, index, &Tile::index);
    if (found == tiles.end()) return "Deed/FlagTooFar";
    return found->isFree ? nullptr : "Deed/NoPlaceForFlag";
}

IVec2 FlagRange::First(const OSOHost& building) {
    constexpr IVec2 kBefore{0, 5};
    const Node& root = building.Root();
    return FGCommonUtil::CellKeyOfObject(building.Container().MetaID(), root.Position(), root.Yaw()) + kBefore;
}

IVec2 FlagRange::Nearest(const std::vector<Tile>& tiles, IVec2 index) {
    const auto distance = [index](const Tile& tile) {
        return tile.isFree ? glm::distance(Vec2(tile.index), Vec2(index)) : std::numeric_limits<float>::infinity();
    };
    const auto nearest = std::ranges::min_element(tiles, {}, distance);
    return nearest == tiles.end() || !nearest->isFree ? index : nearest->index;
}

}  // namespace fg
