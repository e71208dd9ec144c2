#include "play/heroes/HeroVo.h"

#include "data/meta/records/HeroMeta.h"
#include "data/meta/tables/ActorConfigTable.h"

namespace fg {

const HeroLevelMeta& HeroVo::Level() const {
    static const HeroLevelMeta kNone;
    const HeroLevelMeta* level = ActorConfigTable::Get().Derived().heroLevels.GetByExp(heroMetaID, exp);
    return level ? *level : kNone;
}

const std::string& HeroVo::SkillName(int slot) const {
    static const std::string kNone;
    const auto* hero = ActorConfigTable::Get().TryGet<HeroMeta>(heroMetaID);
    return hero ? hero->GetSkillName(slot) : kNone;
}

const HeroSkillLevelMeta* HeroVo::SkillMeta(int slot, int level) const {
    const std::string& name = SkillName(slot);
    for (const HeroSkillLevelMeta& meta : ActorConfigTable::Get().Tables().heroSkillLevels) {
        if (meta.level == level && meta.skillName == name) return &meta;
    }
    return nullptr;
}

}  // namespace fg
