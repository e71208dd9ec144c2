#pragma once
#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace fg {

/// A manager of the LAN room: takes a guest back to the lobby when the host has gone.
///
///     GameFacade::Create<RoomDisconnectWatcher>();
class RoomDisconnectWatcher : public Trackable {
  public:
    RoomDisconnectWatcher();

  private:
    void OnDisconnected();
};

}  // namespace fg
