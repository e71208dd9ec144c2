/*
 * Hands the target a fresh HitInfo when the strike lands, unless it has dodged.
 */
#include "world/units/attacks/Mono_Unit_AttackAgent_Close.h"

namespace fg {

void Mono_Unit_AttackAgent_Close::Hit(DamageTarget& target) {
    if (!HasDodged(target)) target.OnReceiveHitInfo(CreateHitInfo());
}
REGISTER_ABILITY(Mono_Unit_AttackAgent_Close);

}  // namespace fg
