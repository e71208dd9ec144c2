#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "engine/tween/Tween.h"
#include "world/map/PathfindingSetup.h"
#include "world/objects/OSOHost.h"
#include "world/units/ActorAnimation.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/minds/UnitAIBehaviour.h"

namespace fg {
namespace {

/// Straight to a place, whatever lies between.
class CrossingTask final : public UnitAITask {
  public:
    explicit CrossingTask(const Vec3& place) : place_(place) {}

    void SwitchIn(Unit_AI_ShareData& unit) override {
        const Vec3 way = place_ - unit.Position();
        unit.Mover().DisablePathAgents();
        unit.Animation().Play(ActorTrigger::Move);
        unit.Root().SetYaw(std::atan2(way.x, way.z) / kDegrees);
        crossing_ =
            Tweens::MoveInWorld(unit.Root(), place_, glm::length(way) / std::max(unit.Mover().MoveSpeed(), 1.0f));
    }
    State Tick(Unit_AI_ShareData&) override { return crossing_.IsRunning() ? State::Running : State::Arrived; }
    void SwitchOut(Unit_AI_ShareData& unit) override {
        crossing_.Kill();
        unit.Mover().EnablePathAgents();
    }
    bool IsCanAbort() const override { return false; }

  private:
    const Vec3& place_;
    Tween crossing_;
};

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
    CrossingTask crossing_{place_};
    double nextLook_ = 0, closedSince_ = 0;
    bool isAsking_ = false, isFound_ = false;
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_GetAcross, "GetAcross");

}  // namespace
}  // namespace fg
