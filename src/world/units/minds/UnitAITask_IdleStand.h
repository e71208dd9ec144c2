#pragma once
#include "world/units/minds/UnitAITask.h"

namespace fg {

/// Stands, and lets others push it aside.
class UnitAITask_IdleStand final : public UnitAITask {
  public:
    /// For a random number of seconds up to the most; for ever without one.
    explicit UnitAITask_IdleStand(Vec2 seconds = Vec2(INFINITY)) : seconds_(seconds) {}

    void SwitchIn(Unit_AI_ShareData& unit) override;
    State Tick(Unit_AI_ShareData& unit) override;

  private:
    Vec2 seconds_;
    double until_ = 0;
};

}  // namespace fg
