#pragma once
#include "world/objects/OSOComponent.h"
#include "world/objects/OSOComponentNet.h"

namespace fg {

/// Trains come out of a cave, and vanish in it.
class TrainCave_Cp final : public OSOComponent {
  public:
    /// On the host, for a train that wants to leave now. The first hears the bell before the way is clear; those right
    /// behind it don't wait again.
    bool LetsOut();

  private:
    void Ring();

    OSORemote<> ring_{this, &TrainCave_Cp::Ring};
    double opensAt_ = -1e9;  // game time
};

}  // namespace fg
