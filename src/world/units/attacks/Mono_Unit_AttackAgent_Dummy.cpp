#include "world/units/attacks/Mono_Unit_AttackAgent_Core.h"

namespace fg {

/// For who never hurts anybody: each strike is over before it begins.
class Mono_Unit_AttackAgent_Dummy final : public Mono_Unit_AttackAgent_Core {
  public:
    void MasterOnly_SwitchIn(DamageTarget&) override {}

  protected:
    void Hit(DamageTarget&) override {}
};
REGISTER_ABILITY(Mono_Unit_AttackAgent_Dummy);

}  // namespace fg
