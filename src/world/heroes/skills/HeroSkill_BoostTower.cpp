#include "data/meta/records/HeroMeta.h"
#include "world/combat/TargetQuery.h"
#include "world/heroes/skills/HeroSkill.h"

namespace fg {
namespace {

bool CanBoost(const DamageTarget& target) {
    const BuildType type = target.OSO_Type().Quick_BuildType();
    return !target.IsUnit() && (type == BuildType::Tower || type == BuildType::Trap || type == BuildType::Summon);
}

}  // namespace

/// Towers and traps around him work faster.
class HeroSkill_BoostTower final : public HeroSkill {
    HeroSkillShow Show(const HeroSkillLevelMeta&, Vec3) const override {
        return {.shot = kShot, .drivesOn = "Tower_Archer_Lv1"};
    }
    float Hold(const HeroSkillUse& use) const override { return use.level.duration; }
    void Release(const HeroSkillUse& use) const override {
        HitInfo hit = use.MakeHit();
        use.Shoot(kShot, use.Start(), use.Start(), {.ext = hit.ext});
        hit.carryBuffMetaID = use.level.extStrings[0];
        TargetList around;
        TargetQuery::InCircle(use.Start(), use.level.extFloats[0],
                              {.side = hit.AttackerSide(), .relation = TargetFilter::Relation::Ally}, around);
        for (DamageTarget* target : around) {
            if (CanBoost(*target)) target->OnReceiveHitInfo(hit);
        }
    }

    static constexpr const char* kShot = "Bullet_HeroSkill_BoostAroundTower";
};
REGISTER_KIND(HeroSkill, HeroSkill_BoostTower, "HeroSkill_BoostTower");

}  // namespace fg
