/*
 * Finds out which building blocks the march and tears it down. When the normal way ends short of
 * the march goal, PreTick requests a path that ignores walls; its answer comes later in
 * OnWayWithoutWalls, which puts the first building along it into the BlockBox slot. That slot lets
 * the behaviour start, and the walk and attack tasks work on it in turn. Tick ends the whole thing
 * once a real way is open, and SwitchOut empties the slot.
 */
#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_Attack.h"
#include "world/units/minds/UnitAITask_IdleStand.h"
#include "world/units/minds/UnitAITask_MoveToAimPos.h"

namespace fg {
namespace {

/// When its march is stopped by walls, block boxes or houses, it tears down the first of them that stands where the way
/// would lead without them, until there is a way.
class AIBehaviour_AttackNearestBlockBox final : public UnitAIBehaviour {
    // Flyers are left out, as walls on the ground don't stop their march.
    bool IsPossible() const override { return Unit().Strikes() && !Unit().IsFlyer(); }
    void Begin() override {
        constexpr float kWellInReach = 0.1f;
        const float range = Unit().AttackProperty().AttackRange();
        walk_.emplace(
            UnitAITask_MoveToAimPos::Settings{.target = TargetSlot::BlockBox, .arriveDistance = range - kWellInReach});
    }

    void PreTick() override {
        // IsTimeToLook stands last because a true answer uses up the current look. While a target
        // is set or a request is pending, the timer isn't touched.
        if (Unit().HasTarget(TargetSlot::BlockBox) || isAsking_ || !IsTimeToLook()) return;
        const std::optional<Vec3> end = Unit().Mover().WayEndTo(Goal());
        if (!end || Unit().ReachesMarchGoal(*end)) return;
        // Set until the answer arrives, so that no second request goes out meanwhile.
        isAsking_ = true;
        Navigation::Get().RequestPath(Unit().Position(), Goal(), PathfindingSetup::kLand,
                                      {this, &AIBehaviour_AttackNearestBlockBox::OnWayWithoutWalls});
    }
    bool CanStart() override { return Unit().HasTarget(TargetSlot::BlockBox); }
    void SwitchIn() override { SwitchToTask(*walk_); }
    void Tick() override {
        // IsTimeToLook goes first for two reasons: it keeps the path search to one every second or
        // two, and it makes sure that there is a march goal, which Goal() needs.
        if (IsTimeToLook() && IsWayOpen() && IsCanAbort()) return Finish();
        UnitAIBehaviour::Tick();
    }
    void OnTaskFinished(UnitAITask::State state) override {
        if (state == UnitAITask::State::Arrived) {
            Unit_AI_Target& target = Unit().GetTarget(TargetSlot::BlockBox);
            // What it walked to need not be what it strikes: on arrival it settles for the weakest
            // building in reach.
            target.SetAttackable(Unit().FindWeakestBuildingInReach(target.Attackable()));
            SwitchToTask(attack_);
        }
        if (state == UnitAITask::State::OutOfRange) SwitchToTask(*walk_);
        if (state == UnitAITask::State::TooFar) TakeNextOne();
    }
    void SwitchOut() override {
        UnitAIBehaviour::SwitchOut();
        Unit().GetTarget(TargetSlot::BlockBox).Clear();
        Unit().PassWalls();
    }

