#include "play/economy/EconomyManager.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/objects/Node.h"
#include "play/economy/BuildingEconomy.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/BuildingWorkState_Cp.h"
#include "world/objects/components/OSO_CP_EconomyEnhance.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

const ResourceAmounts kNothing;
constexpr float kMoreWood = 0.3f, kMoreStone = 0.25f;  // that extended gatherers get out of each tree and rock

/// What a building still costs while it is of no use.
ResourceAmounts CostsOf(const ResourceAmounts& maintain) {
    return {.gold = std::min(maintain.gold, 0.0f),
            .wood = std::min(maintain.wood, 0.0f),
            .stone = std::min(maintain.stone, 0.0f),
            .iron = std::min(maintain.iron, 0.0f),
            .power = std::min(maintain.power, 0.0f),
            .population = std::min(maintain.population, 0.0f)};
}

ResourceAmounts Least(const ResourceAmounts& a, const ResourceAmounts& b) {
    return {.gold = std::min(a.gold, b.gold),
            .wood = std::min(a.wood, b.wood),
            .stone = std::min(a.stone, b.stone),
            .iron = std::min(a.iron, b.iron),
            .power = std::min(a.power, b.power),
            .population = std::min(a.population, b.population)};
}

/// Null for a first level, and for what has no levels.
const std::string* LevelBefore(const std::string& metaID) {
    const auto* record = ActorConfigTable::Get().TryGet<IBuildLevelMeta>(metaID);
    if (!record || record->Level() < 2) return nullptr;
    const auto* before =
        ActorConfigTable::Get().Derived().buildTags.TryGetByLevel(record->BuildTag(), record->Level() - 1);
    return before ? &before->MetaID() : nullptr;
}

std::string TagOf(const std::string& metaID) {
    const std::string& tag = ActorConfigTable::Get().BuildTagOf(metaID);
    return tag.empty() ? metaID : tag;
}

IVec2 TileOf(const OSOHost& building) {
    const Node& node = building.Container().GetNode();
    return FGCommonUtil::CellKeyOfObject(building.Container().MetaID(), node.Position(), node.Yaw());
}

}  // namespace

const EconomyManager::Totals& EconomyManager::TotalsOf(Side side) const {
    static const Totals kNone;
    return side < totals_.size() ? totals_[side] : kNone;
}

const ResourceAmounts& EconomyManager::GetBuildTagExtra(Side side, const std::string& metaID) const {
    const auto& extras = TotalsOf(side).extras;
    const auto extra = extras.find(TagOf(metaID));
    return extra == extras.end() ? kNothing : extra->second;
}

void EconomyManager::Rebuild() {
    CountLand();
    CountBuildings();
}

void EconomyManager::CountBuildings() {
    totals_.assign(GameFacade::Find<InfluenceManager>()->All().size(), {});
    for (size_t side = 0; side < std::min(totals_.size(), fromLand_.size()); ++side)
        totals_[side].maintain = fromLand_[side];
    for (const OSOHost* host : objects_.hosts.All()) {
        if (host->Container().Quick_OSO_Type().category == Struct_OSO_Type::Category::Build && !host->IsDead())
            Count(*host);
    }
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kEconomyCounted);
}

void EconomyManager::Count(const OSOHost& building) {
    const Mono_OSO_Container_Core& container = building.Container();
    const Side side = container.ShiLi_Side();
    if (side >= totals_.size()) return;
    const BuildingEconomy own = EconomyOf(building);
    Totals& totals = totals_[side];
    ResourceAmounts& extra = totals.extras[TagOf(container.MetaID())];
    extra = extra + own.extra;
    totals.maintain = totals.maintain + own.maintain;
    totals.most = totals.most + own.most;
}

