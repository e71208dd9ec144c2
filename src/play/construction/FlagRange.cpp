#include "play/construction/FlagRange.h"

#include <limits>
#include <set>

#include "data/meta/objects/Properties.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

using Corner = std::pair<int, int>;

bool TakesSoldiers(const TileInfo& tile) {
    if (!tile.IsOpenLand()) return false;
    const OSOHost* occupant = tile.buildingOccupant.Get();
    return !occupant || occupant->Container().Quick_OSO_Type().Quick_BuildType() == BuildType::Trap;
}

/// The corners of tiles within reach on which somebody can walk.
std::set<Corner> WalkableCorners(Vec2 middle, int reach) {
    constexpr float kToGround = 0.3f;  // ground beside walls begins farther off
    std::set<Corner> found;
    const IVec2 first = IVec2(glm::floor(middle)) - reach, last = IVec2(glm::ceil(middle)) + reach;
    for (int x = first.x; x <= last.x; ++x) {
        for (int z = first.y; z <= last.y; ++z) {
            if (glm::distance(Vec2(x, z), middle) <= static_cast<float>(reach) &&
                Navigation::Get().FindNearest(Vec3(x, 0, z), PathfindingSetup::kGround, kToGround))
                found.insert({x, z});
        }
    }
    return found;
}

/// Where one gets on foot from the ground beside a building without leaving its range. Nobody fits through a gap of one
/// tile, so all ways lead from corner to corner.
std::set<Corner> CornersOnFoot(Vec2 building, int reach) {
    std::set<Corner> left = WalkableCorners(building, reach);
    const auto rowsAway = [building](Corner corner) {
        const Vec2 way = glm::abs(Vec2(corner.first, corner.second) - building);
        return std::max(way.x, way.y);
    };
    std::vector<Corner> reached;
    const auto nearest = std::ranges::min_element(left, {}, rowsAway);
    std::ranges::copy_if(left, std::back_inserter(reached),
                         [&](Corner corner) { return rowsAway(corner) == rowsAway(*nearest); });
    for (Corner begin : reached) left.erase(begin);
    for (size_t i = 0; i < reached.size(); ++i) {
        const auto [x, z] = reached[i];
        for (Corner next : {Corner(x - 1, z), Corner(x + 1, z), Corner(x, z - 1), Corner(x, z + 1)}) {
            if (left.erase(next)) reached.push_back(next);
        }
    }
    return {reached.begin(), reached.end()};
}

bool HasCornerIn(const std::set<Corner>& corners, IVec2 tile) {
    return corners.contains({tile.x, tile.y}) || corners.contains({tile.x + 1, tile.y}) ||
           corners.contains({tile.x, tile.y + 1}) || corners.contains({tile.x + 1, tile.y + 1});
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
    const std::set<Corner> onFoot = CornersOnFoot(middle, reach);
    const bool isEdited = building.Services().IsEdited();  // nobody walks there
    const auto refusal = [&](const TileInfo& tile) -> const char* {
        if (!TakesSoldiers(tile)) return "Deed/NoPlaceForFlag";
        return isEdited || HasCornerIn(onFoot, tile.index) ? nullptr : "Deed/NoWayToFlag";
    };
    BuildFootprint::ForEachMapTile(building.Services().terrain.Grid(), IVec2(reach * 2), origin, yaw,
                                   [&](IVec2, IVec2 index, const TileInfo& tile) {
                                       if (glm::distance(Vec2(index) + 0.5f, middle) <= static_cast<float>(reach))
                                           tiles.push_back({index, refusal(tile)});
                                   });
    return tiles;
}

const char* FlagRange::Refusal(const std::vector<Tile>& tiles, IVec2 index) {
    const auto found = std::ranges::find(tiles, index, &Tile::index);
    return found == tiles.end() ? "Deed/FlagTooFar" : found->refusal;
}

IVec2 FlagRange::Nearest(const std::vector<Tile>& tiles, IVec2 index) {
    const auto distance = [index](const Tile& tile) {
        return tile.refusal ? std::numeric_limits<float>::infinity() : glm::distance(Vec2(tile.index), Vec2(index));
    };
    const auto nearest = std::ranges::min_element(tiles, {}, distance);
    return nearest == tiles.end() || nearest->refusal ? index : nearest->index;
}

IVec2 FlagRange::First(const std::vector<Tile>& tiles, const OSOHost& building) {
    constexpr IVec2 kBefore{0, 5};
    const Node& root = building.Root();
    return Nearest(tiles,
                   FGCommonUtil::CellKeyOfObject(building.Container().MetaID(), root.Position(), root.Yaw()) + kBefore);
}

}  // namespace fg
