#pragma once
#include "data/blackboard/ShareBB_Value.h"
#include "world/combat/DamageTarget.h"

namespace fg {

class OSO_CP_Blood;

/// Whether a building needs repair, and the repair itself, which ends with the next hit, even a harmless one. All peers
/// know the state; the host of the game changes it.
class OSO_CP_RepairState final : public OSOComponent, public IOnBeatenListener {
  public:
    enum State { kWhole = 0, kDamaged = 1, kInRepair = 2 };

    int GetState() const { return state_ ? state_->Value() : kWhole; }
    /// It is in repair, and not done yet.
    bool IsGettingBetter() const;
    /// Of a damaged one.
    void StartRepair() { state_->SetValue(kInRepair); }

    void OnBegin(const OSOInitContext&) override;
    void OnBeaten(const HitInfo&) override;
    void OnTick() override;
    float TickInterval() const override { return 1; }
    bool IsDriven() const override;

  private:
    Ref<ShareBB_Int> state_;
    OSO_CP_Blood* blood_ = nullptr;
    double restsUntil_ = 0;  ///< game time
};

}  // namespace fg
