#include "engine/objects/Node.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// As long as it lasts, gives a buff again and again to all wounded friends around, not to itself.
class Mono_Unit_Skill_AroundBuff_Friend final : public Mono_Unit_SkillAgent_SustainedAttack {
  public:
    using Mono_Unit_SkillAgent_SustainedAttack::Mono_Unit_SkillAgent_SustainedAttack;

  protected:
    bool IsCanCast() override { return TargetQuery::AnyInCircle(Root().Position(), Range(), Wounded()); }

    void Act() override {
        TargetList friends;
        TargetQuery::InCircle(Root().Position(), Range(), Wounded(), friends);
        TargetQuery::HitAll(friends, {.attackerUniqueID = Container().UniqueID(),
                                      .attackerInfluenceID = Container().ShiLi_String(),
                                      .carryBuffMetaID = ActionMetaID()});
    }

  private:
    TargetFilter Wounded() const {
        return {.side = Container().ShiLi_Side(),
                .relation = TargetFilter::Relation::Ally,
                .unitsOnly = true,
                .woundedOnly = true,
                .exceptUniqueID = Container().UniqueID()};
    }
};
REGISTER_ABILITY(Mono_Unit_Skill_AroundBuff_Friend);

}  // namespace fg
