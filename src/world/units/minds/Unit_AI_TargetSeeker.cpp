/*
 * Keeps one target slot of a unit filled. TrySearch is the way in: it watches the clock, asks
 * NeedsNewTarget whether the present target still will do, and only then lets Find choose, so an
 * enemy once chosen stays while he is near enough. Find makes one filter from the unit's type and
 * the settings and may hand back a wall in place of the enemy behind it.
 */
#include "world/units/minds/Unit_AI_TargetSeeker.h"

#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

namespace {

/// A player expects his hero to deal with whoever stands beside him first.
DamageTarget* NearestInCircle(Vec3 from, Vec3 center, float radius, const TargetFilter& filter) {
    TargetList found;
    TargetQuery::InCircle(center, radius, filter, found);
    const auto nearest =
        std::ranges::min_element(found, {}, [from](const DamageTarget* target) { return target->DistanceFrom(from); });
    return nearest == found.end() ? nullptr : *nearest;
}

}  // namespace

bool Unit_AI_TargetSeeker::TrySearch() {
    const double now = Clock::Get().Now();
    if (now < nextSearchTime_) return false;
    // The random part spreads units that began together over several frames: after a look at 10.0
    // the next is due between 11.001 and 11.1.
    nextSearchTime_ = now + 1 + Random::Get().Range(0.001f, 0.1f);
    if (NeedsNewTarget()) unit_.GetTarget(settings_.slot).SetAttackable(Find());
    return true;
}

void Unit_AI_TargetSeeker::ClearTarget() {
    unit_.GetTarget(settings_.slot).Clear();
}

void Unit_AI_TargetSeeker::SearchAtOnce() {
    nextSearchTime_ = 0;
}

bool Unit_AI_TargetSeeker::NeedsNewTarget() const {
    // Measured from the unit itself, also when the search goes round another centre.
    return !HasTarget() ||
           glm::distance(unit_.Position(), unit_.GetTarget(settings_.slot).GetPosition()) > settings_.loseDistance;
}

DamageTarget* Unit_AI_TargetSeeker::Find() const {
    // A centre that is set but empty gives nobody, and TrySearch writes that into the slot too.
    if (settings_.center && !unit_.HasTarget(*settings_.center)) return nullptr;
    const Vec3 center = settings_.center ? unit_.GetTarget(*settings_.center).GetPosition() : unit_.Position();
    const Side side = unit_.Container().ShiLi_Side();
    const Struct_OSO_Type& type = unit_.OSOType();
    const bool isHero = type.unitInfo.IsHero();
    const TargetFilter filter{.side = side,
                              .flyers = type.isCanAttackFlyUnit,
                              .walls = settings_.walls && unit_.StopsAtWalls(),
                              .trains = type.isCanAttackFlyUnit,  // whoever only strikes never catches one
                              .decoys = isHero};
    DamageTarget* found = isHero ? NearestInCircle(unit_.Position(), center, settings_.searchRadius, filter)
                                 : TargetQuery::AnyInCircle(center, settings_.searchRadius, filter);
    if (!found || !settings_.isWallFirst || !unit_.StopsAtWalls()) return found;
    DamageTarget* wall = TargetQuery::WallInWay(unit_.Position(), *found, side);
    return wall ? wall : found;
}

}  // namespace fg
