#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/Ability.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

/// Bursts when it dies: its poison reaches all hostile units on the ground around, the undead excepted.
class DeadEffect_Spider final : public Ability {
  public:
    struct Settings {
        float DeadPoisonRange = 0;  ///< tiles
    };
    static void DescribeFields(SettingsOf<DeadEffect_Spider>& fields) {
        fields.Add("DeadPoisonRange", &Settings::DeadPoisonRange);
    }
    explicit DeadEffect_Spider(const Settings& settings) : range_(settings.DeadPoisonRange) {}

    void OnDead(DeadReason reason) override {
        if (IsRemovedAtOnce(reason)) return;
        FxSpawner::SpawnAtPosition("effects/Poison", Root().Position());
        if (!IsDriven()) return;
        TargetList poisoned;
        TargetQuery::InCircle(Root().Position(), range_,
                              {.side = Container().ShiLi_Side(), .flyers = false, .undead = false, .unitsOnly = true},
                              poisoned);
        TargetQuery::HitAll(poisoned, {.attackerUniqueID = Container().UniqueID(),
                                       .attackerInfluenceID = Container().ShiLi_String(),
                                       .carryBuffMetaID = "Buff_Poison_Spider_Dead"});
    }

  private:
    float range_;
};
REGISTER_ABILITY(DeadEffect_Spider);

}  // namespace fg
