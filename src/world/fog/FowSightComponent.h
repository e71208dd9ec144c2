#pragma once
#include "world/fog/GridCellTable.h"
#include "world/objects/OSOComponent.h"

namespace fg {

class OSO_CP_BuildState;

/// Sees for its side in the fog of war, as far as `sight` of its record says, once it is finished and as long as it
/// lives. Whatever stands on Mono_OSO_Container_Basic has it; the Install of another container needs one line:
///
///     host.AddComponent<FowSightComponent>();
class FowSightComponent final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override;
    void OnSceneStarted() override;

    /// For FogOfWarManager: what it sees now; range 0 for nothing.
    FowViewer Look() const;

  private:
    float range_ = 0;
    const OSO_CP_BuildState* site_ = nullptr;  ///< of a building that is new
};

}  // namespace fg
