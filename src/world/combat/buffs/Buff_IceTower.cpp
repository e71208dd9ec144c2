#include "world/combat/buffs/Buff.h"

namespace fg {

/// Cold, or a web: everything takes longer. Several of them add up.
class Buff_IceTower final : public Buff {
  public:
    bool IsHarmful() const override { return true; }

  protected:
    void Affect(BuffEffectSum& sum) override {
        sum.materialFlags |= MaterialFlag::kIce;
        sum.bodyFxFlags |= BodyFxFlag::kIce;
        sum.speedFactor -= Values().value;
    }
};
REGISTER_KIND(Buff, Buff_IceTower, "IceTower");

}  // namespace fg
