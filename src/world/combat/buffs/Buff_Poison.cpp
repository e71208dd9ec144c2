#include "world/combat/buffs/Buff.h"

namespace fg {

/// Poison that eats at whoever is green.
class Buff_Poison final : public PeriodicDamageBuff {
  protected:
    void Affect(BuffEffectSum& sum) override {
        sum.materialFlags |= MaterialFlag::kPoison;
        sum.bodyFxFlags |= BodyFxFlag::kPoison;
    }
};
REGISTER_KIND(Buff, Buff_Poison, "Poison");

}  // namespace fg
