#include "play/heroes/HeroVo.h"

#include "data/meta/tables/ActorConfigTable.h"

namespace fg {

const HeroLevelMeta& HeroVo::Level() const {
    static const HeroLevelMeta kNone;
    const HeroLevelMeta* level = ActorConfigTable::Get().Derived().heroLevels.GetByExp(heroMetaID, exp);
    return level ? *level : kNone;
}

}  // namespace fg
