#include "core/scene/GameFacade.h"
#include "data/schema/InfluenceData.h"
#include "engine/net/NetSession.h"
#include "engine/objects/ComponentType.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOServices.h"
#include "world/projectiles/ThrownBullet.h"

namespace fg {

/// Thrown high; where it lands, somebody rises and attacks.
class Mono_Bullet_Parabola_GenUnit final : public ThrownBullet {
    void Begin() override { SendUnit(Throw()); }

    void Arrive() override {
        ShowImpact();
        if (Info().hit.damage > 0 && DamageRange() > 0) HitAround(DamageRange(), Info().hit);
    }

    void SendUnit(float seconds) const {
        auto* objects = GameFacade::Find<OSOServices>();
        const auto* influences = GameFacade::Find<InfluenceManager>();
        const HitInfo& hit = Info().hit;
        if (!objects || !objects->net.IsServer() || !influences || hit.bornTargetMetaID.IsEmpty()) return;
        OSOInitDTO order;
        if (!hit.bornTargetCarryBuffMetaID.IsEmpty()) order.carryBuffList = {hit.bornTargetCarryBuffMetaID.Text()};
        const auto enemies = influences->ListRelatedInfluences(hit.attackerInfluenceID.Text());
        if (!enemies.empty()) {
            order.unitAIStrategy = MindType::Marching;
            order.unitAIAttackOrder = {.isHaveData = true, .attackShiLi = enemies[0]->id};
        }
        order.rawAnAInfo = {0, hit.attackLevel, hit.attackLevel, 0};
        order.isHaveData = !enemies.empty() || !order.carryBuffList.empty();
        objects->arrivals.Expect({.unit = {.position = seconds > 0 ? Info().end : Info().start,
                                           .metaID = hit.bornTargetMetaID.Text(),
                                           .shili = hit.attackerInfluenceID.Text(),
                                           .ext = std::move(order)},
                                  .seconds = seconds});
    }
};
REGISTER_COMPONENT(Mono_Bullet_Parabola_GenUnit);

}  // namespace fg
