#include "world/heroes/skills/HeroSkill.h"

#include "core/scene/GameFacade.h"
#include "data/meta/records/HeroMeta.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/projectiles/BulletSpawnNetSync.h"
#include "world/units/ActorAnimation.h"

namespace fg {

Vec3 HeroSkillUse::Start() const {
    return hero.Root().Position();
}

Vec3 HeroSkillUse::Hand() const {
    return hero.Root().Get<ActorAnimation>()->PlaceOf(kHand);
}

HitInfo HeroSkillUse::MakeHit() const {
    const Mono_OSO_Container_Core& container = hero.Container();
    HitInfo hit{.attackerUniqueID = container.UniqueID(),
                .attackerInfluenceID = container.ShiLi_String(),
                .attackType = container.Quick_OSO_Type().attackType,
                .attackLevel = OSO_CP_AnAInfo::Of(hero).attackLevel};
    std::copy(std::begin(level.extFloats), std::end(level.extFloats), hit.ext.begin());
    std::copy(std::begin(level.extStrings), std::end(level.extStrings), hit.extTexts.begin());
    return hit;
}

Struct_AnA_Info HeroSkillUse::LevelsOfCalled() const {
    const float own = OSO_CP_AnAInfo::Of(hero).attackLevel;
    return {0, own, own, 0};
}

void HeroSkillUse::Shoot(const char* shot, Vec3 from, Vec3 to, const HitInfo& hit) const {
    GameFacade::Find<BulletSpawnNetSync>()->SendBulletInfo(
        {.resName = shot, .start = from, .end = to, .duration = level.duration, .hit = hit});
}

}  // namespace fg
