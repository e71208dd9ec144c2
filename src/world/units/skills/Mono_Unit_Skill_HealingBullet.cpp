#include "engine/objects/Node.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// Sends a wounded friend, or itself, what heals him.
class Mono_Unit_Skill_HealingBullet final : public Mono_Unit_SkillAgent_AimedShot {
  public:
    using Mono_Unit_SkillAgent_AimedShot::Mono_Unit_SkillAgent_AimedShot;

  private:
    DamageTarget* FindTarget() const override {
        return TargetQuery::AnyInCircle(Root().Position(), Range(),
                                        {.side = Container().ShiLi_Side(),
                                         .relation = TargetFilter::Relation::Ally,
                                         .unitsOnly = true,
                                         .woundedOnly = true});
    }
};
REGISTER_ABILITY(Mono_Unit_Skill_HealingBullet);

}  // namespace fg
