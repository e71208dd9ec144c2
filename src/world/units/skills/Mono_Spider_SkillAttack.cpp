#include "engine/objects/Node.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// Spits a web at somebody: it lies there for a while, and whoever is in it hardly moves. Soldiers of a barracks only
/// get into one that was meant for another.
class Mono_Spider_SkillAttack final : public Mono_Unit_SkillAgent_AimedShot {
  public:
    using Mono_Unit_SkillAgent_AimedShot::Mono_Unit_SkillAgent_AimedShot;

  private:
    DamageTarget* FindTarget() const override {
        return TargetQuery::AnyInCircle(
            Root().Position(), Range(),
            {.side = Container().ShiLi_Side(), .undead = false, .unitsOnly = true, .decoys = false});
    }
    float ShotLasts() const override { return 2.2f; }
};
REGISTER_ABILITY(Mono_Spider_SkillAttack);

}  // namespace fg
