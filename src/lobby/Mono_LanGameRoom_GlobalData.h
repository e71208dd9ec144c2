#pragma once
#include "core/Common.h"
#include "engine/net/NetComponent.h"
#include "engine/net/Remote.h"

namespace fg {

/// The LAN room itself, shared by all who are in it. The game begins through it.
class Mono_LanGameRoom_GlobalData final : public NetComponent {
  public:
    /// As the host: all go into the game, the host first. From now on nobody can come into the room.
    void StartGame();

    void OnStartClient() override;

  private:
    void RPC_DoStart();

    Remote<> doStart_{this, &Mono_LanGameRoom_GlobalData::RPC_DoStart};
};

}  // namespace fg
