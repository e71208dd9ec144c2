#include "data/meta/records/HeroMeta.h"
#include "world/heroes/skills/HeroSkill.h"

namespace fg {

/// Throws a skull; where it lands, everything withers.
class HeroSkill_DeathWither final : public HeroSkill {
    HeroSkillShow Show(const HeroSkillLevelMeta&, Vec3 place) const override {
        return {.shot = kShot, .to = place, .isThrown = true, .fallAfter = 1.6f};
    }
    void Release(const HeroSkillUse& use) const override {
        HitInfo hit = use.MakeHit();
        hit.carryBuffMetaID = use.level.extStrings[0];
        use.Shoot(kShot, use.Hand(), use.place, hit);
    }

    static constexpr const char* kShot = "Bullet_HeroSkill_DeathWither";
};
REGISTER_KIND(HeroSkill, HeroSkill_DeathWither, "HeroSkill_DeathWither");

}  // namespace fg
