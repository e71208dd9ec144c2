#include "play/economy/ShareBB_ResourceStore.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/MapMode.h"
#include "data/meta/objects/Properties.h"

namespace fg {
namespace {
constexpr ResourceAmounts kDefenceStart{.gold = 500, .wood = 30, .life = 1};
constexpr ResourceAmounts kTDStart{.gold = 1500, .life = 20};
}  // namespace

ShareBB_ResourceStore::ShareBB_ResourceStore(OSOPropertyReader& properties, std::span<const std::string> factions,
                                             const std::string& ownFaction)
    : ownFaction_(ownFaction) {
    for (const std::string& faction : factions) {
        auto& store = properties.globalTable.GetOrCreate(Properties::StoreOf(faction));
        stores_[faction] = &store;
        store.onChanged.Add(this, [this, faction, &store] {
            FarrowgateFacade::NOTIFY().Broadcast(Notices::kStoreChanged, store.Value(), faction);
            if (faction == ownFaction_) FarrowgateFacade::NOTIFY().Broadcast(Notices::kOwnStoreChanged);
        });
    }
}

void ShareBB_ResourceStore::SetStartAmounts() {
    const MapMode mode = CurrentMapMode();
    if (mode != MapMode::Defence && mode != MapMode::TD) {
        FGLog::LogError("Error_73687");
        return;
    }
    for (auto& [faction, store] : stores_) store->SetValue(mode == MapMode::TD ? kTDStart : kDefenceStart);
}

ShareBB_Resource& ShareBB_ResourceStore::Get(const std::string& factionID) {
    auto found = stores_.find(factionID);
    if (found != stores_.end()) return *found->second;
    FGLog::LogError("Error_72922: " + factionID);
    nobodys_.SetValue({});
    return nobodys_;
}

}  // namespace fg
