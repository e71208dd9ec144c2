#pragma once
#include "world/units/minds/PathProbe.h"
#include "world/units/minds/UnitAITask.h"

namespace fg {

/// Walks to one of the unit's targets, also while that one moves. Where others crowd round that one it takes the next
/// side that has room; when none has, that is too far.
class UnitAITask_MoveToAimPos : public UnitAITask {
  public:
    struct Settings {
        TargetSlot target = TargetSlot::MarchGoal;
        float arriveDistance = 0.1f;  ///< tiles; from somebody it counts to the edge of his body
        float timeLimit = INFINITY;   ///< seconds
        /// Tiles of way: it doesn't run after somebody who leads it on a walk round the whole lake.
        float maxPathLength = INFINITY;
        /// From where arriving and the length of the way count; from the unit itself when left out.
        std::optional<TargetSlot> origin;
    };
    explicit UnitAITask_MoveToAimPos(const Settings& settings) : settings_(settings) {}

    void SwitchIn(Unit_AI_ShareData& unit) override;
    State Tick(Unit_AI_ShareData& unit) override;

  protected:
    /// The next step of the way, every half second.
    virtual State GoOn(Unit_AI_ShareData& unit, Vec3 goal);

  private:
    bool HasArrived(const Unit_AI_ShareData& unit, const Unit_AI_Target& target, Vec3 origin) const;
    Vec3 GoalOf(const Unit_AI_Target& target) const;
    bool IsHeldUp(const Unit_AI_ShareData& unit);
    bool TakeFreeSide(const Unit_AI_ShareData& unit);
    bool IsTooFar(const Unit_AI_ShareData& unit, Vec3 origin, Vec3 goal);

    Settings settings_;
    double startTime_ = 0, nextStepTime_ = 0;
    int heldUpSteps_ = 0;
    float nearest_ = INFINITY;   ///< to its target until now
    int sidesTried_ = 0;         ///< since it last got nearer
    std::optional<float> side_;  ///< from which it comes: radians from north; always there for a building
    PathProbe probe_;
};

}  // namespace fg
