/*
 * Turns the trigger of the skill into a batch of arrivals, each with its own delay. The arrivals
 * service does the waiting, so this class needs no tick. Each newcomer gets the ship's side,
 * attack order and raw attack info at the moment of the trigger.
 */
#include "engine/base/Random.h"
#include "engine/objects/Node.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/Unit_AI_ShareData.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// Lets goblins jump: a few at once, then more every second, also when the ship has flown on.
class Mono_AirShip_SkillAttack final : public Mono_Unit_SkillAgent_InstanceAttack {
  public:
    using Mono_Unit_SkillAgent_InstanceAttack::Mono_Unit_SkillAgent_InstanceAttack;

  protected:
    void OnSkillTrigger() override {
        constexpr int kMost = 60, kAtOnce = 3, kInSecond = 4;
        const int count = std::min(static_cast<int>(std::ceil(ActionValue())), kMost);
        // The first three come at 0 seconds, numbers 3 to 6 at 1, numbers 7 to 10 at 2; with the
        // full 60 the last ones come at 15.
        for (int i = 0; i < count; ++i) Drop(i < kAtOnce ? 0 : 1 + (i - kAtOnce) / kInSecond);
    }

  private:
    void Drop(int seconds) {
        constexpr float kFar = 3;
        const Vec3 aside{Random::Get().Range(-kFar, kFar), 0, Random::Get().Range(-kFar, kFar)};
        OSOInitDTO order{
            .isHaveData = true, .unitAIAttackOrder = Unit().attackOrder, .rawAnAInfo = OSO_CP_AnAInfo::RawOf(Host())};
        // Only a ship that has an attack order itself sends them marching.
        if (Unit().attackOrder.isHaveData) order.unitAIStrategy = MindType::Marching;
        Services().arrivals.Expect({.unit = {.position = Root().Position() + aside,
                                             .metaID = ActionMetaID(),
                                             .shili = Container().ShiLi_String(),
                                             .ext = std::move(order)},
                                    .seconds = static_cast<float>(seconds)});
    }
};
REGISTER_ABILITY(Mono_AirShip_SkillAttack);

}  // namespace fg
