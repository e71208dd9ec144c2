#pragma once
#include "engine/tween/Tween.h"
#include "world/units/minds/UnitAITask.h"

namespace fg {

/// Straight to a place, whatever lies between: through it, or over it in one leap.
class UnitAITask_Cross final : public UnitAITask {
  public:
    enum class Manner { Through, Over };

    UnitAITask_Cross(const Vec3& place, Manner manner) : place_(place), manner_(manner) {}

    void SwitchIn(Unit_AI_ShareData& unit) override;
    State Tick(Unit_AI_ShareData&) override { return crossing_.IsRunning() ? State::Running : State::Arrived; }
    void SwitchOut(Unit_AI_ShareData& unit) override;
    bool IsCanAbort() const override { return false; }

  private:
    const Vec3& place_;
    const Manner manner_;
    Tween crossing_;
};

}  // namespace fg
