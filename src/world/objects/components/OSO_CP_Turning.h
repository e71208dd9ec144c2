#pragma once
#include "world/objects/OSOComponent.h"
#include "world/objects/OSOComponentNet.h"

namespace fg {

/// A building that its player can turn during the game, by quarters.
class OSO_CP_Turning final : public OSOComponent {
  public:
    /// Its record says that it can be turned in a game, and it is as wide as deep.
    static bool IsNeededBy(const OSOHost& host);

    /// On the host of the game.
    void TurnRight() { quarters_ = (quarters_ + 1) % 4; }

  private:
    void OnTurned(int before, int now);

    OSOSynced<int> quarters_{this, 0, &OSO_CP_Turning::OnTurned};  // since its life began
};

}  // namespace fg
