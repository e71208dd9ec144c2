#include "data/meta/records/HeroMeta.h"
#include "engine/objects/ComponentType.h"
#include "world/heroes/skills/HeroSkill.h"
#include "world/projectiles/Bullet.h"

namespace fg {

/// Strikes the ground: whoever stands around is hurt and sees stars.
class HeroSkill_Conqueror final : public HeroSkill {
    HeroSkillShow Show(const HeroSkillLevelMeta&, Vec3) const override { return {.shot = kShot, .fallAfter = 0.1f}; }
    float WindUp() const override { return 0.5f; }
    float Hold(const HeroSkillUse&) const override { return 0.4f; }
    void Release(const HeroSkillUse& use) const override {
        HitInfo hit = use.MakeHit();
        hit.damage = static_cast<int>(use.level.extFloats[1]);
        hit.carryBuffMetaID = use.level.extStrings[0];
        use.Shoot(kShot, use.Start(), use.Start(), hit);
    }

    static constexpr const char* kShot = "Bullet_HeroSkill_Conqueror";
};
REGISTER_KIND(HeroSkill, HeroSkill_Conqueror, "HeroSkill_Conqueror");

/// Hits once, all on the ground within the radius that its hit names.
class Mono_Bullet_HeroSkill_Conqueror final : public Bullet {
  public:
    static void DescribeFields(Fields& fields) { Bullet::DescribeFields(fields); }

  private:
    void Begin() override {}
    void Arrive() override {
        ShowImpact(true);
        HitAround(Info().hit.ext[0], Info().hit);
    }
};
REGISTER_COMPONENT(Mono_Bullet_HeroSkill_Conqueror);

}  // namespace fg
