#include "play/economy/Economy.h"

#include "core/scene/GameFacade.h"
#include "core/scene/SceneTicks.h"
#include "engine/net/Net.h"
#include "play/economy/BuildingEffectCalculator.h"
#include "play/economy/EconomyCostChecker.h"
#include "play/economy/EconomyManager.h"
#include "play/economy/ShareBB_ResourceStore.h"
#include "services/maps/saves/RuntimeSaveLoader.h"
#include "world/influence/GamePlayers.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOServices.h"

namespace fg {

void StartEconomy() {
    auto& objects = *GameFacade::Find<OSOServices>();
    std::vector<std::string> factions;
    for (const InfluenceData& influence : GameFacade::Find<InfluenceManager>()->All()) factions.push_back(influence.id);
    auto& store =
        GameFacade::Create<ShareBB_ResourceStore>(objects.properties, factions, GamePlayers::Self().influenceID);
    auto& economy = GameFacade::Create<EconomyManager>(objects);
    auto& effects = GameFacade::Create<BuildingEffectCalculator>(objects, economy);
    auto& costs = GameFacade::Create<EconomyCostChecker>(objects.properties, economy, store);
    GameFacade::Find<SceneTicks>()->Add(TickStep::BuildingEffects, &effects, &BuildingEffectCalculator::Tick);
    if (!Net::Get().IsServer()) return;
    costs.RefundDemolished();
    if (RuntimeSaveLoader::IsNewGame()) store.SetStartAmounts();
}

}  // namespace fg
