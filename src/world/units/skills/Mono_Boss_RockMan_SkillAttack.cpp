/*
 * Hits all enemies on the ground within range in one blow. The check before the cast and the blow
 * itself use the same filter, so he doesn't stamp for flyers alone.
 */
#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// Stamps, and the ground hurts everybody who stands on it around him.
class Mono_Boss_RockMan_SkillAttack final : public Mono_Unit_SkillAgent_InstanceAttack {
  public:
    using Mono_Unit_SkillAgent_InstanceAttack::Mono_Unit_SkillAgent_InstanceAttack;

  protected:
    bool IsCanCast() override { return TargetQuery::AnyInCircle(Root().Position(), Range(), OnTheGround()); }

    void OnSkillTrigger() override {
        // Gathered anew at the trigger: since the check some may have left the circle and others
        // come in.
        TargetList shaken;
        TargetQuery::InCircle(Root().Position(), Range(), OnTheGround(), shaken);
        // Rounded up: a value of 12.1 hurts for 13.
        TargetQuery::HitAll(shaken, {.damage = static_cast<int>(std::ceil(ActionValue())),
                                     .attackerUniqueID = Container().UniqueID(),
                                     .attackerInfluenceID = Container().ShiLi_String()});
    }

  private:
    TargetFilter OnTheGround() const { return {.side = Container().ShiLi_Side(), .flyers = false}; }
};
REGISTER_ABILITY(Mono_Boss_RockMan_SkillAttack);

}  // namespace fg
