#include "world/units/attacks/Mono_Unit_AttackAgent_Core.h"

namespace fg {

/// For whoever never hurts anybody.
class Mono_Unit_AttackAgent_Dummy final : public Mono_Unit_AttackAgent_Core {
  public:
    bool Strikes() const override { return false; }

  protected:
    void Hit(DamageTarget&) override {}
};
REGISTER_ABILITY(Mono_Unit_AttackAgent_Dummy);

}  // namespace fg
