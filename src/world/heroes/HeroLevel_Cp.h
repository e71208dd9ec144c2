#pragma once
#include "world/combat/DamageTarget.h"

namespace fg {

class HeroLevelMeta;

/// What his level makes of a hero: how much he bears, how hard he strikes, how soon he recovers. On the peer that
/// decides for him.
class HeroLevel_Cp final : public OSOComponent, public IOnBeatenListener {
  public:
    /// With so much life, or all that the level allows.
    void SetLevel(const HeroLevelMeta& level, int life = std::numeric_limits<int>::max());

    float TickInterval() const override { return 1; }
    void OnTick() override;
    void OnBeaten(const HitInfo&) override;

  private:
    const HeroLevelMeta* level_ = nullptr;
    double recoversAt_ = 0;  ///< game time
};

}  // namespace fg
