#include "data/meta/records/HeroMeta.h"
#include "engine/objects/ComponentType.h"
#include "world/heroes/skills/HeroSkill.h"
#include "world/projectiles/ThrownBullet.h"

namespace fg {

/// Whoever is near when it bursts sees stars.
class HeroSkill_DizzyGrenade final : public HeroSkill {
    HeroSkillShow Show(const HeroSkillLevelMeta& level, Vec3 place) const override {
        constexpr float kFlight = 0.5f;
        return {.shot = kShot, .to = place, .isThrown = true, .fallAfter = kFlight + level.duration};
    }
    void Release(const HeroSkillUse& use) const override {
        HitInfo hit = use.MakeHit();
        hit.damage = static_cast<int>(use.level.extFloats[0]);
        hit.carryBuffMetaID = use.level.extStrings[0];
        use.Shoot(kShot, use.Hand(), use.place, hit);
    }

    static constexpr const char* kShot = "Bullet_DizzyGrenade";
};
REGISTER_KIND(HeroSkill, HeroSkill_DizzyGrenade, "HeroSkill_DizzyGrenade");

/// Lies where it has landed for the shot's duration, and bursts.
class Mono_Bullet_HeroSkill_DizzyGrenade final : public ThrownBullet {
    void Begin() override {
        isLying_ = false;
        Throw();
    }
    void OnFly(float part) override {
        if (!isLying_) ThrownBullet::OnFly(part);
    }
    void Arrive() override {
        if (!std::exchange(isLying_, true)) return Lie();
        ShowImpact(true);
        HitAround(DamageRange(), Info().hit);
    }

    /// Upright on the ground, also when it was only dropped.
    void Lie() {
        GetNode().SetPosition(Info().end);
        GetNode().SetLocalEuler({0, GetNode().Yaw(), 0});
        Fly(Info().end, Info().duration);
    }

    bool isLying_ = false;
};
REGISTER_COMPONENT(Mono_Bullet_HeroSkill_DizzyGrenade);

}  // namespace fg