/// As it works now. One that is being improved goes on as its last level did.
BuildingEconomy EconomyManager::EconomyOf(const OSOHost& building) const {
    const Mono_OSO_Container_Core& container = building.Container();
    BuildingEconomy own(building);
    const auto* work = building.TryGetComponent<BuildingWorkState_Cp>();
    const BuildingWorkState state = work ? work->State() : BuildingWorkState::WORKING;
    if (state == BuildingWorkState::NOT_WORKING_DURING_BUILD || state == BuildingWorkState::NOT_WORKING_NO_POWER) {
        const std::string* before =
            state == BuildingWorkState::NOT_WORKING_DURING_BUILD ? LevelBefore(container.MetaID()) : nullptr;
        const auto of = [&](const PropertyKey<ShareBB_Resource>& key) {
            return objects_.properties.TryGet(key, "", *before).value_or(ResourceAmounts());
        };
        own.maintain = before ? Least(own.maintain, of(Properties::kMaintain)) : CostsOf(own.maintain);
        own.most = before ? of(Properties::kMaxStored) : ResourceAmounts();
    }
    const MapTileGrid& grid = objects_.terrain.Grid();
    const IVec2 tile = TileOf(building);
    if (!grid.TryGetTile(tile)) {
        FGLog::LogError("Error_17119");
        own.maintain = own.most = {};
        return own;
    }
    if (own.maintain.gold > 0) own.maintain.gold *= grid.subRecords.Get(container.ShiLi_Side(), tile).boostB.Factor();
    return own;
}

const EconomyManager::Gathered& EconomyManager::GatheredBy(const OSOHost& building) const {
    static const Gathered kNone;
    const IVec2 tile = TileOf(building);
    const auto gathered = gathered_.find({tile.x, tile.y});
    return gathered == gathered_.end() ? kNone : gathered->second;
}

ResourceAmounts EconomyManager::GetDailyOf(const OSOHost& building) const {
    return EconomyOf(building).maintain + GatheredBy(building).daily;
}

float EconomyManager::GetDailyGoldOf(const OSOHost& building, const std::string& metaID) {
    const Mono_OSO_Container_Core& container = building.Container();
    return GetDailyGoldAt(container.ShiLi_Side(), TileOf(building), metaID, container.OSO_InstanceID());
}

float EconomyManager::GetDailyGoldAt(Side side, IVec2 tile, const std::string& metaID, const std::string& instanceID) {
    const auto& properties = *GameFacade::Find<OSOPropertyReader>();
    const float gold = properties.TryGet(Properties::kMaintain, instanceID, metaID).value_or(kNothing).gold;
    if (gold <= 0) return gold;
    const float ofItself = properties.TryGet(Properties::kBankBuffRate, instanceID, metaID).value_or(0);
    const float around = GameFacade::Find<TerrainService>()->Grid().subRecords.Get(side, tile).boostB.Factor();
    return gold * std::max(around, ofItself);
}

ResourceAmounts EconomyManager::GainOfEnhancing(const OSOHost& building) const {
    return building.Property(Properties::kMaintainEnhance).value_or(kNothing) + GatheredBy(building).gain;
}

float EconomyManager::PerTile(const PropertyKey<ShareBB_Float>& key) const {
    return objects_.properties.TryGet(key, "", "").value_or(0);
}

void EconomyManager::CountLand() {
    const size_t sides = GameFacade::Find<InfluenceManager>()->All().size();
    fromLand_.assign(sides, {});
    gathered_.clear();
    const float wood = PerTile(Properties::kWoodNumEachTree), stone = PerTile(Properties::kStoneNumEachRock);
    const MapTileGrid& grid = objects_.terrain.Grid();
    const auto isExtended = [&](IVec2 gatherer) {
        const TileInfo* tile = grid.TryGetTile(gatherer);
        return tile && tile->buildingOccupant && OSO_CP_EconomyEnhance::Counts(*tile->buildingOccupant);
    };
    grid.ForEachTile([&](const TileInfo& tile) {
        if (tile.buildingOccupant || !(tile.IsTree() || tile.IsRock())) return;
        for (Side side = 0; side < sides; ++side) {
            const TileSubRecord& record = grid.subRecords.Get(side, tile.index);
            const TileSubRecord::Claim& claim = tile.IsTree() ? record.claimA : record.claimB;
            if (!claim.isSet) continue;
            const auto part = tile.IsTree() ? &ResourceAmounts::wood : &ResourceAmounts::stone;
            const float boost = grid.subRecords.Get(side, claim.cell).boostA.Factor();
            const float gain = boost * (tile.IsTree() ? kMoreWood : kMoreStone);
            Gathered& gathered = gathered_[{claim.cell.x, claim.cell.y}];
            gathered.gain.*part += gain;
            if (!claim.isWorking) continue;
            const float yield = boost * (tile.IsTree() ? wood : stone) + (isExtended(claim.cell) ? gain : 0);
            gathered.daily.*part += yield;
            fromLand_[side].*part += yield;
        }
    });
}

}  // namespace fg
