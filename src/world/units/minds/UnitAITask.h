#pragma once
#include "world/units/Unit_AI_ShareData.h"

namespace fg {

/// One plain thing that a unit does for one of its behaviours: walk there, stand, strike him. It begins anew with each
/// SwitchIn.
class UnitAITask {
  public:
    enum class State {
        Running,
        Arrived,
        OutOfRange,  ///< whoever was to be struck
        TargetGone,  ///< dead, or never there
        TimeOver,
        TooFar  ///< the way is longer than allowed, or there is none
    };

    virtual ~UnitAITask() = default;

    virtual void SwitchIn(Unit_AI_ShareData& unit) = 0;
    virtual State Tick(Unit_AI_ShareData& unit) = 0;
    virtual void SwitchOut(Unit_AI_ShareData&) {}
    /// Something more important may come now.
    virtual bool IsCanAbort() const { return true; }
};

}  // namespace fg
