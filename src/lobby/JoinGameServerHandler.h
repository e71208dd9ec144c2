#pragma once
#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace engine {
class NetConnection;
}

namespace fg {

struct NetMsg_LanGameRoom_ClientRequest_JoinGame {};

/// A manager of the host's LAN room: gives everybody who comes in the object that stands for them.
class JoinGameServerHandler : public Trackable {
  public:
    JoinGameServerHandler();

  private:
    void OnRequest(NetConnection& connection, const NetMsg_LanGameRoom_ClientRequest_JoinGame& request);
};

}  // namespace fg
