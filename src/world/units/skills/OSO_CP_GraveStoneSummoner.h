#pragma once
#include "world/objects/Ability.h"

namespace fg {

/// A grave stone that a king has raised: calls the dead for a while, and breaks. Nothing can be built around it.
class OSO_CP_GraveStoneSummoner final : public Ability {
  public:
    /// For whom the dead fight; when they fall apart, their strength goes to him.
    void SetBoss(uint32_t uniqueID) { boss_ = uniqueID; }

    void OnBegin(const OSOInitContext& context) override;
    float TickInterval() const override { return 0.1f; }
    void OnTick() override;

  private:
    void Summon();

    AttackOrderValue order_;
    uint32_t boss_ = 0;
    double breaksAt_ = 0, nextSummonAt_ = 0;  ///< game time
};

}  // namespace fg
