#pragma once
#include "world/units/Unit_AI_ShareData.h"

namespace fg {

/// Keeps one of a unit's targets filled with an enemy who is near. It looks about once a second.
class Unit_AI_TargetSeeker {
  public:
    struct Settings {
        TargetSlot slot = TargetSlot::InView;
        float searchRadius = 0;  ///< tiles
        float loseDistance = 0;  ///< tiles: whoever is further away is forgotten
        /// Round whom or what it looks; round the unit itself when left out.
        std::optional<TargetSlot> center;
        // As long as it stops at walls
        bool walls = false;        ///< also those
        bool isWallFirst = false;  ///< one that stands before the enemy is the target
    };

    Unit_AI_TargetSeeker(Unit_AI_ShareData& unit, const Settings& settings) : unit_(unit), settings_(settings) {}

    /// True when it was time to look; then its slot holds somebody, or nobody.
    bool TrySearch();
    bool HasTarget() const { return unit_.HasTarget(settings_.slot); }
    void ClearTarget();
    void SearchAtOnce();  ///< the next time
    float SearchRadius() const { return settings_.searchRadius; }

  private:
    bool NeedsNewTarget() const;
    DamageTarget* Find() const;

    Unit_AI_ShareData& unit_;
    Settings settings_;
    double nextSearchTime_ = 0;
};

}  // namespace fg
