#include "play/deeds/LearnHeroSkill.h"

#include "data/meta/records/HeroMeta.h"
#include "play/deeds/Deed.h"
#include "play/heroes/HeroNetControl.h"

namespace fg {

const char* LearnHeroSkill::Refusal(const PlayerVo& who) const {
    const HeroVo* hero = HeroNetControl::HeroVoOf(who.uid);
    if (!hero || slot < 0 || slot >= static_cast<int>(hero->skills.size())) return "Hero/NotThere";
    if (hero->skills[slot].level != level) return "Deed/TooLate";
    if (hero->remainSkillPoint < 1) return "Hero/NoSkillPoint";
    const HeroSkillLevelMeta* next = hero->SkillMeta(slot, hero->skills[slot].level + 1);
    return next && next->minHeroLevel <= hero->Level().level ? nullptr : "Hero/TooYoung";
}

void LearnHeroSkill::Do(const PlayerVo& who) const {
    auto& heroes = HeroNetControl::Current()->heroes;
    HeroVo hero = *heroes.Find(who.uid);
    --hero.remainSkillPoint;
    ++hero.skills[slot].level;
    heroes.Set(who.uid, hero);
}
REGISTER_DEED(LearnHeroSkill);

}  // namespace fg
