#include "data/meta/records/HeroMeta.h"
#include "world/heroes/skills/HeroSkill.h"

namespace fg {

/// Arrows fall on one place for a while.
class HeroSkill_RainArrow final : public HeroSkill {
    HeroSkillShow Show(const HeroSkillLevelMeta&, Vec3 place) const override {
        return {.shot = kShot, .to = place, .fallAfter = 1};
    }
    float Hold(const HeroSkillUse&) const override { return 2; }
    void Release(const HeroSkillUse& use) const override {
        HitInfo hit = use.MakeHit();
        hit.damage = static_cast<int>(use.level.extFloats[1]);
        use.Shoot(kShot, use.Start(), use.place, hit);
    }

    static constexpr const char* kShot = "Bullet_HeroSkill_RainArrow";
};
REGISTER_KIND(HeroSkill, HeroSkill_RainArrow, "HeroSkill_RainArrow");

}  // namespace fg
