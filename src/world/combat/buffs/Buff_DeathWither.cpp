#include "world/combat/buffs/Buff.h"

namespace fg {

/// Withers in the circle of a necromancer.
class Buff_DeathWither final : public PeriodicDamageBuff {
  protected:
    void Affect(BuffEffectSum& sum) override { sum.bodyFxFlags |= BodyFxFlag::kDeathWither; }
};
REGISTER_KIND(Buff, Buff_DeathWither, "DeathWither");

}  // namespace fg
