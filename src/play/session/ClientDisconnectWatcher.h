#pragma once
#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace engine {
class NetSession;
}

namespace fg {

/// A manager of a guest's game: tells the player when the host has ended it, and then leads to the lobby; at once when
/// only the line broke, for from there one comes back by oneself. Whoever has won or lost reads that in peace, and
/// goes when they like.
class ClientDisconnectWatcher : public Trackable {
  public:
    explicit ClientDisconnectWatcher(NetSession& session);

  private:
    void OnDisconnected();
};

}  // namespace fg
