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

    float TickInterval() const override { return jumpersLeft_ > 0 ? 1 : kNever; }

    void OnTick() override {
        if (Host().IsDead()) return;
        for (int i = 0; i < group_ && jumpersLeft_ > 0; ++i, --jumpersLeft_) Drop();
        group_ = 4;
    }

  protected:
    void OnSkillTrigger() override {
        jumpersLeft_ += std::min(static_cast<int>(std::ceil(ActionValue())), kMost);
        place_ = Root().Position();
        group_ = 3;
        Wake();
    }

  private:
    static constexpr int kMost = 60;

    void Drop() {
        constexpr float kFar = 3;
        const float x = Random::Get().Range(-kFar, kFar), z = Random::Get().Range(-kFar, kFar);
        OSOInitDTO order{
            .isHaveData = true, .unitAIAttackOrder = Unit().attackOrder, .rawAnAInfo = OSO_CP_AnAInfo::RawOf(Host())};
        if (Unit().attackOrder.isHaveData) order.unitAIStrategy = MindType::Marching;
        Services().facade.SpawnOnServer({.position = {place_.x + x, 0, place_.z + z},
                                         .metaID = ActionMetaID(),
                                         .shili = Container().ShiLi_String(),
                                         .ext = std::move(order)});
    }

    Vec3 place_{0};
    int jumpersLeft_ = 0;
    int group_ = 3;  ///< how many jump together next
};
REGISTER_ABILITY(Mono_AirShip_SkillAttack);

}  // namespace fg
