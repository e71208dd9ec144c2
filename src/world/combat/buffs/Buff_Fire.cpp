/*
 * Only sets the burning look in each tick; damage and rhythm come from PeriodicDamageBuff.
 */
#include "world/combat/buffs/Buff.h"

namespace fg {

/// Burns.
class Buff_Fire final : public PeriodicDamageBuff {
  protected:
    void Affect(BuffEffectSum& sum) override {
        sum.materialFlags |= MaterialFlag::kFire;
        sum.bodyFxFlags |= BodyFxFlag::kFire;
    }
};
REGISTER_KIND(Buff, Buff_Fire, "Fire");

}  // namespace fg
