#pragma once
#include "world/units/minds/UnitAITask_Cross.h"
#include "world/units/minds/UnitAITask_MoveToAimPos.h"

namespace fg {

/// Walks to one of the unit's targets. Where no way leads there a hero leaps over his own side's houses and walls that
/// lie between, so that nobody is shut in or out by what he builds. Once he is as near as he can get, the rest is
/// TooFar.
class UnitAITask_WalkOrLeap final : public UnitAITask_MoveToAimPos {
  public:
    using UnitAITask_MoveToAimPos::UnitAITask_MoveToAimPos;

    void SwitchIn(Unit_AI_ShareData& unit) override;
    State Tick(Unit_AI_ShareData& unit) override;
    void SwitchOut(Unit_AI_ShareData& unit) override;
    bool IsCanAbort() const override { return !isLeaping_; }

  protected:
    State GoOn(Unit_AI_ShareData& unit, Vec3 goal) override;

  private:
    Vec3 beyond_{0};  ///< the houses
    UnitAITask_Cross leap_{beyond_, UnitAITask_Cross::Manner::Over};
    bool isLeaping_ = false;
};

}  // namespace fg
