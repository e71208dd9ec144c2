#include "data/meta/records/HeroMeta.h"
#include "world/heroes/skills/HeroSkill.h"

namespace fg {

/// Throws a skull; where it lands, everything withers.
class HeroSkill_DeathWither final : public HeroSkill {
    HeroSkillShow Show(const HeroSkillLevelMeta&, Vec3 place) const override {
        return {.shot = kShot, .from = kHand, .to = place, .fallAfter = 1.6f};
    }
    void Release(const HeroSkillUse& use) const override {
        HitInfo hit = use.MakeHit();
        hit.carryBuffMetaID = use.level.extStrings[0];
        use.Shoot(kShot, use.Start() + kHand, use.place, hit);
    }

    static constexpr const char* kShot = "Bullet_HeroSkill_DeathWither";
    static constexpr Vec3 kHand{0, 1, 0};
};
REGISTER_KIND(HeroSkill, HeroSkill_DeathWither, "HeroSkill_DeathWither");

}  // namespace fg
