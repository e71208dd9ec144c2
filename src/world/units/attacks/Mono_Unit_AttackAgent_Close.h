#pragma once
#include "world/units/attacks/Mono_Unit_AttackAgent_Core.h"

namespace fg {

/// Strikes whom it stands before: with its fists, a club, a sword.
class Mono_Unit_AttackAgent_Close final : public Mono_Unit_AttackAgent_Core {
  protected:
    void Hit(DamageTarget& target) override;
};

}  // namespace fg
