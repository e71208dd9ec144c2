#include "engine/frame/Delays.h"
#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/combat/DeathEffect.h"
#include "world/combat/TargetQuery.h"
#include "world/combat/deaths/Remains.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

/// Bursts: its poison reaches all hostile units on the ground around, the undead excepted.
class DeadEffect_Spider final : public Ability, public IDeathEffect {
  public:
    struct Settings : Remains {
        float DeadPoisonRange = 0;  ///< tiles
    };
    static void DescribeFields(SettingsOf<DeadEffect_Spider>& fields) {
        Remains::DescribeFields(fields);
        fields.Add("DeadPoisonRange", &Settings::DeadPoisonRange);
    }
    explicit DeadEffect_Spider(const Settings& settings) : settings_(settings) {}

    void Play(DeadReason, Callback<> finished) override {
        constexpr float kUntilGone = 1;
        settings_.Replace(Host());
        FxSpawner::SpawnAtPosition("effects/Poison", Root().Position());
        Delays::Get().Call(kUntilGone, std::move(finished));
        if (!IsDriven()) return;
        TargetList poisoned;
        TargetQuery::InCircle(Root().Position(), HarmRange(),
                              {.side = Container().ShiLi_Side(), .flyers = false, .undead = false, .unitsOnly = true},
                              poisoned);
        TargetQuery::HitAll(poisoned, {.attackerUniqueID = Container().UniqueID(),
                                       .attackerInfluenceID = Container().ShiLi_String(),
                                       .carryBuffMetaID = "Buff_Poison_Spider_Dead"});
    }

    float HarmRange() const override { return settings_.DeadPoisonRange; }

  private:
    const Settings settings_;
};
REGISTER_ABILITY(DeadEffect_Spider);

}  // namespace fg
