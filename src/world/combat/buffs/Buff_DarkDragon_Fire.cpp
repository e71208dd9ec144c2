#include "world/combat/buffs/Buff.h"

namespace fg {

/// Black fire: buildings stand still in it.
class Buff_DarkDragon_Fire final : public PeriodicDamageBuff {
  protected:
    void Affect(BuffEffectSum& sum) override {
        sum.bodyFxFlags |= BodyFxFlag::kDarkDragonFire;
        sum.stopWorking = true;
    }
};
REGISTER_KIND(Buff, Buff_DarkDragon_Fire, "DarkDragon_Fire");

}  // namespace fg
