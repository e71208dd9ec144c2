#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// Stamps, and the ground hurts everybody who stands on it around him.
class Mono_Boss_RockMan_SkillAttack final : public Mono_Unit_SkillAgent_InstanceAttack {
  public:
    struct Settings {
        std::string skill;
        std::string effect;
        std::string sound;
    };
    static void DescribeFields(SettingsOf<Mono_Boss_RockMan_SkillAttack>& fields) {
        fields.Add("skill", &Settings::skill);
        fields.Add("effect", &Settings::effect);
        fields.Add("sound", &Settings::sound);
    }
    explicit Mono_Boss_RockMan_SkillAttack(const Settings& settings)
        : Mono_Unit_SkillAgent_InstanceAttack(settings.skill, settings.sound, settings.effect) {}

  protected:
    bool IsCanCast() override { return TargetQuery::AnyInCircle(Root().Position(), Range(), OnTheGround()); }

    void OnSkillTrigger() override {
        TargetList shaken;
        TargetQuery::InCircle(Root().Position(), Range(), OnTheGround(), shaken);
        TargetQuery::HitAll(shaken, {.damage = static_cast<int>(std::ceil(ActionValue())),
                                     .attackerUniqueID = Container().UniqueID(),
                                     .attackerInfluenceID = Container().ShiLi_String()});
    }

  private:
    TargetFilter OnTheGround() const { return {.influence = Container().ShiLi_Int(), .flyers = false}; }
};
REGISTER_ABILITY(Mono_Boss_RockMan_SkillAttack);

}  // namespace fg
