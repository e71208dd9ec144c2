#include "world/combat/buffs/Buff.h"

namespace fg {

/// Changes the time between two attacks.
class Buff_Cooldown final : public Buff {
  protected:
    void Affect(BuffEffectSum& sum) override {
        sum.topFxFlags |= TopFxFlag::kCooldown;
        sum.cooldownFactor += Values().value;
    }
};
REGISTER_KIND(Buff, Buff_Cooldown, "Cooldown");

}  // namespace fg
