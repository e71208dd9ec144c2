#include "data/meta/records/HeroMeta.h"
#include "world/heroes/skills/HeroSkill.h"

namespace fg {

/// Throws a skull; where it lands, everything withers.
class HeroSkill_DeathWither final : public HeroSkill {
    float Reach() const override { return 16; }
    void Release(const HeroSkillUse& use) const override {
        const Vec3 kHand(0, 1, 0);
        HitInfo hit = use.MakeHit();
        hit.carryBuffMetaID = use.level.extStrings[0];
        use.Shoot("Bullet_HeroSkill_DeathWither", use.Start() + kHand, use.place, hit);
    }
};
REGISTER_KIND(HeroSkill, HeroSkill_DeathWither, "HeroSkill_DeathWither");

}  // namespace fg
