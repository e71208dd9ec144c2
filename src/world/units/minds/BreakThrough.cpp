#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "world/combat/TargetQuery.h"
#include "world/map/PathfindingSetup.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_MoveToAimPos.h"

namespace fg {
namespace {

/// When its march is stopped by walls, block boxes or houses, it goes for the first of them that stands where the way
/// would lead without them. Its fists do the rest.
class AIBehaviour_AttackNearestBlockBox final : public UnitAIBehaviour {
    bool IsPossible() const override { return Unit().AttackAgent() && !Unit().IsFlyer(); }

    void PreTick() override {
        if (isAsking_ || Unit().HasTarget(TargetSlot::BlockBox)) return;
        const double now = Clock::Get().Now();
        if (now < nextLook_ || !Unit().HasTarget(TargetSlot::MarchGoal)) return;
        nextLook_ = now + Random::Get().Range(1.0f, 2.0f);
        if (!IsWayClosed()) return;
        isAsking_ = true;
        Navigation::Get().RequestPath(Unit().Position(), Unit().GetTarget(TargetSlot::MarchGoal).GetPosition(),
                                      PathfindingSetup::kLand, {this, &AIBehaviour_AttackNearestBlockBox::OnPath});
    }
    bool CanStart() override { return Unit().HasTarget(TargetSlot::BlockBox); }
    void SwitchIn() override { SwitchToTask(walk_); }
    void SwitchOut() override {
        UnitAIBehaviour::SwitchOut();
        Unit().GetTarget(TargetSlot::BlockBox).Clear();
    }

    /// What it marches against is reached from beside it.
    bool IsWayClosed() const {
        constexpr float kBeside = 1.5f;
        const std::optional<Vec3> end = Unit().Mover().WayEnd();
        const Vec3 goal = Unit().GetTarget(TargetSlot::MarchGoal).GetPosition();
        if (!end || glm::distance(*end, goal) <= kBeside) return false;
        TargetList there;
        TargetQuery::InCircle(goal, 0, {}, there);
        const DamageTarget* building = FirstBuilding(there);
        return !building || building->DistanceFrom(*end) > kBeside;
    }

    void OnPath(const NavPath& path) {
        isAsking_ = false;
        DamageTarget* first = nullptr;
        for (size_t i = 1; i < path.points.size() && !first; ++i)
            first = FirstBetween(path.points[i - 1], path.points[i]);
        Unit().GetTarget(TargetSlot::BlockBox).SetAttackable(first);
    }

    DamageTarget* FirstBetween(Vec3 from, Vec3 to) const {
        constexpr float kBreadth = 1;
        TargetList found;
        TargetQuery::OnWay(from, to, kBreadth, {.influence = Unit().Container().ShiLi_Int()}, found);
        return FirstBuilding(found);
    }
    static DamageTarget* FirstBuilding(const TargetList& targets) {
        auto found =
            std::find_if(targets.begin(), targets.end(), [](DamageTarget* target) { return !target->IsUnit(); });
        return found == targets.end() ? nullptr : *found;
    }

    UnitAITask_MoveToAimPos walk_{{.target = TargetSlot::BlockBox, .arriveDistance = 0}};
    double nextLook_ = 0;
    bool isAsking_ = false;
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_AttackNearestBlockBox, "BreakThrough");

}  // namespace
}  // namespace fg
