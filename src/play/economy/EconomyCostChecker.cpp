#include "play/economy/EconomyCostChecker.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/MapMode.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "play/economy/EconomyManager.h"
#include "play/economy/ShareBB_ResourceStore.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/DeadReason.h"

namespace fg {
namespace {
Side SideOf(const std::string& influenceID) {
    return GameFacade::Find<InfluenceManager>()->SideOf(influenceID);
}
}  // namespace

ResourceAmounts EconomyCostChecker::DesignCost(const std::string& metaID) const {
    return properties_.TryGet(Properties::kCost, "", metaID).value_or(ResourceAmounts());
}

ResourceAmounts EconomyCostChecker::GetCostFor(const std::string& influenceID, const std::string& metaID,
                                               int count) const {
    const ResourceAmounts rise = properties_.TryGet(Properties::kExtra, "", metaID).value_or(ResourceAmounts());
    ResourceAmounts next = DesignCost(metaID) + economy_.GetBuildTagExtra(SideOf(influenceID), metaID), all;
    for (int i = 0; i < count; ++i) {
        all = all + next;
        next = next + rise;
    }
    return all;
}

ResourceAmounts EconomyCostChecker::GetUpgradeCost(const std::string& fromMetaID, const std::string& toMetaID) const {
    const ResourceAmounts before = DesignCost(fromMetaID);
    return DesignCost(toMetaID) - ResourceAmounts{.power = before.power, .population = before.population};
}

const char* EconomyCostChecker::Shortage(const std::string& influenceID, const ResourceAmounts& cost) const {
    const Side side = SideOf(influenceID);
    const ResourceAmounts& stock = store_.Get(influenceID).Value();
    const ResourceAmounts &free = economy_.GetMaintain(side), &most = economy_.GetMax(side);
    // Nobody can save up for what is more than his stores hold.
    const bool hasStores = CurrentMapMode() == MapMode::Defence && most.gold > 0;
    if (cost.gold > 0 && stock.gold < cost.gold)
        return hasStores && most.gold < cost.gold ? "Short/RoomForGold" : "Short/Gold";
    if (cost.wood > 0 && stock.wood < cost.wood) return "Short/Wood";
    if (cost.stone > 0 && stock.stone < cost.stone) return "Short/Stone";
    if (cost.iron > 0 && stock.iron < cost.iron)
        return hasStores && most.iron < cost.iron ? "Short/RoomForIron" : "Short/Iron";
    if (cost.life > 0 && stock.life < cost.life) return "Short/Life";
    if (cost.population < 0 && free.population < -cost.population) return "Short/Population";
    if (cost.power < 0 && free.power < -cost.power) return "Short/Power";
    if (cost.honor > 0 && stock.honor < cost.honor) return "Short/Honor";
    return nullptr;
}

void EconomyCostChecker::Pay(const std::string& influenceID, const ResourceAmounts& cost) {
    ResourceAmounts used = cost;
    used.power = used.population = 0;
    ShareBB_Resource& stock = store_.Get(influenceID);
    stock.SetValue(stock.Value() - used);
    isUnsettled_ = true;
}

void EconomyCostChecker::Settle() {
    if (std::exchange(isUnsettled_, false)) economy_.CountBuildings();
}

void EconomyCostChecker::RefundDemolished() {
    FarrowgateFacade::NOTIFY().AddListener(Notices::kDied, this, &EconomyCostChecker::OnDead);
}

ResourceAmounts EconomyCostChecker::GetRefund(const std::string& instanceID, const std::string& metaID) const {
    constexpr float kRefunded = 0.5f;
    const ResourceAmounts cost = properties_.TryGet(Properties::kCost, instanceID, metaID).value_or(ResourceAmounts());
    return ResourceAmounts{cost.gold, cost.wood, cost.stone, cost.iron} * kRefunded;
}

void EconomyCostChecker::OnDead(const Struct_DeadNotifyInfo& dead) {
    if (dead.deadReason != DeadReason::Demolished) return;
    ShareBB_Resource& stock = store_.Get(dead.belongInfluence);
    stock.SetValue(stock.Value() + GetRefund(dead.instanceID, dead.metaID));
}

}  // namespace fg
