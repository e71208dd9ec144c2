#include "core/scene/GameFacade.h"
#include "data/meta/records/HeroMeta.h"
#include "render/RouteMessageHandler.h"
#include "world/heroes/skills/Summons.h"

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
        if (auto* effects = GameFacade::Find<RouteMessageHandler>())
            effects->Broadcast(use.place, "effects/ShellMarker", 2);
        HitInfo hit = use.MakeHit();
        hit.damage = static_cast<int>(use.level.extFloats[0]);
        use.Shoot(kShot, use.place + kAbove, use.place, hit);

        Summons{.agentTemplate = "NetSync_BornUnit_Curse",
                .kinds = {use.level.extStrings[0]},
                .buffs = {use.level.extStrings[1], use.level.extStrings[2]},
                .followsHero = true,
                .delay = kFallTime}
            .Call(use, use.place);
    }

    static constexpr const char* kShot = "Bullet_HeroSkill_SummonHellFire";
    static constexpr Vec3 kAbove{3, 10, 5};
    static constexpr float kFallTime = 1.3f;  ///< as its projectile's template has it
};
REGISTER_KIND(HeroSkill, HeroSkill_SummonHellFire, "HeroSkill_SummonHellFire");

}  // namespace fg
