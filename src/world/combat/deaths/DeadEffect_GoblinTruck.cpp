#include "core/FGToolUtil.h"
#include "data/meta/objects/Properties.h"
#include "engine/base/Outline.h"
#include "engine/frame/Delays.h"
#include "engine/objects/Node.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/objects/Ability.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/Unit_AI_ShareData.h"

namespace fg {
namespace {

/// Those who were in it when it broke down. They outlive it, as its wreck may be gone before all have got out.
struct Passengers {
    OSOServices& objects;
    Vec3 place;
    std::string influence;
    std::vector<std::string> kinds;
    AttackOrderValue order;
    Struct_AnA_Info levels;
    int count = 0;

    /// A second's worth.
    void GetOut() {
        constexpr int kInSecond = 30;
        const MindType mind = order.isHaveData ? MindType::Marching : MindType::Wild;
        for (int i = 0; i < kInSecond && count > 0; ++i, --count) {
            const float x = Random::Get().Range(-1, 1), z = Random::Get().Range(-1, 1);
            objects.facade.SpawnOnServer({.position = {place.x + x, 0, place.z + z},
                                          .metaID = FGToolUtil::RandomItem(kinds),
                                          .shili = influence,
                                          .ext = {.isHaveData = true,
                                                  .unitAIStrategy = mind,
                                                  .unitAIAttackOrder = order,
                                                  .rawAnAInfo = levels,
                                                  .isRecordBatchCount = true}});
        }
        if (count > 0) GetOutLater();
    }
    void GetOutLater() {
        Delays::Get().Call(1, &objects, [rest = *this]() mutable { rest.GetOut(); });
    }
};

}  // namespace

/// A truck full of goblins: a second after it was beaten they get out, and fight on.
class DeadEffect_GoblinTruck final : public Ability {
  public:
    void OnDead(DeadReason reason) override {
        const auto count = Host().Property(Properties::kDeadDropUnitNum);
        const auto kinds = Host().Property(Properties::kDeadDropUnitMetaID);
        if (!IsDriven() || IsRemovedAtOnce(reason) || !count || !kinds) return;
        Passengers inside{.objects = Services(),
                          .place = Root().Position(),
                          .influence = Container().ShiLi_String(),
                          .levels = OSO_CP_AnAInfo::RawOf(Host()),
                          .count = *count};
        SplitList("[" + *kinds + "]", inside.kinds);
        if (const auto* unit = Host().TryGetComponent<Unit_AI_ShareData>()) inside.order = unit->attackOrder;
        inside.GetOutLater();
    }
};
REGISTER_ABILITY(DeadEffect_GoblinTruck);

}  // namespace fg
