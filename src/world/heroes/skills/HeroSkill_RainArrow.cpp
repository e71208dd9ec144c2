#include "data/meta/records/HeroMeta.h"
#include "world/heroes/skills/HeroSkill.h"

namespace fg {

/// Arrows fall on one place for a while.
class HeroSkill_RainArrow final : public HeroSkill {
    float Reach() const override { return 13; }
    float Hold(const HeroSkillUse&) const override { return 2; }
    void Release(const HeroSkillUse& use) const override {
        HitInfo hit = use.MakeHit();
        hit.damage = static_cast<int>(use.level.extFloats[1]);
        use.Shoot("Bullet_HeroSkill_RainArrow", use.Start(), use.place, hit);
    }
};
REGISTER_KIND(HeroSkill, HeroSkill_RainArrow, "HeroSkill_RainArrow");

}  // namespace fg
