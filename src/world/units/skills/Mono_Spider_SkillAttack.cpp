#include "engine/objects/Node.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// Spits a web at somebody: it lies there for a while, and whoever is in it hardly moves.
class Mono_Spider_SkillAttack final : public Mono_Unit_SkillAgent_InstanceAttack {
  public:
    struct Settings {
        std::string skill;
        std::string shot;  ///< its projectile
        std::string from;  ///< the part of its model where that starts
        std::string sound;
    };
    static void DescribeFields(SettingsOf<Mono_Spider_SkillAttack>& fields) {
        fields.Add("skill", &Settings::skill);
        fields.Add("shot", &Settings::shot);
        fields.Add("from", &Settings::from);
        fields.Add("sound", &Settings::sound);
    }
    explicit Mono_Spider_SkillAttack(const Settings& settings)
        : Mono_Unit_SkillAgent_InstanceAttack(settings.skill, settings.sound), settings_(settings) {}

  protected:
    bool IsCanCast() override {
        target_ = TargetQuery::AnyInCircle(Root().Position(), Range(), Prey());
        return target_.Get();
    }

    void OnSkillTrigger() override {
        if (!target_ || target_->IsDead()) return;
        constexpr float kWebLasts = 2.2f;
        SendBullet(settings_.shot, Muzzle(settings_.from), *target_, kWebLasts);
    }

  private:
    TargetFilter Prey() const { return {.influence = Container().ShiLi_Int(), .undead = false, .unitsOnly = true}; }

    const Settings settings_;
    Ref<DamageTarget> target_;
};
REGISTER_ABILITY(Mono_Spider_SkillAttack);

}  // namespace fg
