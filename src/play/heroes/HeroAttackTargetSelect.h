#pragma once
#include "core/Common.h"
#include "input/TapRaycastPicker.h"

namespace fg {

/// Makes the player's taps on the map commands for his hero: walk there, attack that one.
class HeroAttackTargetSelect final : public Trackable, public ITapCommander {
  public:
    bool IsAiming() const override { return false; }
    void OnTapRay(const Ray& ray) override;

  private:
    static bool CanCommandHero();
};

}  // namespace fg
