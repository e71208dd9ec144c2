/*
 * Scatters randomly drawn units over the free tiles of the map as one undoable step. Start turns
 * the percentage into a chance for each tile and starts a routine on OSOServices. The routine goes
 * through the tiles, draws a unit by its rate, checks that it has room and spawns it, with a pause
 * of a frame after every 30 units.
 */
#include "editor/fill/FillMapScatter.h"

#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/records/UnitMeta.h"
#include "editor/brushes/EditHistory.h"
#include "engine/base/Random.h"
#include "engine/frame/Routine.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

constexpr float kMostTilesTried = 0.05f;  // of all
constexpr int kMostAFrame = 30;

struct Rate {
    const char* name;
    int share;
};
// Indexed by FillMapRate, so the order must match the enum.
constexpr Rate kRates[] = {{"Rare", 11}, {"Low", 31}, {"Middle", 61}, {"High", 91}};

const Rate& RateOf(const FillMapUnitEntry& unit) {
    return kRates[static_cast<size_t>(unit.rate)];
}

// Draws by share. With a Rare and a High unit the total is 102; a draw of 50 passes the first,
// leaves 39 and stops at the second, as 39 is below 91. The list must not be empty, which Start
// ensures.
const UnitMeta& Draw(const std::vector<FillMapUnitEntry>& units) {
    int total = 0;
    for (const FillMapUnitEntry& unit : units) total += RateOf(unit).share;
    int left = Random::Get().Index(total);
    auto drawn = units.begin();
    while (left >= RateOf(*drawn).share) left -= RateOf(*drawn++).share;
    return *drawn->record;
}

bool IsFree(const TileInfo* tile) {
    return tile && tile->IsOpenLand() && !tile->buildingOccupant && !tile->foundationOccupant;
}

bool HasRoom(const MapTileGrid& grid, IVec2 first, IVec2 size) {
    for (int x = 0; x < size.x; ++x) {
        for (int y = 0; y < size.y; ++y) {
            // Tiles off the map count as taken, so a large unit cannot hang over the edge.
            if (!IsFree(grid.TryGetTile(first + IVec2(x, y)))) return false;
        }
    }
    return true;
}

Vec3 PlaceOn(IVec2 first, IVec2 size) {
    // Size 3 from (4, 4) gives the cell (5, 5); size 2 gives (4, 4), as the division rounds down.
    const IVec2 middle = first + (size - 1) / 2;
    return FGCommonUtil::FootprintCentreFromCell(size, FGCommonUtil::CellCentre(middle), 0);
}

// Takes the faction and the units by value, as it goes on after its caller has returned.
Routine<> Scatter(OSOServices& objects, std::string faction, std::vector<FillMapUnitEntry> units, float chance) {
    const MapTileGrid& grid = objects.terrain.Grid();
    std::vector<uint32_t> placed;
    for (int x = 0; x < grid.Size().x; ++x) {
        for (int y = 0; y < grid.Size().y; ++y) {
            if (Random::Get().Fraction() > chance) continue;
            const UnitMeta& unit = Draw(units);
            if (!HasRoom(grid, {x, y}, unit.BuildSize())) continue;
            const OSOHost* host = objects.facade.SpawnOnServer(
                {.position = PlaceOn({x, y}, unit.BuildSize()), .metaID = unit.metaID, .shili = faction});
            if (!host) continue;
            // IDs rather than pointers, as a unit may be gone by the time of the undo.
            placed.push_back(host->Container().UniqueID());
            if (placed.size() % kMostAFrame == 0) co_await NextFrame();
        }
    }
    auto& history = *GameFacade::Find<EditHistory>();
    // Begun only after the last unit, so that edits made while units still appear do not share a
    // step with them.
    history.Begin();
    history.Add([&objects, placed] {
        for (uint32_t id : placed) {
            if (OSOHost* host = objects.hosts.GetHost(id)) objects.facade.Remove(*host);
        }
    });
}

}  // namespace

void FillMapUnitEntry::NextRate() {
    rate = static_cast<FillMapRate>((static_cast<size_t>(rate) + 1) % std::size(kRates));
}

std::string FillMapUnitEntry::RateName() const {
    return MetaI18N::Translate(std::string("Dialog/Unit/FillMap/Rate/") + RateOf(*this).name);
}

void FillMapScatter::Start(const std::string& faction, std::vector<FillMapUnitEntry> units, int percent) {
    if (units.empty()) return;
    // At 60 percent the chance is 0.03, which is about 300 tries on a map of 100 x 100 tiles.
    const float chance = static_cast<float>(glm::clamp(percent, 1, 100)) / 100 * kMostTilesTried;
    auto& objects = *GameFacade::Find<OSOServices>();
    StartRoutine(&objects, Scatter(objects, faction, std::move(units), chance));
}

}  // namespace fg
