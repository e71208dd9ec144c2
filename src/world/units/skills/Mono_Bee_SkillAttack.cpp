/*
 * Chooses a random tower or trap within range as the goal of an aimed shot; the base class keeps
 * it from the check until the shot is sent.
 */
#include "core/FGToolUtil.h"
#include "engine/objects/Node.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// Stings a tower or a trap, also where nobody can destroy those: it stands still for a while.
class Mono_Bee_SkillAttack final : public Mono_Unit_SkillAgent_AimedShot {
  public:
    using Mono_Unit_SkillAgent_AimedShot::Mono_Unit_SkillAgent_AimedShot;

  private:
    DamageTarget* FindTarget() const override {
        TargetList buildings;
        // Without attackableOnly = false the query would leave out buildings that can't be
        // destroyed.
        TargetQuery::InCircle(Root().Position(), Range(), {.side = Container().ShiLi_Side(), .attackableOnly = false},
                              buildings);
        std::vector<DamageTarget*> armed;
        std::ranges::copy_if(buildings, std::back_inserter(armed), IsArmed);
        return FGToolUtil::RandomItem(armed);
    }
    // SendBullet then sets the damage to 0, but the shot still carries the buff of the skill.
    bool ShotHurts() const override { return false; }

    static bool IsArmed(const DamageTarget* target) {
        const BuildType type = target->OSO_Type().Quick_BuildType();
        return !target->IsUnit() && (type == BuildType::Tower || type == BuildType::Trap);
    }
};
REGISTER_ABILITY(Mono_Bee_SkillAttack);

}  // namespace fg
