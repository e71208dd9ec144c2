#include "play/rules/UnitSendPlanner.h"

#include "core/FGToolUtil.h"
#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

enum class Place { Portal, Homebase, Other };

Place PlaceOf(const OSOHost& host) {
    const std::string* tag = ActorConfigTable::Get().BuildTagOf(host.Container().MetaID());
    if (!tag) return Place::Other;
    return *tag == "Goblin_Portal" ? Place::Portal : tag->starts_with("Homebase_") ? Place::Homebase : Place::Other;
}

/// One of the first sort that the faction has.
const OSOHost* FindBuilding(const std::string& influenceID, std::initializer_list<Place> bestFirst) {
    std::vector<const OSOHost*> buildings;
    for (const OSOHost* host : GameFacade::Find<OSOServices>()->hosts.All()) {
        const bool isBuilt = host->Container().Quick_OSO_Type().category == Struct_OSO_Type::Category::Build;
        if (isBuilt && !host->IsDead() && host->Container().ShiLi_String() == influenceID) buildings.push_back(host);
    }
    for (Place wanted : bestFirst) {
        std::vector<const OSOHost*> found;
        std::copy_if(buildings.begin(), buildings.end(), std::back_inserter(found),
                     [&](const OSOHost* host) { return PlaceOf(*host) == wanted; });
        if (!found.empty()) return FGToolUtil::RandomItem(found);
    }
    return nullptr;
}

}  // namespace

const OSOHost* UnitSendPlanner::FindStart(const std::string& influenceID) {
    return FindBuilding(influenceID, {Place::Portal, Place::Homebase, Place::Other});
}

const OSOHost* UnitSendPlanner::FindAim(const std::string& influenceID) {
    return FindBuilding(influenceID, {Place::Homebase, Place::Portal, Place::Other});
}

std::vector<OSOCreateBatchQueue::March> UnitSendPlanner::Plan(const InfluenceData& sender) {
    std::vector<OSOCreateBatchQueue::March> marches;
    const OSOHost* start = FindStart(sender.id);
    if (!start) return marches;
    const auto& influences = *GameFacade::Find<InfluenceManager>();
    const auto* game = Mono_GamePlay_GlobalData::Current();
    for (const InfluenceData& enemy : influences.All()) {
        if (enemy.alignment == sender.alignment || !influences.IsHostile(sender.id, enemy.id)) continue;
        if (enemy.isPlayerCanJoin && !(game && game->IsAnyPlayerInShiLi(enemy.HashID()))) continue;
        const OSOHost* aim = FindAim(enemy.id);
        if (!aim) continue;
        marches.push_back({.from = start->Root().Position(),
                           .to = aim->Root().Position(),
                           .influenceID = sender.id,
                           .attackedInfluenceID = enemy.id});
    }
    return marches;
}

}  // namespace fg
