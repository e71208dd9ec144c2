#pragma once
#include "engine/tween/Tween.h"
#include "world/units/minds/UnitAITask.h"

namespace fg {

/// Strikes one of the unit's targets again and again, and turns to it in between. A strike that has begun is finished.
class UnitAITask_Attack final : public UnitAITask {
  public:
    explicit UnitAITask_Attack(TargetSlot target) : slot_(target) {}

    void SwitchIn(Unit_AI_ShareData& unit) override;
    State Tick(Unit_AI_ShareData& unit) override;
    void SwitchOut(Unit_AI_ShareData& unit) override;
    bool IsCanAbort() const override { return !isStriking_; }

  private:
    State CheckTarget(const Unit_AI_ShareData& unit) const;
    void Strike(Unit_AI_ShareData& unit);
    void EndStrike(Unit_AI_ShareData& unit);
    void TurnToTarget(const Unit_AI_ShareData& unit);

    TargetSlot slot_;
    bool isStriking_ = false;
    double lastStrikeEndTime_ = Unit_AI_ShareData::kNever;  ///< counts for the next target too
    Tween turn_;
};

}  // namespace fg
