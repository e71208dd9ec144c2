#include "core/FGToolUtil.h"
#include "engine/objects/Node.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// Stings a tower or a trap: that stands still for a while.
class Mono_Bee_SkillAttack final : public Mono_Unit_SkillAgent_InstanceAttack {
  public:
    struct Settings {
        std::string skill;
        std::string shot;  ///< its projectile
        std::string from;  ///< the part of its model where that starts
        std::string sound;
    };
    static void DescribeFields(SettingsOf<Mono_Bee_SkillAttack>& fields) {
        fields.Add("skill", &Settings::skill);
        fields.Add("shot", &Settings::shot);
        fields.Add("from", &Settings::from);
        fields.Add("sound", &Settings::sound);
    }
    explicit Mono_Bee_SkillAttack(const Settings& settings)
        : Mono_Unit_SkillAgent_InstanceAttack(settings.skill, settings.sound), settings_(settings) {}

  protected:
    bool IsCanCast() override {
        TargetList buildings;
        TargetQuery::InCircle(Root().Position(), Range(), {.influence = Container().ShiLi_Int()}, buildings);
        std::vector<DamageTarget*> armed;
        std::ranges::copy_if(buildings, std::back_inserter(armed), IsArmed);
        target_ = FGToolUtil::RandomItem(armed);
        return target_.Get();
    }

    void OnSkillTrigger() override {
        if (target_ && !target_->IsDead()) SendBullet(settings_.shot, Muzzle(settings_.from), *target_, 0);
    }

  private:
    static bool IsArmed(const DamageTarget* target) {
        const BuildType type = target->OSO_Type().Quick_BuildType();
        return !target->IsUnit() && (type == BuildType::Tower || type == BuildType::Trap);
    }

    const Settings settings_;
    Ref<DamageTarget> target_;
};
REGISTER_ABILITY(Mono_Bee_SkillAttack);

}  // namespace fg
