#include "world/combat/buffs/Buff.h"

namespace fg {

/// Heals once.
class Buff_InstanceHealing final : public Buff {
  public:
    /// The first one is at work already.
    void AddAgain(const OSOHost&, BuffValues) override {}

  protected:
    void Adapt(BuffValues& values, const OSOHost&) const override { values.duration = -1; }
    void Affect(BuffEffectSum& sum) override { sum.bloodDelta += static_cast<int>(std::nearbyint(Values().value)); }
};
REGISTER_KIND(Buff, Buff_InstanceHealing, "InstanceHealing");

}  // namespace fg
