#include "play/economy/AnALevelDisplay.h"

#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/ui/text/Texts.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "world/combat/OSO_CP_SceneIcon.h"
#include "world/influence/GamePlayers.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

std::string AnALevelDisplay::Symbol(int type) {
    const std::string attack = OSO_CP_SceneIcon::kAttack, armour = OSO_CP_SceneIcon::kArmour;
    return type == LevelUp::kHomebase ? armour : type == LevelUp::kHero ? attack + armour : attack;
}

std::string AnALevelDisplay::Step(const LevelUp& what) {
    const int level = what.Level(GamePlayers::Self());
    return fmt::format("{}<icon=arrow-right><color=good>{}</color>", level, level + 1);
}

std::string AnALevelDisplay::Price(const LevelUp& what) {
    return ResourceAmountDisplay::Price(what.Price(GamePlayers::Self()));
}

std::string AnALevelDisplay::Gain(const LevelUp& what) {
    const OSOHost* building = GameFacade::Find<OSOServices>()->hosts.GetHost(what.uniqueID);
    const bool isHook =
        building && ActorConfigTable::Get().BuildTagOf(building->Container().MetaID()) == "WaterPanelTrap";
    return Texts::Get().Find(what.type == LevelUp::kHomebase ? "AnA/MoreArmour"
                             : what.type == LevelUp::kHero   ? "AnA/MoreOfBoth"
                             : isHook                        ? "AnA/MorePull"
                                                             : "AnA/MoreAttack");
}

std::string AnALevelDisplay::Plus(float level) {
    return fmt::format("+{:g}", std::round(level * 100) / 100);
}

std::vector<OSOHost*> AnALevelDisplay::Places() {
    std::vector<OSOHost*> places;
    bool hasCastle = false;
    for (OSOHost* host : GameFacade::Find<OSOServices>()->hosts.All()) {
        const int type = host->IsOwn() && !host->IsDead() ? LevelUp::At(*host).type : LevelUp::kNothing;
        if (type == LevelUp::kNothing || (type == LevelUp::kHomebase && std::exchange(hasCastle, true))) continue;
        places.push_back(host);
    }
    return places;
}

}  // namespace fg
