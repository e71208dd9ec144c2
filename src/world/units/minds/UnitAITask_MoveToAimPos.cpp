/*
 * Walks a unit to one of its targets, and round a building if it is held up there. Twice a second
 * at most, Tick checks the time limit, the target, arrival, being held up and the length of the
 * way, in this order, and then sends the unit on. For a building the goal is a place beside it, on
 * the side in side_; when IsHeldUp finds no progress, TakeFreeSide picks another side or gives up.
 * The path probe answers later, so the unit walks meanwhile.
 */
#include "world/units/minds/UnitAITask_MoveToAimPos.h"

#include "engine/frame/Clock.h"
#include "engine/physics/Collider.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/units/UnitPathMove_Cp.h"

namespace fg {
namespace {

/// In radians from north.
float Direction(Vec3 from, Vec3 to) {
    return std::atan2(to.x - from.x, to.z - from.z);
}

/// Where one stands to strike from that side.
Vec3 PlaceBeside(const DamageTarget& target, float side, float distance = 0.6f) {
    if (!target.GetCollider()) return target.Position();
    const Bounds body = target.GetCollider()->WorldBounds();
    // Half the diagonal of the footprint, 2.5 for one of 3 by 4: no side is farther from the
    // middle of the box, so ClosestPoint finds the outer face.
    const float corner = glm::distance(Vec2(body.min.x, body.min.z), Vec2(body.max.x, body.max.z)) / 2;
    const Vec3 way(std::sin(side), 0, std::cos(side));
    return target.ClosestPoint(target.Position() + way * corner) + way * distance;
}

}  // namespace

void UnitAITask_MoveToAimPos::SwitchIn(Unit_AI_ShareData& unit) {
    const DamageTarget* target = unit.AttackableIn(settings_.target);
    side_.reset();
    // Begins with the side that it comes from; units have none and are simply walked up to.
    if (target && !target->IsUnit()) side_ = Direction(target->Position(), unit.Position());
    heldUpSteps_ = sidesTried_ = 0;
    nearest_ = INFINITY;
    startTime_ = Clock::Get().Now();
    nextStepTime_ = 0;
    probe_.Forget();
}

UnitAITask::State UnitAITask_MoveToAimPos::Tick(Unit_AI_ShareData& unit) {
    constexpr float kStep = 0.5f;
    const double now = Clock::Get().Now();
    if (now < nextStepTime_) return State::Running;
    nextStepTime_ = now + kStep;

    if (now - startTime_ >= settings_.timeLimit) return State::TimeOver;
    const Unit_AI_Target& target = unit.GetTarget(settings_.target);
    if (!target.IsValid()) return State::TargetGone;
    if (settings_.origin && !unit.HasTarget(*settings_.origin)) return State::TargetGone;
    const Vec3 origin = settings_.origin ? unit.GetTarget(*settings_.origin).GetPosition() : unit.Position();
    if (HasArrived(unit, target, origin)) return State::Arrived;
    // IsHeldUp and TakeFreeSide dereference the attackable target, so that check comes first; a
    // new side_ must be there before GoalOf.
    if (target.Attackable() && IsHeldUp(unit) && !TakeFreeSide(unit)) return State::TooFar;
    const Vec3 goal = GoalOf(target);
    if (IsTooFar(unit, origin, goal)) return State::TooFar;
    return GoOn(unit, goal);
}

UnitAITask::State UnitAITask_MoveToAimPos::GoOn(Unit_AI_ShareData& unit, Vec3 goal) {
    unit.Mover().MoveTo(goal);
    return State::Running;
}

bool UnitAITask_MoveToAimPos::HasArrived(const Unit_AI_ShareData& unit, const Unit_AI_Target& target,
                                         Vec3 origin) const {
    if (const DamageTarget* somebody = target.Attackable())
        return somebody->DistanceFrom(origin) <= settings_.arriveDistance;
    return glm::distance(unit.Position(), target.GetPosition()) < settings_.arriveDistance;
}

Vec3 UnitAITask_MoveToAimPos::GoalOf(const Unit_AI_Target& target) const {
    const DamageTarget* somebody = target.Attackable();
    return somebody && side_ ? PlaceBeside(*somebody, *side_) : target.GetPosition();
}

/// It stands, or is shoved to and fro beside a building.
bool UnitAITask_MoveToAimPos::IsHeldUp(const Unit_AI_ShareData& unit) {
    constexpr float kStanding = 0.3f;  // units a second
    constexpr float kBeside = 2, kNearer = 0.1f;
    constexpr int kPatience = 3;  // steps, of which one that it stands counts as all
    const DamageTarget& target = *unit.AttackableIn(settings_.target);
    const float distance = target.DistanceFrom(unit.Position());
    // Against the best distance so far, by more than 0.1, so being pushed back and forth isn't
    // progress.
    const bool isNearer = distance < nearest_ - kNearer, isBeside = distance < kBeside && !target.IsUnit();
    if (isNearer) {
        nearest_ = distance;
        sidesTried_ = 0;
    }
    // Standing adds 3: one step gives 3, which isn't over the patience, the second gives 6.
    // Getting no nearer beside a building adds 1 and needs four steps. One good step sets the
    // count back to 0.
    const int lost = unit.Mover().GetSpeed() < kStanding ? kPatience : isBeside && !isNearer ? 1 : 0;
    heldUpSteps_ = lost > 0 ? heldUpSteps_ + lost : 0;
    if (heldUpSteps_ <= kPatience) return false;
    heldUpSteps_ = 0;
    return true;
}

/// Another than where it is held up, the nearest first, as far as one can walk round close by: a wall has only a front.
/// Each time it goes farther round: where there seems to be room, others may not let it in.
bool UnitAITask_MoveToAimPos::TakeFreeSide(const Unit_AI_ShareData& unit) {
    constexpr float kStep = 0.35f, kHalfRound = std::numbers::pi_v<float>, kSame = kStep / 2, kWalkingRound = 1.2f,
                    kNear = 0.7f;
    constexpr int kMostSides = 4;
    if (sidesTried_ == kMostSides) return false;
    // At least 0, 0.35, 0.7 and 1.05 radians on the four tries; progress in IsHeldUp starts the
    // count again.
    const float leastTurn = kStep * static_cast<float>(sidesTried_++);
    const DamageTarget& target = *unit.AttackableIn(settings_.target);
    const float own = Direction(target.Position(), unit.Position());
    bool isOpen[] = {true, true};
    for (float turn = 0; turn < kHalfRound; turn += kStep) {
        for (const int way : {-1, 1}) {
            const float side = own + turn * static_cast<float>(way), before = side - kStep * static_cast<float>(way);
            // One flag for each way round: once a stretch is blocked, nothing farther that way is
            // taken.
            bool& canGoOn = isOpen[way > 0];
            canGoOn = canGoOn && (turn == 0 || Navigation::Get().IsLineWalkable(
                                                   PlaceBeside(target, before, kWalkingRound),
                                                   PlaceBeside(target, side, kWalkingRound), unit.Graph()));
            // Across the seam, too: 3.1 and -3.1 differ by 6.2, of which the remainder is about
            // -0.08, so they are the same side.
            const bool isSame = side_ && std::abs(std::remainder(side - *side_, 2 * kHalfRound)) < kSame;
            // Sides nearer than the least turn are skipped only here, after the walk past them has
            // been checked.
            if (!canGoOn || isSame || turn < leastTurn || !unit.FindRoom(PlaceBeside(target, side), kNear)) continue;
            side_ = side;
            return true;
        }
    }
    return false;
}

/// By the last answer; then asks again.
bool UnitAITask_MoveToAimPos::IsTooFar(const Unit_AI_ShareData& unit, Vec3 origin, Vec3 goal) {
    if (settings_.maxPathLength == INFINITY || probe_.IsWaiting()) return false;
    // A place that can't be reached has INFINITY and ends up here, too.
    if (probe_.Length() > settings_.maxPathLength) return true;
    // Asking drops the last answer, hence the comparison first.
    probe_.Ask(origin, goal, unit.IsFlyer());
    return false;
}

}  // namespace fg
