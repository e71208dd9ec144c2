#pragma once
#include "engine/base/Service.h"
#include "engine/net/NetSession.h"

namespace engine {

/// The program's own session. It lives through all scenes; `state` on the command line tells how it stands.
class Net : public Service<Net>, public NetSession {
  public:
    explicit Net(NetSettings settings = {});
};

}  // namespace engine
