/*
 * Keeps a tower on one target. The kept one is tested again for side, flight and range at each
 * request and dropped as soon as it fails, and only then may a timed search of the circle around
 * the centre replace it. Init has to come first, since the tests and the searches read the
 * pointers it stores.
 */
#include "world/towers/TowerTargetSearch.h"

#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

void TowerTargetSearch::Init(const OSOHost& tower, const OSO_CP_AttackProperty& property) {
    tower_ = &tower;
    property_ = &property;
    centre_ = tower.Root().Find("PH_DetectCenter");
    if (!centre_) centre_ = &tower.Root();
}

Vec3 TowerTargetSearch::Centre() const {
    return centre_->Position();
}

TargetFilter TowerTargetSearch::Filter() const {
    const Mono_OSO_Container_Core& tower = tower_->Container();
    return {.side = tower.ShiLi_Side(), .flyers = tower.Quick_OSO_Type().isCanAttackFlyUnit};
}

DamageTarget* TowerTargetSearch::GetValidTarget() {
    DamageTarget* target = target_.Get();
    const bool isValid =
        target && Filter().Admits(*target) && target->DistanceFrom(Centre()) <= property_->AttackRange();
    if (!isValid) ClearTarget();
    return isValid ? target : nullptr;
}

DamageTarget* TowerTargetSearch::GetTargetElseSearch(float interval) {
    if (DamageTarget* target = GetValidTarget()) return target;
    const double now = Clock::Get().Now();
    if (now - lastSearch_ < interval) return nullptr;
    // The wait counts whether or not somebody is found: a search at 10.0 that draws 0.05 stores
    // 10.05, so with an interval of 0.7 the next comes at 10.75 at the earliest.
    lastSearch_ = now + Random::Get().Range(0.001f, 0.1f);
    SearchNow();
    return target_.Get();
}

void TowerTargetSearch::SearchNow() {
    target_ = TargetQuery::AnyInCircle(Centre(), property_->AttackRange(), Filter());
}

}  // namespace fg
