#include "world/units/UnitTargetFinder_Cp.h"

#include "engine/objects/Layers.h"
#include "engine/objects/Node.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/UnitPathMove_Cp.h"

namespace fg {

void UnitTargetFinder_Cp::OnBegin(const OSOInitContext&) {
    if (auto* mover = Host().TryGetComponent<UnitPathMove_Cp>()) mover->IsolateAvoidanceLayer();
    Root().SetLayer(Layers::Index("FightLayer"));
}

void UnitTargetFinder_Cp::OnEnd() {
    Root().SetLayer(Layers::Index("OnSceneObject"));
}

void UnitTargetFinder_Cp::OnTick() {
    constexpr float kRadius = 15;
    if (Host().IsDead()) return;
    std::erase_if(attracted_, [&](const Ref<Unit_AI_ShareData>& mind) {
        return !mind || mind->currentAttackTarget.Get() != Host().Target();
    });
    if (attracted_.size() >= most_) return;
    TargetList enemies;
    TargetQuery::InCircle(Root().Position(), kRadius, {.side = Container().ShiLi_Side(), .unitsOnly = true}, enemies);
    for (DamageTarget* enemy : enemies) {
        auto* mind = enemy->Host().TryGetComponent<Unit_AI_ShareData>();
        if (!mind || !CanAttract(*enemy, *mind)) continue;
        mind->GetTarget(TargetSlot::Attractor).SetAttackable(Host().Target());
        attracted_.push_back(mind);
        if (attracted_.size() == most_) return;
    }
}

/// Enemies that have nobody to strike and needn't take a step for it.
bool UnitTargetFinder_Cp::CanAttract(const DamageTarget& enemy, const Unit_AI_ShareData& mind) const {
    return !enemy.OSO_Type().unitInfo.IsHero() && !mind.currentAttackTarget &&
           enemy.DistanceFrom(Root().Position()) <= mind.AttackProperty().AttackRange();
}

}  // namespace fg
