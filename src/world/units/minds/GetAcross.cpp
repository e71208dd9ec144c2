#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_Cross.h"

namespace fg {
namespace {

/// Nobody has to look for a goblin who got lost. One that stands where no way leads to the goal of its march, and
/// nothing to tear down is in the way, makes its own to the nearest place that has one: over its own side's walls and
/// through a hedge soon, through a lake in the end. Whoever never strikes gets over its enemies' walls, too.
class AIBehaviour_GetAcross final : public UnitAIBehaviour {
    void PreTick() override {
        constexpr double kPatience = 3, kBusy = 5;
        const double now = Clock::Get().Now();
        if (now < nextLook_) return;
        if (now > nextLook_ + kBusy) closedSince_ = now;  // it had something else to do
        nextLook_ = now + Random::Get().Range(1.0f, 2.0f);
        const std::optional<Vec3> end = WayEnd();
        if (!end || Unit().ReachesMarchGoal(*end)) {
            closedSince_ = now;
        } else if (now - closedSince_ > kPatience) {
            LookForCrossing(now);
        }
    }
    bool CanStart() override { return isFound_; }
    void SwitchIn() override { SwitchToTask(isOverWalls_ ? leap_ : crossing_); }
    void SwitchOut() override {
        UnitAIBehaviour::SwitchOut();
        isFound_ = false;
        closedSince_ = Clock::Get().Now();
    }

    Vec3 Goal() const { return Unit().GetTarget(TargetSlot::MarchGoal).GetPosition(); }
    std::optional<Vec3> WayEnd() const {
        return Unit().HasTarget(TargetSlot::MarchGoal) ? Unit().Mover().WayEndTo(Goal()) : std::nullopt;
    }
    const char* Land() const { return Unit().IsFlyer() ? PathfindingSetup::kFly : PathfindingSetup::kLand; }

    void LookForCrossing(double now) {
        constexpr float kHedge = 4;     // tiles
        constexpr double kAtLast = 30;  // seconds
        const Vec3 here = Unit().Position();
        const std::optional<Vec3> nearest = Navigation::Get().FindWayEnd(Goal(), here, Unit().Graph());
        if (!nearest) return;
        const std::optional<Vec3> endWithoutBuildings = Navigation::Get().FindWayEnd(here, Goal(), Land());
        const bool isBuiltUp = endWithoutBuildings && Unit().ReachesMarchGoal(*endWithoutBuildings);
        place_ = *nearest;
        isOverWalls_ = isBuiltUp && Navigation::Get().IsLineWalkable(here, place_, Land());
        if (isBuiltUp && Unit().Strikes() && HaveEnemiesBuilt()) return;  // it tears that down
        const bool isFence = glm::distance(place_, here) < kHedge && isOverWalls_ == isBuiltUp;
        isFound_ = isFence || now - closedSince_ > kAtLast;
    }

    bool HaveEnemiesBuilt() const {
        constexpr float kBreadth = 1.6f;
        TargetList enemies;
        TargetQuery::OnWay(Unit().Position(), place_, kBreadth, {.side = Unit().Container().ShiLi_Side()}, enemies);
        return !std::ranges::all_of(enemies, &DamageTarget::IsUnit);
    }

    Vec3 place_{0};
    bool isOverWalls_ = false;
    UnitAITask_Cross crossing_{place_, UnitAITask_Cross::Manner::Through};
    UnitAITask_Cross leap_{place_, UnitAITask_Cross::Manner::Over};
    double nextLook_ = 0, closedSince_ = 0;
    bool isFound_ = false;
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_GetAcross, "GetAcross");

}  // namespace
}  // namespace fg
