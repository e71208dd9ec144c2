#pragma once
#include "world/objects/components/BuildingWorkState_Cp.h"

namespace fg {

/// Tells whenever what the building does for its side may have changed, see OSOServices::onBuildingEffectsChanged.
class OSO_CP_EconomyEffectMarker final : public OSOComponent, public IOSOWorkStateListener {
  public:
    void OnBegin(const OSOInitContext&) override { OnInfluenceChanged(); }
    void OnDead(DeadReason) override { Tell(side_); }
    void OnEnd() override { Tell(side_); }
    void OnWorkStateChanged(bool) override { Tell(side_); }
    void OnInfluenceChanged() override;

  private:
    void Tell(Side side);

    Side side_ = kNoSide;
};

}  // namespace fg
