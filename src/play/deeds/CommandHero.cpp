#include "play/deeds/CommandHero.h"

#include "play/deeds/Deed.h"
#include "play/heroes/HeroNetControl.h"
#include "world/heroes/HeroSkillHolder_Cp.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/units/Unit_AI_ShareData.h"

namespace fg {
namespace {

DamageTarget* EnemyOf(const PlayerVo& who, uint32_t uniqueID) {
    const OSOHost* host = uniqueID != 0 ? GameFacade::Find<OSOServices>()->hosts.GetHost(uniqueID) : nullptr;
    DamageTarget* target = host ? host->Target() : nullptr;
    const bool isEnemy = target && target->IsAttackable_Regular() &&
                         GameFacade::Find<InfluenceManager>()->IsHostile(who.influenceID, target->ShiLi_String());
    return isEnemy ? target : nullptr;
}

}  // namespace

const char* CommandHero::Refusal(const PlayerVo& who) const {
    return HeroNetControl::HeroOf(who.uid) ? nullptr : "Hero/NotThere";
}

void CommandHero::Do(const PlayerVo& who) const {
    const OSOHost& hero = *HeroNetControl::HeroOf(who.uid);
    auto& skills = *hero.GetComponent<HeroSkillHolder_Cp>();
    if (skills.IsDuring()) return skills.ForgetOrders();
    auto& mind = *hero.GetComponent<Unit_AI_ShareData>();
    DamageTarget* enemy = EnemyOf(who, targetUniqueID);
    mind.GetTarget(TargetSlot::PlayerPoint).Clear();
    mind.GetTarget(TargetSlot::PlayerTarget).SetAttackable(enemy);
    mind.GetTarget(TargetSlot::NearGuardPoint).Clear();
    mind.GetTarget(TargetSlot::GuardPoint).SetPosition(enemy ? enemy->Position() : place);
    if (!enemy) mind.GetTarget(TargetSlot::PlayerPoint).SetPosition(place);
}
REGISTER_DEED(CommandHero);

}  // namespace fg
