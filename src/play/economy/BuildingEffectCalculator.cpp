#include "play/economy/BuildingEffectCalculator.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/objects/Node.h"
#include "play/economy/BuildingEconomy.h"
#include "play/economy/EconomyManager.h"
#include "world/influence/InfluenceManager.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/BuildingWorkState_Cp.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

bool HasEffects(const OSOHost& host) {
    const Struct_OSO_Type& type = host.Container().Quick_OSO_Type();
    const BuildType built = type.Quick_BuildType();
    return type.category == Struct_OSO_Type::Category::Build && !host.IsDead() &&
           (built == BuildType::Economy || built == BuildType::Tower || built == BuildType::Trap);
}

void Claim(TileSubRecord::Claim& claim, IVec2 cell, bool isWorking) {
    if (!claim.isSet) claim = {.cell = cell, .isSet = true, .isWorking = isWorking};
}

void Raise(TileSubRecord::Boost& boost, float rate, bool isWorking) {
    boost.rate = std::max(boost.rate, rate);
    boost.isWorking |= isWorking;
}

}  // namespace

BuildingEffectCalculator::BuildingEffectCalculator(OSOServices& objects, EconomyManager& economy)
    : objects_(objects), economy_(economy) {
    objects.onBuildingEffectsChanged.Add(this, &BuildingEffectCalculator::MarkDirty);
    for (const OSOHost* host : objects.hosts.All()) MarkDirty(host->Container().ShiLi_Side());  // guests have them
}

void BuildingEffectCalculator::Tick() {
    if (dirty_.empty()) return;
    const std::set<Side> sides = std::exchange(dirty_, {});
    for (const Side side : sides) objects_.terrain.Grid().subRecords.Clear(side);
    for (const OSOHost* host : objects_.hosts.All()) {
        if (sides.contains(host->Container().ShiLi_Side()) && HasEffects(*host)) Paint(*host);
    }
    for (const Side side : sides) FarrowgateFacade::NOTIFY().Broadcast(Notices::kEffectsCalculated, side);
    economy_.Rebuild();
}

void BuildingEffectCalculator::Paint(const OSOHost& building) {
    const Mono_OSO_Container_Core& container = building.Container();
    const BuildingEconomy economy(building);
    const auto* state = building.TryGetComponent<BuildingWorkState_Cp>();
    const bool isWorking = !state || state->IsWorking();
    const bool isHomebase = ActorConfigTable::Get().BuildTagOf(container.MetaID()) == "Homebase_Defence";
    const float yaw = container.GetNode().Yaw();
    const Vec3 origin = FGCommonUtil::FootprintOffset(container.BuildSize(), container.GetNode().Position(), yaw);
    const IVec2 cell = FGCommonUtil::CellKey(origin);

    SideLayer<TileSubRecord>& layer = objects_.terrain.Grid().subRecords;
    const std::span<TileSubRecord> own = layer.Of(container.ShiLi_Side());
    const auto paint = [&](int range, auto change) {
        if (range <= 0 || own.empty()) return;
        BuildFootprint::ForEachMapTile(
            objects_.terrain.Grid(), IVec2(range), origin, yaw,
            [&](IVec2, IVec2 index, TileInfo& tile) { change(tile, own[layer.IndexOf(index)]); });
    };
    paint(economy.energyRange, [&](TileInfo&, TileSubRecord& record) {
        record.coverLevel = std::max(record.coverLevel, isWorking || isHomebase ? TileSubRecord::kPowered : 1);
    });
    paint(economy.woodCollectRange, [&](TileInfo& tile, TileSubRecord& record) {
        if (tile.IsTree()) Claim(record.claimA, cell, isWorking);
    });
    paint(economy.stoneCollectRange, [&](TileInfo& tile, TileSubRecord& record) {
        if (tile.IsRock()) Claim(record.claimB, cell, isWorking);
    });
    paint(economy.storageBuffRange,
          [&](TileInfo&, TileSubRecord& record) { Raise(record.boostA, economy.storageBuffRate, isWorking); });
    paint(economy.bankBuffRange,
          [&](TileInfo&, TileSubRecord& record) { Raise(record.boostB, economy.bankBuffRate, isWorking); });
}

}  // namespace fg
