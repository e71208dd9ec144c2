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
        if (now < nextLook_ || isAsking_) return;
        nextLook_ = now + Random::Get().Range(1.0f, 2.0f);
        const std::optional<Vec3> end = WayEnd();
        if (!end || Unit().ReachesMarchGoal(*end)) {
            closedSince_ = now;
        } else if (now - closedSince_ > kPatience) {
            Ask(Unit().Position(), Goal(), Land(), &AIBehaviour_GetAcross::OnWayWithoutBuildings);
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

    void Ask(Vec3 from, Vec3 to, const char* graph, void (AIBehaviour_GetAcross::*answer)(const NavPath&)) {
        isAsking_ = true;
        Navigation::Get().RequestPath(from, to, graph, {this, answer});
    }
    void OnWayWithoutBuildings(const NavPath& path) {
        isAsking_ = false;
        if (WayEnd() && !Unit().ReachesMarchGoal(path.end))
            Ask(Goal(), Unit().Position(), Unit().Graph(), &AIBehaviour_GetAcross::OnWayBack);
    }
    void OnWayBack(const NavPath& path) {
        constexpr float kHedge = 4;     // tiles
        constexpr double kAtLast = 30;  // seconds
        isAsking_ = false;
        place_ = path.end;
        const bool isNear = glm::distance(place_, Unit().Position()) < kHedge;
        isFound_ = WayEnd() && path.result != NavPath::Result::Failed &&
                   (isNear || Clock::Get().Now() - closedSince_ > kAtLast);
    }

    Vec3 place_{0};
    UnitAITask_Cross crossing_{place_, UnitAITask_Cross::Manner::Through};
    double nextLook_ = 0, closedSince_ = 0;
    bool isAsking_ = false, isFound_ = false;
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_GetAcross, "GetAcross");

}  // namespace
}  // namespace fg
