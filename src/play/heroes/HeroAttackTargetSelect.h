#pragma once
#include "core/Common.h"
#include "input/TapRaycastPicker.h"

namespace fg {

/// Makes the player's taps on the map commands for his hero: walk there, attack that one, use the skill there. A
/// manager of the game.
class HeroAttackTargetSelect final : public Trackable, public ITapCommander {
  public:
    /// The player's hero uses the skill in this slot; one that has to be aimed waits for the next tap on the ground, or
    /// no longer, when it did already.
    void OnSkillButton(int slot);
    /// Which skill waits for that; -1 for none.
    int AimingSlot() const { return IsAiming() ? aimingSlot_ : kNone; }

    bool IsAiming() const override;
    void OnTapRay(const Ray& ray) override;

  private:
    static constexpr int kNone = -1;

    static bool CanCommandHero();

    int aimingSlot_ = kNone;
};

}  // namespace fg
