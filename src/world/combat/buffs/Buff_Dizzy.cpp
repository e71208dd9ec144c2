#include "world/combat/buffs/Buff.h"

namespace fg {

/// Sees stars and does nothing, bosses half as long.
class Buff_Dizzy final : public Buff {
  protected:
    void Adapt(BuffValues& values, const OSOHost&) const override {
        constexpr float kShortest = 0.01f;
        if (IsOwnerBoss()) values.duration = std::max(values.duration / 2, kShortest);
    }
    void Affect(BuffEffectSum& sum) override {
        sum.topFxFlags |= TopFxFlag::kDizzy;
        sum.stopAI = true;
    }
};
REGISTER_KIND(Buff, Buff_Dizzy, "Dizzy");

}  // namespace fg
