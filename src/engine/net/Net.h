#pragma once
#include "engine/base/Service.h"
#include "engine/net/NetSession.h"

namespace engine {

/// The program's own session. It lives through all scenes.
class Net : public Service<Net>, public NetSession {
  public:
    using NetSession::NetSession;
};

}  // namespace engine
