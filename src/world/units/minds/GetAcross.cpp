#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_Cross.h"

namespace fg {
namespace {

/// Nobody has to look for a goblin who got lost. Who stands where no way leads to the goal of its march, though nothing
/// was built there, makes its own to the nearest place that has one: through a hedge soon, through a lake in the end.
class AIBehaviour_GetAcross final : public UnitAIBehaviour {
    void PreTick() override {
        constexpr float kPatience = 3;
        const double now = Clock::Get().Now();
        if (now < nextLook_) return;
        nextLook_ = now + Random::Get().Range(1.0f, 2.0f);
        const std::optional<Vec3> end = WayEnd();
        if (!end || Unit().ReachesMarchGoal(*end)) {
            closedSince_ = now;
        } else if (now - closedSince_ > kPatience) {
            LookForCrossing(now);
        }
    }
    bool CanStart() override { return isFound_; }
    void SwitchIn() override { SwitchToTask(crossing_); }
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
        const std::optional<Vec3> endWithoutBuildings = Navigation::Get().FindWayEnd(here, Goal(), Land());
        if (endWithoutBuildings && Unit().ReachesMarchGoal(*endWithoutBuildings)) return;
        const std::optional<Vec3> nearest = Navigation::Get().FindWayEnd(Goal(), here, Unit().Graph());
        if (!nearest) return;
        place_ = *nearest;
        isFound_ = glm::distance(place_, here) < kHedge || now - closedSince_ > kAtLast;
    }

    Vec3 place_{0};
    UnitAITask_Cross crossing_{place_, UnitAITask_Cross::Manner::Through};
    double nextLook_ = 0, closedSince_ = 0;
    bool isFound_ = false;
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_GetAcross, "GetAcross");

}  // namespace
}  // namespace fg
