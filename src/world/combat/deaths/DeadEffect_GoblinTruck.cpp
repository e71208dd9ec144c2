#include "core/FGToolUtil.h"
#include "data/meta/objects/Properties.h"
#include "engine/base/Outline.h"
#include "engine/objects/Node.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/objects/Ability.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/Unit_AI_ShareData.h"

namespace fg {

/// A truck full of goblins: a second after it was beaten they get out, and fight on.
class DeadEffect_GoblinTruck final : public Ability {
  public:
    void OnDead(DeadReason reason) override {
        const auto count = Host().Property(Properties::kDeadDropUnitNum);
        const auto list = Host().Property(Properties::kDeadDropUnitMetaID);
        const bool isGone = IsRemovedAtOnce(reason) || reason == DeadReason::Dismissed;
        if (!IsDriven() || isGone || !count || !list) return;
        std::vector<std::string> kinds;
        SplitList("[" + *list + "]", kinds);
        for (int i = 0; i < std::min(*count, OSOCreateBatchQueue::kMostOfAKind); ++i) SendOut(kinds, 1 + i / kInSecond);
    }

  private:
    static constexpr int kInSecond = 30;

    void SendOut(const std::vector<std::string>& kinds, int seconds) const {
        const auto* unit = Host().TryGetComponent<Unit_AI_ShareData>();
        const AttackOrderValue order = unit ? unit->attackOrder : AttackOrderValue();
        const Vec3 aside{Random::Get().Range(-1, 1), 0, Random::Get().Range(-1, 1)};
        Services().arrivals.Expect(
            {.unit = {.position = Root().Position() + aside,
                      .metaID = FGToolUtil::RandomItem(kinds),
                      .shili = Container().ShiLi_String(),
                      .ext = {.isHaveData = true,
                              .unitAIStrategy = order.isHaveData ? MindType::Marching : MindType::Wild,
                              .unitAIAttackOrder = order,
                              .rawAnAInfo = OSO_CP_AnAInfo::RawOf(Host()),
                              .isRecordBatchCount = true}},
             .seconds = static_cast<float>(seconds)});
    }
};
REGISTER_ABILITY(DeadEffect_GoblinTruck);

}  // namespace fg
