#include "world/combat/buffs/Buff.h"

namespace fg {

/// Burning light, of which bosses feel half.
class Buff_Judgement final : public PeriodicDamageBuff {
  protected:
    void Adapt(BuffValues& values, const OSOHost& source) const override {
        PeriodicDamageBuff::Adapt(values, source);
        if (IsOwnerBoss()) values.value = std::ceil(std::max(values.value / 2, 1.0f));
    }
};
REGISTER_KIND(Buff, Buff_Judgement, "Judgement");

}  // namespace fg
