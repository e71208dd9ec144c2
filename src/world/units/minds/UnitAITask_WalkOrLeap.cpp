#include "world/units/minds/UnitAITask_WalkOrLeap.h"

#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/units/UnitPathMove_Cp.h"

namespace fg {
namespace {

constexpr float kNear = 1;

/// Houses and walls that close a way.
struct Barrier {
    Vec3 before, beyond;
};

std::vector<Vec3> StepsOf(const std::vector<Vec3>& way, float longest) {
    std::vector<Vec3> steps;
    for (size_t i = 1; i < way.size(); ++i) {
        const float count = std::ceil(glm::distance(way[i - 1], way[i]) / longest);
        for (float k = 1; k <= count; ++k) steps.push_back(glm::mix(way[i - 1], way[i], k / count));
    }
    return steps;
}

bool HasBuilt(Side side, const Barrier& barrier) {
    constexpr float kBreadth = 0.5f;
    TargetList others;
    TargetQuery::OnWay(barrier.before, barrier.beyond, kBreadth, {.side = side}, others);
    return std::ranges::all_of(others, &DamageTarget::IsUnit);
}

/// The last one on the way over land: between the end of what the unit can walk of it, and the next free place. Null
/// when it gets to the goal, when water, hills or what others have built keep it away, or when nothing beyond leads
/// nearer, such as a yard without a way out.
std::optional<Barrier> FindOwnBarrier(const Unit_AI_ShareData& unit, Vec3 goal) {
    constexpr float kStep = 0.5f;
    Navigation& ways = Navigation::Get();
    const Vec3 here = unit.Position();
    const std::optional<Vec3> end = ways.FindWayEnd(here, goal, unit.Graph());
    if (!end || glm::distance(*end, goal) < kNear) return {};

    // Close to a wall nobody can stand, but beside that place.
    const Vec3 free = ways.FindNearest(goal, unit.Graph(), kNear).value_or(goal);
    Vec3 before = here, last = here;
    std::optional<Vec3> beyond;
    for (const Vec3& step : StepsOf(ways.FindPath(here, free, PathfindingSetup::kLand).points, kStep)) {
        const std::optional<Vec3> place = ways.FindNearest(step, unit.Graph(), kStep / 2);
        if (!place) continue;
        last = *place;
        if (ways.IsConnected(here, *place, unit.Graph())) {
            before = *place;
            beyond.reset();
        } else if (!beyond) {
            beyond = place;
        }
    }
    if (!beyond || !HasBuilt(unit.Container().ShiLi_Side(), {before, *beyond})) return {};
    const std::optional<Vec3> endBeyond = ways.FindWayEnd(last, goal, unit.Graph());
    if (!endBeyond || glm::distance(*endBeyond, goal) >= glm::distance(*end, goal)) return {};
    return Barrier{before, *beyond};
}

}  // namespace

/// Heroes look for a way only when they are sent, and another may have opened since.
void UnitAITask_WalkOrLeap::SwitchIn(Unit_AI_ShareData& unit) {
    UnitAITask_MoveToAimPos::SwitchIn(unit);
    if (unit.OSOType().unitInfo.IsHero()) unit.Mover().Stop();
}

UnitAITask::State UnitAITask_WalkOrLeap::GoOn(Unit_AI_ShareData& unit, Vec3 goal) {
    constexpr float kStanding = 0.3f;
    UnitPathMove_Cp& mover = unit.Mover();
    const bool isHero = unit.OSOType().unitInfo.IsHero();
    const std::optional<Barrier> barrier = isHero ? FindOwnBarrier(unit, goal) : std::nullopt;
    if (barrier && glm::distance(unit.Position(), barrier->before) <= kNear) {
        beyond_ = barrier->beyond;
        isLeaping_ = true;
        leap_.SwitchIn(unit);
        return State::Running;
    }
    // Before what has been built across his way he is sent anew.
    if (isHero && mover.GetSpeed() < kStanding && !mover.HasArrived()) mover.Stop();
    mover.MoveTo(barrier ? barrier->before : goal);
    return !barrier && mover.HasArrived() ? State::TooFar : State::Running;
}

UnitAITask::State UnitAITask_WalkOrLeap::Tick(Unit_AI_ShareData& unit) {
    if (isLeaping_) {
        if (leap_.Tick(unit) == State::Running) return State::Running;
        SwitchOut(unit);
    }
    return UnitAITask_MoveToAimPos::Tick(unit);
}

void UnitAITask_WalkOrLeap::SwitchOut(Unit_AI_ShareData& unit) {
    if (std::exchange(isLeaping_, false)) leap_.SwitchOut(unit);
}

}  // namespace fg
