#include "engine/objects/Node.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// Sends a wounded friend, or itself, what heals him.
class Mono_Unit_Skill_HealingBullet final : public Mono_Unit_SkillAgent_InstanceAttack {
  public:
    struct Settings {
        std::string skill;
        std::string shot;  ///< its projectile
        std::string from;  ///< the part of its model where that starts
        std::string sound;
    };
    static void DescribeFields(SettingsOf<Mono_Unit_Skill_HealingBullet>& fields) {
        fields.Add("skill", &Settings::skill);
        fields.Add("shot", &Settings::shot);
        fields.Add("from", &Settings::from);
        fields.Add("sound", &Settings::sound);
    }
    explicit Mono_Unit_Skill_HealingBullet(const Settings& settings)
        : Mono_Unit_SkillAgent_InstanceAttack(settings.skill, settings.sound), settings_(settings) {}

  protected:
    bool IsCanCast() override {
        target_ = TargetQuery::AnyInCircle(Root().Position(), Range(), Wounded());
        return target_.Get();
    }

    void OnSkillTrigger() override {
        if (!target_ || target_->IsDead()) return;
        SendBullet(settings_.shot, Muzzle(settings_.from), *target_, 0);
    }

  private:
    TargetFilter Wounded() const {
        return {.influence = Container().ShiLi_Int(),
                .relation = TargetFilter::Relation::Ally,
                .unitsOnly = true,
                .woundedOnly = true};
    }

    const Settings settings_;
    Ref<DamageTarget> target_;
};
REGISTER_ABILITY(Mono_Unit_Skill_HealingBullet);

}  // namespace fg
