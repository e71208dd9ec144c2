#include "data/meta/records/HeroMeta.h"
#include "engine/frame/Delays.h"
#include "world/combat/DamageTarget.h"
#include "world/heroes/skills/HeroSkill.h"
#include "world/objects/OSOHost.h"

namespace fg {

/// Light that heals the hero and burns his enemies.
class HeroSkill_Judgement final : public HeroSkill {
    HeroSkillShow Show(const HeroSkillLevelMeta&, Vec3) const override { return {.shot = kShot, .fallAfter = 1.6f}; }
    float Hold(const HeroSkillUse& use) const override { return use.level.duration; }
    void Release(const HeroSkillUse& use) const override {
        constexpr float kInterval = 0.3f;  // seconds
        HitInfo hit = use.MakeHit();
        hit.carryBuffMetaID = use.level.extStrings[1];
        use.Shoot(kShot, use.Start(), use.Start(), hit);

        const HitInfo light{.attackerUniqueID = hit.attackerUniqueID,
                            .attackerInfluenceID = hit.attackerInfluenceID,
                            .carryBuffMetaID = use.level.extStrings[0]};
        DamageTarget* hero = use.hero.Target();
        const auto shine = [hero, light] { hero->OnReceiveHitInfo(light); };
        shine();
        Delays::Get().Call(kInterval, hero, shine, TimeKind::Game, static_cast<int>(use.level.duration / kInterval));
    }

    static constexpr const char* kShot = "Bullet_HeroSkill_Judgement";
};
REGISTER_KIND(HeroSkill, HeroSkill_Judgement, "HeroSkill_Judgement");

}  // namespace fg
