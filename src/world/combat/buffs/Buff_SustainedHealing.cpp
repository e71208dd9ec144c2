#include "world/combat/OSO_CP_Blood.h"
#include "world/combat/buffs/Buff.h"
#include "world/objects/OSOHost.h"

namespace fg {

/// Heals a share of the whole life again and again.
class Buff_SustainedHealing : public Buff {
  protected:
    void Affect(BuffEffectSum& sum) override { sum.bodyFxFlags |= BodyFxFlag::kHeal; }

    void Act(BuffEffectSum& sum) override {
        constexpr int kMost = 50;
        const auto* blood = Owner().GetComponent<OSO_CP_Blood>();
        if (!blood) return;
        const float heal = std::nearbyint(Values().value * static_cast<float>(blood->MaxBlood()));
        sum.bloodDelta += std::min(static_cast<int>(heal), kMost);
    }
};
REGISTER_KIND(Buff, Buff_SustainedHealing, "SustainedHealing");

/// A hero's own light. A kind by itself, so that neither it nor a castle's healing takes the other's place.
class Buff_HealingLight final : public Buff_SustainedHealing {};
REGISTER_KIND(Buff, Buff_HealingLight, "HealingLight");

}  // namespace fg
