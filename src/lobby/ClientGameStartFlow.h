#pragma once
#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace fg {

/// From the LAN room into the game that the host has just begun, for a guest.
class ClientGameStartFlow {
  public:
    static void Begin();

  private:
    static Routine<> FollowHost();
};

}  // namespace fg
