#pragma once
#include <vector>

#include "world/objects/OSOComponent.h"

namespace fg {

class FogOfWarManager;
class OSO_CP_BuildState;
class OSO_CP_Display;

/// Hides its object where whoever plays on this device doesn't see it, see OSOHost::IsShown. What belongs to their side
/// or an ally is always in view.
class FowActorStatusProvider final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override;
    void OnSceneStarted() override;

    /// For FogOfWarManager, after each count.
    void Refresh(const FogOfWarManager& fog);

  private:
    bool IsSeen(const FogOfWarManager& fog) const;

    OSO_CP_Display* display_ = nullptr;
    OSO_CP_BuildState* building_ = nullptr;
    std::vector<IVec2> ground_;  ///< of a building that stays there
};

}  // namespace fg
