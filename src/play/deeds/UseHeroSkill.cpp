#include "play/deeds/UseHeroSkill.h"

#include "data/meta/records/HeroMeta.h"
#include "play/deeds/Deed.h"
#include "play/deeds/LearnHeroSkill.h"
#include "play/heroes/HeroNetControl.h"
#include "world/heroes/HeroSkillHolder_Cp.h"
#include "world/objects/OSOHost.h"
#include "world/time/GameClock.h"

namespace fg {

const char* UseHeroSkill::Refusal(const PlayerVo& who) const {
    const HeroVo* hero = HeroNetControl::HeroVoOf(who.uid);
    const OSOHost* host = hero ? HeroNetControl::FindOnMap(*hero) : nullptr;
    if (!host) return "Hero/NotThere";
    if (slot < 0 || slot >= static_cast<int>(hero->skills.size())) return "Hero/NotLearned";
    if (!hero->SkillMeta(slot)) {
        const char* whyNotNow = LearnHeroSkill{slot}.Refusal(who);
        return whyNotNow ? whyNotNow : "Hero/NotLearned";
    }
    const float now = GameClock::Now();
    const bool isBusy = host->GetComponent<HeroSkillHolder_Cp>()->IsDuring();
    if (now < hero->skills[slot].nextCanUseTime || isBusy) return "Hero/NotReady";
    return Kinds<HeroSkill>::Make(hero->SkillName(slot))->Refusal(*host);
}

void UseHeroSkill::Do(const PlayerVo& who) const {
    auto& heroes = HeroNetControl::Current()->heroes;
    HeroVo hero = *heroes.Find(who.uid);
    const HeroSkillLevelMeta& level = *hero.SkillMeta(slot);
    HeroNetControl::FindOnMap(hero)->GetComponent<HeroSkillHolder_Cp>()->Use(level, place);
    hero.skills[slot].nextCanUseTime = GameClock::Now() + level.cd;
    heroes.Set(who.uid, hero);
}
REGISTER_DEED(UseHeroSkill);

}  // namespace fg
