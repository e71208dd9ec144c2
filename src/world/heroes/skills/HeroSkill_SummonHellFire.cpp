#include "core/scene/GameFacade.h"
#include "data/meta/records/HeroMeta.h"
#include "engine/frame/Delays.h"
#include "world/heroes/skills/Summons.h"
#include "world/projectiles/BulletSpawnNetSync.h"

namespace fg {

/// Lava falls from the sky, and stands up where it has burnt everybody.
class HeroSkill_SummonHellFire final : public HeroSkill {
    HeroSkillShow Show(const HeroSkillLevelMeta& level, Vec3 place) const override {
        return {.shot = kShot,
                .from = place + kAbove,
                .to = place,
                .fallAfter = kFallTime,
                .summons = {level.extStrings[0]},
                .summonsEffect = "effects/Curse"};
    }

    void Release(const HeroSkillUse& use) const override {
        use.Shoot("HellFireMark", use.place, use.place, {});
        BulletInfo lava{.resName = kShot, .start = use.place + kAbove, .end = use.place, .hit = use.MakeHit()};
        lava.hit.damage = static_cast<int>(use.level.extFloats[0]);
        auto* shots = GameFacade::Find<BulletSpawnNetSync>();
        Delays::Get().Call(kWarningTime, shots, [shots, lava] { shots->SendBulletInfo(lava); });

        Summons{.herald = "NetSync_BornUnit_Curse",
                .kinds = {use.level.extStrings[0]},
                .buffs = {use.level.extStrings[1], use.level.extStrings[2]},
                .followsHero = true,
                .standsOnPlace = true,
                .delay = kWarningTime + kFallTime}
            .Call(use, use.place);
    }

    static constexpr const char* kShot = "Bullet_HeroSkill_SummonHellFire";
    static constexpr Vec3 kAbove{3, 10, 5};
    // Seconds
    static constexpr float kWarningTime = 0.5f;
    static constexpr float kFallTime = 1.3f;  ///< as its projectile's template has it
};
REGISTER_KIND(HeroSkill, HeroSkill_SummonHellFire, "HeroSkill_SummonHellFire");

}  // namespace fg
