#pragma once
#include <vector>

#include "world/influence/Side.h"
#include "world/map/MapTileGrid.h"
#include "world/objects/OSOComponent.h"

namespace fg {

class FogOfWarManager;
class OSO_CP_BuildState;
class OSO_CP_Display;
enum class Sight : uint8_t;

/// Hides its object where whoever plays on this device doesn't see it, see OSOHost::IsShown. What belongs to their side
/// or an ally is always in view. A building that stays where it is and that they have seen once is shown from then on;
/// one that stood there before the game began, as soon as its land is known.
class FowActorStatusProvider final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override;
    void OnSceneStarted() override;
    void OnDead(DeadReason reason) override;

    /// For FogOfWarManager, after each count.
    void Refresh(const FogOfWarManager& fog);

    /// The side has never seen that building, which has come since the game began.
    bool IsNewTo(Side side) const { return std::ranges::find(strangers_, side) != strangers_.end(); }
    void SetNewTo(Side side) {
        if (!IsNewTo(side)) strangers_.push_back(side);
    }

  private:
    bool IsFriend(Side side) const;
    Sight Look(const FogOfWarManager& fog) const;

    OSO_CP_Display* display_ = nullptr;
    OSO_CP_BuildState* building_ = nullptr;
    GridRect ground_;              ///< of a building that stays there
    std::vector<Side> strangers_;  ///< to whom that building is new
};

}  // namespace fg