    // Not a plain question: a true answer also sets the next look 1 to 2 seconds ahead. PreTick
    // and Tick share this timer, and the random part keeps a crowd of units from searching in the
    // same tick.
    bool IsTimeToLook() {
        const double now = Clock::Get().Now();
        if (now < nextLook_ || !Unit().HasTarget(TargetSlot::MarchGoal)) return false;
        nextLook_ = now + Random::Get().Range(1.0f, 2.0f);
        return true;
    }
    Vec3 Goal() const { return Unit().GetTarget(TargetSlot::MarchGoal).GetPosition(); }
    bool IsWayOpen() const {
        const std::optional<Vec3> end =
            Navigation::Get().FindWayEnd(Unit().Position(), Goal(), PathfindingSetup::kGround);
        return end && Unit().ReachesMarchGoal(*end);
    }
    void OnWayWithoutWalls(const NavPath& path) {
        isAsking_ = false;
        DamageTarget* first = nullptr;
        // Goes over the path in pairs of neighbouring points and stops at the first pair with a
        // building between them. A path with fewer than two points gives no pair, so the slot
        // stays empty.
        for (size_t i = 1; i < path.points.size() && !first; ++i)
            first = FirstBetween(path.points[i - 1], path.points[i]);
        // Null clears the slot; then CanStart stays false and PreTick looks again later.
        Unit().GetTarget(TargetSlot::BlockBox).SetAttackable(first && CanGetAt(*first) ? first : nullptr);
    }
    /// Not when its own side's walls are before it.
    bool CanGetAt(const DamageTarget& building) const {
        constexpr float kBeside = 1.5f;
        const Vec3 here = Unit().Position();
        const std::optional<Vec3> end =
            Navigation::Get().FindWayEnd(here, building.ClosestPoint(here), PathfindingSetup::kGround);
        // The walkable way must end near the building. With an attack range of 1 the limit is 1.5,
        // with a range of 4 it is 4, so short arms don't fail for the gap that the way leaves
        // before a wall.
        return end && building.DistanceFrom(*end) < std::max(Unit().AttackProperty().AttackRange(), kBeside);
    }

    DamageTarget* FirstBetween(Vec3 from, Vec3 to) const {
        constexpr float kBreadth = 1.6f;  // a hole of one tile is too narrow
        TargetList found;
        TargetQuery::OnWay(from, to, kBreadth, {.side = Unit().Container().ShiLi_Side()}, found);
        return FirstBuilding(found);
    }
    /// Enough others are at that one already. Without another one it waits.
    void TakeNextOne() {
        constexpr float kNear = 6;
        TargetList near;
        TargetQuery::InCircle(Unit().Position(), kNear, {.side = Unit().Container().ShiLi_Side()}, near);
        // Sorted by distance, so the search below yields the nearest one that fits.
        std::ranges::sort(near, {}, [&](DamageTarget* target) { return target->DistanceFrom(Unit().Position()); });
        const auto next = std::ranges::find_if(near, [&](const DamageTarget* target) {
            // Units are passed over, and so is the current target, or it would choose again the
            // one it has just found too far.
            return !target->IsUnit() && target != Unit().AttackableIn(TargetSlot::BlockBox) && HasRoomBefore(*target);
        });
        // The slot keeps its old target during the wait.
        if (next == near.end()) return SwitchToTask(wait_);
        Unit().GetTarget(TargetSlot::BlockBox).SetAttackable(*next);
        SwitchToTask(*walk_);
    }
    bool HasRoomBefore(const DamageTarget& target) const {
        constexpr float kBeside = 1.2f;
        const Vec3 here = Unit().Position();
        const std::optional<Vec3> place = Unit().FindRoom(target.ClosestPoint(here), kBeside);
        // A free place is not enough: it must also be reachable in a straight line on the unit's
        // own graph, so one behind another wall doesn't count.
        return place && Navigation::Get().IsLineWalkable(here, *place, Unit().Graph());
    }
    static DamageTarget* FirstBuilding(const TargetList& targets) {
        // Takes the targets in the order in which they come; nothing is sorted here.
        auto found =
            std::find_if(targets.begin(), targets.end(), [](DamageTarget* target) { return !target->IsUnit(); });
        return found == targets.end() ? nullptr : *found;
    }

    std::optional<UnitAITask_MoveToAimPos> walk_;
    UnitAITask_Attack attack_{TargetSlot::BlockBox};
    UnitAITask_IdleStand wait_{{2, 4}};
    double nextLook_ = 0;
    bool isAsking_ = false;
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_AttackNearestBlockBox, "BreakThrough");

}  // namespace
}  // namespace fg
