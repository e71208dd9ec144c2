#pragma once
#include "world/map/MapTileGrid.h"
#include "world/objects/OSOComponent.h"

namespace fg {

class FogOfWarManager;
class OSO_CP_Display;

/// Hides its object where whoever plays on this device doesn't see it, see OSOHost::IsShown. What belongs to their side
/// or an ally is always shown, and a building that stays where it is wherever its land is known.
class FowActorStatusProvider final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override;
    void OnSceneStarted() override;

    /// For FogOfWarManager, after each count.
    void Refresh(const FogOfWarManager& fog);

  private:
    bool IsFriend() const;
    bool IsShown(const FogOfWarManager& fog) const;

    OSO_CP_Display* display_ = nullptr;
    GridRect ground_;  ///< of a building that stays there
};

}  // namespace fg
